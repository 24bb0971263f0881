import { App as Phone } from '@capacitor/app'
import { createApp } from 'vue'
import App from './App.vue'
import { readAddress } from './core/address'
import { getStoreData, showStored } from './core/config'
import { loadRoute } from './core/login'
import { equip } from './core/main'
import { goBack, navigateTo } from './core/navigation'
import { pageBase } from './core/page-base'
import { central, pinia } from './core/store'
import { trigger } from './core/trigger'
import { getUser } from './core/user'
import { getSystemInfo, hideLaunchScreen, loadSystemInfo } from './platform/device'
import { showModal, showToast } from './platform/feedback'
import { quiet } from './platform/quiet'
import { callHook, fromOutside, pages, startStack } from './platform/stack'
import { openStorage, storage } from './platform/storage'
// Nearly every start shows the home page, so it comes along.
import './screens/pages/index/index.vue'
import { screen } from './screens/screen'
import './styles/app.css'

const home = '/pages/index/index'

/** The client comes to the front: the home page shows its first view again. */
function show(): void {
  if (getUser()) trigger.run('login')
  central.__currentPage = home
}

/** Before the first contact with the server there is nothing to show. */
async function connect(): Promise<void> {
  if (await getStoreData() || storage.get('STORE_CONFIG')) return
  showModal({
    title: '提示',
    content: '没有连上商城，请检查网络后重试',
    showCancel: false,
    confirmText: '重试',
    success: () => {
      central.__currentPage = home
      void loadRoute()
      void connect()
    },
  })
}

/** A picture that can't be loaded leaves its place empty instead of showing the browser's sign for it. */
for (const event of ['load', 'error']) {
  document.addEventListener(event, ({ target }) => {
    if (target instanceof HTMLImageElement) target.toggleAttribute('data-broken', event === 'error')
  }, true)
}

async function start(): Promise<void> {
  await Promise.all([
    openStorage(() => showToast({ title: '存储空间已满或不可用，新的设置可能不会保留' })),
    loadSystemInfo(),
  ])
  const { model } = getSystemInfo()
  central.__device = model.includes('iPhone X') ? 'device_iphone_x' : model === 'iPhone 5' ? 'device_iphone_5' : ''
  showStored()
  void connect()

  const app = createApp(App).use(pinia)
  equip(app)
  app.mount('#app')
  show()
  await startStack({ load: screen, base: pageBase, home })
  void hideLaunchScreen()
  void quiet().then(async () => {
    await import('./styles/numbers.css')
    await import('./screens/pages/goods/goods.vue') // what most shoppers open first
  }).catch(console.warn)

  // iOS reports a new state for every system dialog, but the page stays visible behind those.
  document.addEventListener('visibilitychange', () => {
    if (!document.hidden) show()
    const page = pages.at(-1)
    if (page) callHook(page, document.hidden ? 'onHide' : 'onShow')
  })

  if (getSystemInfo().platform === 'web') return
  void Phone.addListener('backButton', () => { if (!goBack()) void Phone.minimizeApp() })
  void Phone.addListener('appUrlOpen', ({ url }) => {
    const address = fromOutside(url.split(/#(.*)/s)[1] ?? '')
    if (address) void navigateTo('client', { url: readAddress(address) })
  })
}

void start()
