// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import { askForMissing, getConfig, getStoreData, setShareSetting } from './config'
import { pageBase } from './page-base'
import { bindParent } from './referrer'
import { central } from './store'

const shop = { store: { name: 'Tessamo' }, wxapp_img: {}, share_setting: { level: 1 } }
/**
 * The order matters: the first test compares these keys with the questions in the order in which
 * they are sent.
 */
const answers = { 'default/store': shop, 'default/navbar': { navs: [] }, 'default/navigation-bar-color': { frontColor: '#000000' } }
type Question = keyof typeof answers | 'share/bind-parent'

let asked: Question[] = []
/**
 * Each test sets this anew, even halfway through; the stubbed fetch reads it at every call, so a
 * change counts from the next question on.
 */
let answer: (question: Question) => Response
const trouble = () => Response.json({ code: 500, msg: '系统错误' }, { status: 500 })
const well = (question: Question) => Response.json({ code: 0, data: { 'share/bind-parent': '小满', ...answers }[question] })
beforeEach(() => {
  asked = []
  vi.stubGlobal('fetch', async (url: string) => {
    // The question's name comes from the address's parameter r, without its "api/".
    const question = new URL(url, 'http://localhost').searchParams.get('r')!.replace('api/', '') as Question
    asked.push(question)
    return answer(question)
  })
})

/** Another page opens. */
async function openPage(): Promise<Question[]> {
  // Emptied first, so that the result holds only what this opening sends and nothing that was
  // under way before.
  asked = []
  pageBase.onShow!(null as never)
  await new Promise(done => setTimeout(done, 10))
  return asked
}

test('what a server in trouble kept back at the first contact comes with the next page, and the friend is bound then', async () => {
  storage.set('USER_INFO', { id: 1, access_token: 'token' })
  answer = trouble
  const told = vi.fn()
  // Nothing is stored yet, so the callback is put in the waiting list and runs when the
  // configuration arrives.
  getConfig(told)
  // True although no data came: an answer with code 500 is still an answer, and only a failed
  // request gives false.
  expect(await getStoreData()).toBe(true)
  bindParent({ parent_id: 5, condition: 0 })
  expect(await openPage()).toEqual(Object.keys(answers))
  expect(central.__wxapp_img).toBeNull()

  answer = question => question === 'default/navbar' ? trouble() : well(question)
  // These questions are still out when the page opens. ask finds them in its map and returns the
  // same promises, so the page sends none of them twice.
  askForMissing()
  expect(await openPage()).toEqual(['share/bind-parent']) // the others are out already
  // The waiting list is emptied as it is worked through, so a later configuration doesn't call
  // this again.
  expect(told).toHaveBeenCalledTimes(1)
  expect(central).toMatchObject({ store: shop.store, __wxapp_img: {} })
  expect(storage.get('USER_INFO')).toMatchObject({ parent: '小满' })

  answer = well
  // Only the navigation bar got code 500 and stayed unstored, so it alone is missing; once it is
  // stored, the next page asks nothing.
  expect(await openPage()).toEqual(['default/navbar'])
  expect(await openPage()).toEqual([])
})

test('an empty record replaces nothing', async () => {
  answer = well
  await getStoreData()
  // An empty array has no keys, so ask stores nothing and the earlier records stay.
  answer = () => Response.json({ code: 0, data: [] })
  await getStoreData()
  expect(storage.get('STORE_CONFIG')).toEqual(shop)
  expect(central.store).toEqual(shop.store)
})

test('a rule of distribution that the operator has taken away ends with the next start, and with no other answer', async () => {
  answer = well
  setShareSetting({ level: 2, min_money: '10' })
  // Merged into what is stored: level goes from 2 to 1, and min_money, which is left out here,
  // stays '10'.
  setShareSetting({ level: 1 })
  expect(central.share_setting).toEqual({ level: 1, min_money: '10' })
  // The store's own setting is written over the stored one instead of being merged, which is what
  // drops min_money.
  await getStoreData()
  expect(central.share_setting).toEqual({ level: 1 })
})

test('a shop without colours of its own is asked for them once', async () => {
  storage.remove('NAVIGATION_BAR_COLOR')
  // For this optional question an empty record is stored as {} where there was nothing. That
  // counts as present, so no later page asks again.
  answer = question => question === 'default/navigation-bar-color' ? Response.json({ code: 0, data: [] }) : well(question)
  await getStoreData()
  expect(await openPage()).toEqual([])
})
