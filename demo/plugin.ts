/*
 * Puts the sample shop behind Vite's development and preview servers and warns about builds that
 * have no web address to talk to. `use` mounts one handler per path: `answer` passes requests to
 * the shop module as fetch-style calls, `files` streams from disk, and `picture` asks the shop for
 * drawings and uploads. Handlers that need the shop call `load` on every request, so the same code
 * works with a module that reloads and one that stays.
 */
import { createReadStream, existsSync, statSync } from 'node:fs'
import { extname, join, normalize } from 'node:path'
import { Readable } from 'node:stream'
import { gzipSync } from 'node:zlib'
import type { Connect, Plugin } from 'vite'
import { tile } from './tile.ts'

const types: Record<string, string> = {
  '.webp': 'image/webp', '.png': 'image/png', '.jpg': 'image/jpeg', '.svg': 'image/svg+xml',
  '.mp4': 'video/mp4', '.html': 'text/html; charset=utf-8',
}

type Shop = typeof import('./shop.ts')

const answer = (load: () => Promise<unknown>): Connect.NextHandleFunction => async (req, res, next) => {
  try {
    const { shop } = await load() as Shop
    if (req.socket.destroyed) return // the page has been left meanwhile
    // Connect strips the mount path from `req.url`, so the full address comes from `originalUrl`.
    // A streamed request body needs `duplex: 'half'`, or fetch's Request refuses it.
    const reply = await shop(`http://${req.headers.host}${req.originalUrl}`, {
      method: req.method,
      headers: req.headers as Record<string, string>,
      ...(req.method === 'POST' && { body: Readable.toWeb(req as never) as BodyInit, duplex: 'half' }),
    } as RequestInit)
    const body = Buffer.from(await reply.arrayBuffer())
    const zipped = String(req.headers['accept-encoding']).includes('gzip')
    res.writeHead(reply.status, { ...Object.fromEntries(reply.headers), ...zipped && { 'content-encoding': 'gzip' } })
    res.end(zipped ? gzipSync(body) : body)
  } catch (error) {
    // The shop can throw a NetworkError to cut the connection: the client then sees a failed
    // request instead of an error status.
    if ((error as Error).name === 'NetworkError') req.socket.destroy()
    else next(error)
  }
}

const files = (folder: string): Connect.NextHandleFunction => (req, res, next) => {
  // Decoding comes before normalizing, so that encoded `..` parts are resolved as well.
  const path = normalize(decodeURIComponent(new URL(req.url!, 'http://shop').pathname))
  const file = join(import.meta.dirname, folder, path)
  // Paths without an ending, as folders usually are, go on to the next handler just like missing
  // files.
  if (!existsSync(file) || !extname(file)) return next()
  const { size } = statSync(file)
  const part = /bytes=(\d+)-(\d*)/.exec(req.headers.range ?? '') // players fetch films in parts
  const start = Number(part?.[1] ?? 0)
  // Both ends are inclusive. Of 1000 bytes, `bytes=200-` gives 200 to 999, a length of 800;
  // `bytes=900-5000` is cut to 999. Without a matching header the whole file goes out with status
  // 200.
  const end = Math.min(Number(part?.[2] || size - 1), size - 1)
  res.writeHead(part ? 206 : 200, {
    'content-type': types[extname(file)] ?? 'application/octet-stream',
    'content-length': end - start + 1,
    'cache-control': 'max-age=3600',
    'accept-ranges': 'bytes',
    ...(part && { 'content-range': `bytes ${start}-${end}/${size}` }),
  })
  createReadStream(file, { start, end }).pipe(res)
}

/** Pictures that the client knows by their names on the operator's server. Here they are drawings. */
const drawings = (folder: string): Connect.NextHandleFunction => (req, res, next) => {
  req.url = req.url!.replace('.png', '.svg')
  files(folder)(req, res, next)
}

const map: Connect.NextHandleFunction = (req, res) => {
  // The first three numbers in the path count: `/3/6/2.png` gives z 3, x 6, y 2.
  const [z = 0, x = 0, y = 0] = (req.url!.match(/\d+/g) ?? []).map(Number)
  res.writeHead(200, { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' }).end(tile(z, x, y))
}

/** Pictures that the running shop draws (as SVG) or was sent. */
type Find = (shop: Shop, name: string) => Blob | string | undefined
const picture = (load: () => Promise<unknown>, find: Find): Connect.NextHandleFunction => async (req, res, next) => {
  try {
    // The name ends before the dot: `/goods-3-1.svg` asks for `goods-3-1`.
    const found = find(await load() as Shop, /[\w-]+/.exec(req.url!)?.[0] ?? '')
    if (!found) return next()
    const [type, body] = typeof found === 'string' ? ['image/svg+xml', found] : [found.type, Buffer.from(await found.arrayBuffer())]
    res.writeHead(200, { 'content-type': type, 'cache-control': 'max-age=3600' }).end(body)
  } catch (error) {
    next(error)
  }
}

const use = ({ middlewares }: { middlewares: Connect.Server }, load: () => Promise<unknown>) => {
  middlewares
    .use('/web/index.php', answer(load))
    .use('/web/pictures', files('pictures'))
    .use('/web/statics/images/fxhb', drawings('pictures/ui/fxhb'))
    .use('/web/pages', files('pages'))
    .use('/web/tiles', map)
    .use('/web/posters', picture(load, ({ drawPoster }, name) => drawPoster(name)))
    .use('/web/uploads', picture(load, ({ findUpload }, name) => findUpload(name)))
}

/** Serves the sample shop where the operator's server would stand. While developing, it follows changes of its code. */
export const sampleShop: Plugin = {
  name: 'sample-shop',
  // `ssrLoadModule` loads the module anew after its code has changed; the plain import below keeps
  // one instance for the whole preview.
  configureServer: server => use(server, () => server.ssrLoadModule('/demo/shop.ts')),
  configurePreviewServer: server => use(server, () => import('./shop.ts')),
}

/** Online such a client looks like any other shop. */
export const playMoney: Plugin = {
  name: 'play-money',
  apply: 'build',
  closeBundle(error?: Error) {
    const { build, env, logger } = this.environment.config
    // An unset VITE_SITE_ROOT is tested as the text "undefined", fails the pattern and so leads to
    // the warning.
    if (error || build.outDir.startsWith('node_modules') || /^https?:/.test(env.VITE_SITE_ROOT)) return
    logger.warn('\nWithout a web address in VITE_SITE_ROOT this client is for the sample shop alone, which takes play money.')
  },
}
