/*
 * Writes a small script into the built index.html that asks early for the files of the screen that
 * the address names. At build time it collects, for each listed route, the chunks and style sheets
 * that its screen needs; in the browser, '#/pages/goods/goods?id=1' is cut down to
 * 'pages/goods/goods' and looked up there. A route outside the list asks for nothing.
 */
import type { Plugin, Rolldown } from 'vite'

/** What shoppers share, and open without the home page. */
const linked = [
  'pages/goods/goods', 'pt/details/details', 'pt/group/details', 'miaosha/details/details', 'book/details/details',
  'bargain/list/list', 'bargain/goods/goods', 'bargain/activity/activity', 'lottery/goods/goods',
  'pages/topic/topic', 'pages/article-detail/article-detail', 'mch/shop/shop',
]

/** Asks for a screen's files along with the client's own, which would ask for them only once it runs. */
const ask = (screens: Record<string, string[]>): string => `<script>
      (${JSON.stringify(screens)}[location.hash.replace(/^#\\/*|\\?.*/g, '')] || []).forEach(function (file) {
        var link = document.createElement('link')
        var style = /css$/.test(file)
        link.rel = style ? 'preload' : 'modulepreload'
        if (style) link.as = 'style'
        link.crossOrigin = ''
        link.href = '/' + file
        document.head.appendChild(link)
      })
    </script>
    `

export const linkedScreens: Plugin = {
  name: 'linked-screens',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { bundle = {} }) {
      const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
      const needed = (chunk: Rolldown.OutputChunk, found = new Set<string>()): Set<string> => {
        // Stops at chunks already visited, which also ends circles of imports, and at those the
        // page names itself, since the browser loads them anyway.
        if (found.has(chunk.fileName) || html.includes(chunk.fileName)) return found
        found.add(chunk.fileName)
        // Follows static imports alone; what a screen imports on demand isn't asked for ahead.
        chunk.imports.forEach(name => needed(bundle[name] as Rolldown.OutputChunk, found))
        chunk.viteMetadata?.importedCss.forEach(name => found.add(name))
        return found
      }
      const screens = Object.fromEntries(linked.map(route => {
        // Each listed route must have a chunk of its own that starts from its .vue file, or the
        // build fails here.
        const screen = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(`/src/screens/${route}.vue`))!
        return [route, [...needed(screen)]]
      }))
      return html.replace('<script type="module" crossorigin', start => ask(screens) + start) // a style sheet would hold it up
    },
  },
}
