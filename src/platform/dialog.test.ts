// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { effectScope, h, nextTick, shallowRef } from 'vue'
import { holdFocus } from './dialog'
import { openLayer } from './layer'

test('the focus comes back to where it was, also where the first of two dialogs closes first', async () => {
  document.body.innerHTML = '<button></button><div role="dialog" tabindex="-1"></div><div role="dialog" tabindex="-1"></div>'
  const [button, ...dialogs] = [...document.body.children] as HTMLElement[]
  const open = dialogs.map(() => shallowRef<HTMLElement>())
  effectScope().run(() => open.forEach(dialog => holdFocus(() => dialog.value)))
  button!.focus()
  for (const [at, dialog] of dialogs.entries()) {
    open[at]!.value = dialog
    await nextTick()
    await nextTick()
    expect(document.activeElement).toBe(dialog)
  }
  for (const [at, dialog] of dialogs.entries()) {
    dialog.remove()
    open[at]!.value = undefined
    await nextTick()
  }
  expect(document.activeElement).toBe(button)
  expect(button!.inert).toBe(false)
})

test('what comes up below a layer waits, and leaves it in reach', async () => {
  document.body.innerHTML = '<div class="app"><div role="dialog" style="z-index: 999"></div></div>'
  const lower = document.querySelector<HTMLElement>('[role=dialog]')!
  const open = shallowRef<HTMLElement>()
  effectScope().run(() => holdFocus(() => open.value))
  void openLayer(() => h('div', { role: 'dialog', style: 'z-index: 2001' }))
  await nextTick()
  open.value = lower
  await nextTick()
  const layer = document.querySelector('.app > :last-child > [role=dialog]')!
  expect([lower, layer].map(dialog => Boolean(dialog.closest('[inert]')))).toEqual([true, false])
})
