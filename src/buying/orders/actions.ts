/** A button of an order in a list. */
export interface Action<Name> { name: Name, text: string, look: string }

/** What a shopper most likely wants to do next, the first one first; only that one stands out. */
const foremost = { pay: 'btn-main', confirm: 'btn-main', code: 'btn-normal', comment: 'btn-normal', group: 'btn-normal' }

/** The buttons of an order, from left to right: those that its state offers. */
export function offeredOf<Name extends string>(actions: [name: Name, text: string, offered: boolean][]): Action<Name>[] {
  const offered = actions.filter(([, , offered]) => offered)
  const [main, look = ''] = Object.entries(foremost).find(([name]) => offered.some(action => action[0] === name)) ?? []
  return offered.map(([name, text]) => ({ name, text, look: name === main ? look : 'btn-default' }))
}
