import { existsSync } from 'node:fs'
import type { Plugin } from 'vite'
import { routes } from '../src/routes.ts'

const name = 'virtual:screens'

/** Gives the client the loaders of its screens, by route. A glob would take in their parts, and make a file of each. */
export const screensByRoute: Plugin = {
  name: 'screens-by-route',
  resolveId: id => id === name ? '\0' + name : undefined,
  load(id) {
    if (id !== '\0' + name) return
    const built = Object.keys(routes).filter(route => existsSync(`src/screens/${route}.vue`))
    return `export default { ${built.map(route => `'${route}': () => import('/src/screens/${route}.vue')`).join(',\n')} }`
  },
  /** A screen that is added while the client runs is there after a reload. */
  configureServer({ watcher, moduleGraph }) {
    watcher.on('add', () => {
      const screens = moduleGraph.getModuleById('\0' + name)
      if (screens) moduleGraph.invalidateModule(screens)
    })
  },
}
