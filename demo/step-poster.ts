/*
 * Draws a poster as SVG text, 750 by 1164, by stacking layers: sky, sun, three ranges of hills,
 * then the words and code if there is a walker. Colours come from a table of landscapes chosen by
 * id, while the shapes are the same for every landscape.
 */
import { sans } from './photograph.ts'
import { qrCode } from './qr-code.ts'
import type { Shopper } from './shoppers.ts'

/** From top to bottom: the sky, what stands in it, three ranges of hills, and the words. */
const landscapes = [
  ['#ffe7bf #ffab85', '#fff6df', '#f0906a #dc6a52 #b64a45', '#5a2320'],
  ['#e3f6e6 #a6dcbc', '#fdfff2', '#6cc196 #35805d #1d4d38', '#17402e'],
  ['#d3ebff #84c1f5', '#ffffff', '#57a2e4 #2f77c9 #1c4f99', '#12386f'],
  ['#4b2a78 #f2788c', '#ffd9a8', '#a9447c #7c2f6b #4c1f50', '#ffffff'],
  ['#0f1b3d #35539a', '#f4f0d8', '#24397a #182858 #0d1736', '#ffffff'],
  ['#fff0f7 #f8c0da', '#fffdf5', '#ee94bd #cf6597 #9a3f6f', '#6b2148'],
].map(([sky, sun, hills, ink]) => ({ sky: sky!.split(' '), sun, hills: hills!.split(' '), ink }))

/**
 * Farthest first: each range starts lower (640, 760, 850) and is filled down to the bottom edge,
 * so it covers the foot of the one before. The position here also picks the hill colour.
 */
const ranges = [
  'M0 640c110-90 210-110 320-40s190 60 270-10 110-60 160-30V1164H0z', 'M0 760c140-70 240-60 350 0s270 70 400-40V1164H0z',
  'M0 850c180-60 330-30 440 20s210 40 310-10V1164H0z',
]

/** A day's steps in a landscape, and a code that brings friends along. Without a walker it is the landscape alone. */
export function drawStepPoster(id: string, walker: Shopper | undefined, steps: string): string | undefined {
  // Ids count from 1, so "1" takes the first landscape. "0", "7" or text that isn't a number finds
  // none, and the caller gets undefined.
  const landscape = landscapes[Number(id) - 1]
  if (!landscape) return
  const { sky, sun, hills, ink } = landscape
  // Characters that could open a tag or entity are dropped, so a nickname like "A&B" appears as
  // "AB" and can't break the drawing. The extra attributes go in unchanged.
  const line = (text: string, y: number, size: number, more = '') =>
    `<text x="375" y="${y}" font-size="${size}" text-anchor="middle" ${more}>${text.replace(/[&<>]/g, '')}</text>`
  // Steps arrive as text and are grouped by thousands: "12345" becomes "12,345".
  const words = walker ? `<g fill="${ink}">${line(walker.nickname + ' 今天走了', 150, 36)}
${line(Number(steps).toLocaleString('en'), 290, 136, 'font-weight="700"')}${line('步', 350, 36)}</g>
<rect x="60" y="910" width="630" height="194" rx="28" fill="#fff"/>
<image href="${qrCode('/step/index/index?user_id=' + walker.id)}" x="80" y="922" width="170" height="170"/>
<g fill="#2a2a30"><text x="280" y="996" font-size="36" font-weight="600">一起走，好物免费换</text>
<text x="280" y="1048" font-size="26" fill="#6e6e79">扫码来助力，步数永久加成</text></g>` : ''
  return `<svg xmlns="http://www.w3.org/2000/svg" width="750" height="1164" viewBox="0 0 750 1164" font-family="${sans}">
<linearGradient id="sky" x2="0" y2="1"><stop stop-color="${sky[0]}"/><stop offset=".6" stop-color="${sky[1]}"/></linearGradient>
<rect width="750" height="1164" fill="url(#sky)"/><circle cx="560" cy="500" r="72" fill="${sun}"/>
${ranges.map((range, at) => `<path d="${range}" fill="${hills[at]}"/>`).join('')}
${words}</svg>`
}
