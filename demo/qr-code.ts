import encode from 'qr'

let site = ''

/** Codes lead to the client where it was last seen: `vite --host` gives it an address that phones reach. */
export const seenAt = (url: string): void => { site = new URL(url).origin }

/** A picture of a code that opens a page on the phone that scans it. */
export const qrCode = (page: string): string => encode(`${site}/#${page}`, 'data-url', { scale: 8, border: 2 })
