import { App as Phone } from '@capacitor/app'
import { readAddress } from './core/address'
import { changed } from './core/changes'
import { askForMissing, getConfig, getStoreData } from './core/config'
import { goBack, navigateTo, reLaunch } from './core/navigation'
import { watchPictures } from './core/picture'
import { central } from './core/store'
import { pauseAfter } from './core/timers'
import { followShopper } from './core/user'
import { closeBrowser, getSystemInfo, hideLaunchScreen, loadSystemInfo, preparePhone } from './platform/device'
import { feedback, showModal, showToast, type Modal } from './platform/feedback'
import { insist } from './platform/load'
import { line } from './platform/http'
import { holdPage } from './platform/page'
import { quiet } from './platform/quiet'
import { callHook, fromOutside, pages, splitAddress } from './platform/stack'
import { openStorage, storage } from './platform/storage'
// Nearly every start shows the home page, so it comes along.
import './screens/pages/index/index.vue'
import { comeToFront, startClient } from './start'
import './styles/app.css'

/** Before the first contact with the server there is nothing to show. What that didn't bring is asked for again. */
async function connect(): Promise<void> {
  let question: Modal | undefined
  while (!await getStoreData() && !storage.get('STORE_CONFIG')) {
    if (!question || !feedback.modals.includes(question)) {
      showModal({
        title: '提示', content: '没有连上商城，请检查网络后重试', showCancel: false, confirmText: '重试', everywhere: true,
        success: ({ confirm }) => { if (confirm) dispatchEvent(new Event('online')) },
      })
      question = feedback.modals.at(-1)
    }
    await new Promise(back => {
      addEventListener('online', back, { once: true })
      getConfig(back) // a page may have asked meanwhile
    })
  }
  question?.answer(false)
  for (let failures = 0; failures < 5; failures++) {
    await new Promise(done => setTimeout(done, pauseAfter(failures)))
    askForMissing()
  }
}

async function start(): Promise<void> {
  watchPictures()
  addEventListener('online', () => {
    if (line.lost) changed('line') // else pages would only tell once more what the shop has refused
    line.lost = false
    askForMissing()
  })
  void preparePhone().catch(console.warn)
  await Promise.all([
    openStorage(() => showToast({ title: '存储空间已满或不可用，新的设置可能不会保留' }), followShopper),
    loadSystemInfo(),
  ])
  const { model } = getSystemInfo()
  central.__device = model.includes('iPhone X') ? 'device_iphone_x' : model === 'iPhone 5' ? 'device_iphone_5' : ''
  void connect()

  await startClient()
  void hideLaunchScreen()
  if (storage.get('UNFINISHED_PAYMENT')) {
    void insist(() => import('./buying/payment/unfinished')).then(({ tellUnfinished }) => tellUnfinished())
  }
  void quiet().then(async () => {
    await import('./styles/numbers.css')
    await import('./screens/pages/goods/goods.vue') // what most shoppers open first
  }).catch(console.warn)

  // iOS reports a new state for every system dialog, but the page stays visible behind those.
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) {
      holdPage() // the last tap may have closed a stranger's page that lay over this one
      comeToFront()
      changed('meanwhile')
    }
    const page = pages.at(-1)
    if (page) callHook(page, document.hidden ? 'onHide' : 'onShow')
  })

  if (getSystemInfo().platform === 'web') return
  void Phone.addListener('backButton', () => { if (!goBack()) void Phone.minimizeApp() })
  void Phone.addListener('appUrlOpen', ({ url }) => {
    void closeBrowser()
    const address = fromOutside(url.split(/#(.*)/s)[1] ?? '')
    const isHome = splitAddress(address).route === 'pages/index/index'
    if (address) void (isHome ? reLaunch : navigateTo)('client', { url: readAddress(address) })
  })
}

void start()
