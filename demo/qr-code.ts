import encode from 'qr'

/** A picture of a code that phones can scan, as an address of its own. */
export const qrCode = (text: string): string => encode(text, 'data-url', { scale: 8, border: 2 })
