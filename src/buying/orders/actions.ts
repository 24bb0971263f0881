/** A button of an order in a list. */
export interface Action<Name> { name: Name, text: string, look: string }

/** What a shopper most likely wants to do next; one of them stands out. */
const foremost: Record<string, string> = { pay: 'btn-main', confirm: 'btn-main', code: 'btn-normal', comment: 'btn-normal' }

/** The buttons of an order, from left to right: those that its state offers. */
export function offeredOf<Name extends string>(actions: [name: Name, text: string, offered: boolean][]): Action<Name>[] {
  const offered = actions.filter(([, , offered]) => offered)
  const main = offered.find(([name]) => foremost[name])?.[0]
  return offered.map(([name, text]) => ({ name, text, look: name === main ? foremost[name]! : 'btn-default' }))
}
