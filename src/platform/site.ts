/** Where the operator's server is. Without a site of its own the client runs on the sample shop. */
export const siteroot = (import.meta.env.VITE_SITE_ROOT ?? globalThis.location?.origin ?? '').replace(/\/+$/, '')
export const webRoot = siteroot + '/web'
export const apiroot = `${webRoot}/index.php?store_id=${import.meta.env.VITE_STORE_ID ?? 1}&r=api/`

/** The release that the app stores know. */
export { version } from '../../package.json'
/** The client version that every request names. */
export const clientVersion = '2.8.9'
