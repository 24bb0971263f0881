import { createApp, type App } from 'vue'
import Client from './App.vue'
import { changed } from './core/changes'
import { showStored } from './core/config'
import { equip } from './core/main'
import { pageBase } from './core/page-base'
import { central } from './core/store'
import { trigger } from './core/trigger'
import { getUser } from './core/user'
import { currentPage, startStack } from './platform/stack'
import { screen } from './screens/screen'

const home = '/pages/index/index'

/** The client comes to the front: the home page shows its first view again. */
export function comeToFront(): void {
  if (getUser()) trigger.run('login')
  central.__currentPage = home
}

/** Draws the client with the page that the address names, or else the home page. What is stored must have been read. */
export async function startClient(): Promise<App> {
  showStored()
  const app = createApp(Client)
  equip(app)
  app.mount('#app')
  comeToFront()
  await startStack({ load: screen, base: pageBase, home })
  if (currentPage()?.route === 'pages/store-disabled/store-disabled') changed('meanwhile') // a browser may have kept it for days
  return app
}
