/**
 * The street map of the sample shop's town. Every line follows from its place alone, so tiles fit together at their edges.
 * Lengths are pixels of zoom 16, about two metres each, counted from the crossing beside the shop.
 */
const shop = { latitude: 31.2213, longitude: 121.4457 }

const size = 256
const world = size * 2 ** 16
const project = (latitude: number, longitude: number): [number, number] => {
  const sine = Math.sin(latitude * Math.PI / 180)
  return [(longitude + 180) / 360 * world, (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * world]
}
const [shopX, shopY] = project(shop.latitude, shop.longitude)
const [originX, originY] = [shopX - 40, shopY + 12]

/** Streets are a grid that bends a little. Each `lane` apart lies one; the more often its number halves, the bigger it is. */
const lane = 24
const rankOf = (number: number): number => number ? 31 - Math.clz32(number & -number) : 12
const bend = (a: number, b: number): [number, number] => [a + 60 * Math.sin(b / 1100), b + 60 * Math.sin(a / 1300)]

/** The same number between 0 and 1 for the same place. */
function chance(a: number, b: number): number {
  const mixed = Math.imul(Math.imul(a, 374761393) + Math.imul(b, 668265263) ^ 0x5bd1e995, 1274126177)
  return ((mixed ^ mixed >>> 15) >>> 0) / 2 ** 32
}

const names = ['梧桐', '云锦', '春申', '澄江', '百花', '听雨', '松涛', '望月', '临溪', '织锦', '海棠', '银杏', '采薇', '青石', '晚晴', '长乐']
function nameOf(number: number, upright: boolean): string {
  if (number === 0) return upright ? '镇宁路' : '愚园路'
  return names[Math.floor(chance(number, upright ? 7 : 3) * names.length)]! + (rankOf(number) > 4 ? '大道' : '路')
}

const round = (value: number): string => value.toFixed(1)

export function tile(z: number, x: number, y: number): string {
  const scale = 2 ** (16 - z)
  const [left, top] = [x * size * scale - originX, y * size * scale - originY]
  const place = (a: number, b: number): string => {
    const [u, v] = bend(a, b)
    return `${round((u - left) / scale)} ${round((v - top) / scale)}`
  }
  /** What lies a little outside still reaches in: bends, wide roads, names. */
  const margin = 70 + 90 * scale
  const numbers = (from: number, step: number): number[] => {
    const first = Math.floor((from - margin) / step) - 1
    return Array.from({ length: Math.floor((from + size * scale + margin) / step) - first + 1 }, (_, index) => first + index)
  }
  const along = (from: number, point: (at: number) => string): string =>
    numbers(from, 16 * scale).map(at => point(at * 16 * scale)).join(' ')
  const block = (a: number, b: number, side: number, gap: number): string => {
    const [near, far] = [gap, side - gap]
    return `M${place(a + near, b + near)} L${place(a + far, b + near)} L${place(a + far, b + far)} L${place(a + near, b + far)}Z`
  }
  const blocks = (side: number, share: number, gap: number): string => numbers(left, side)
    .flatMap(a => numbers(top, side).filter(b => chance(a * 31 + side, b) < share).map(b => block(a * side, b * side, side, gap))).join('')

  const smallest = Math.max(0, Math.ceil(Math.log2(44 * scale / lane)))
  const roads = [false, true].flatMap(upright => numbers(upright ? left : top, lane * 2 ** smallest).map(count => {
    const number = count * 2 ** smallest
    const path = upright ? along(top, at => place(number * lane, at)) : along(left, at => place(at, number * lane))
    return { number, upright, path, rank: Math.min(4, rankOf(number) - smallest) }
  })).sort((one, other) => one.rank - other.rank)
  const widths = [2.5, 4, 6.5, 9, 12]
  const lines = (more: number, color: (rank: number) => string): string =>
    roads.map(({ path, rank }) => `<polyline points="${path}" stroke="${color(rank)}" stroke-width="${widths[rank]! + more}"/>`).join('')

  /** Names stand between the crossings of the bigger roads, in every other gap. */
  const gap = lane * 2 ** smallest * 4
  const labels = roads.filter(({ rank }) => rank > 1).flatMap(({ number, upright }) => {
    const free = numbers(upright ? top : left, gap).filter(count => (count + (number >> smallest + 2)) % 2)
    return free.map(count => {
      const at = (count + 0.5) * gap
      const [px, py] = (upright ? place(number * lane, at) : place(at, number * lane)).split(' ')
      return `<text x="${px}" y="${py}"${upright ? ' writing-mode="tb"' : ' dy="4"'}>${nameOf(number, upright)}</text>`
    })
  })

  const river = along(top, at => place(2300 + 700 * Math.sin(at / 2900), at))
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}" viewBox="0 0 ${size} ${size}">
<rect width="${size}" height="${size}" fill="#f4f1ea"/>
${z >= 16 ? `<path d="${blocks(lane * 2 ** smallest, 0.6, 4.5 * 2 ** smallest)}" fill="#e9e4da"/>` : ''}
${z >= 12 ? `<path d="${blocks(lane * 16, 0.13, 8)}" fill="#d3e8c8"/>` : ''}
<g fill="none" stroke-linejoin="round"><polyline points="${river}" stroke="#b5d7ec" stroke-width="${round(190 / scale)}"/>
${lines(1.6, rank => rank > 3 ? '#eccb86' : '#ded8cb')}${lines(0, rank => rank > 3 ? '#fde6ad' : '#fff')}</g>
<g font-family="PingFang SC,Noto Sans SC,Noto Sans CJK SC,sans-serif" font-size="10.5" text-anchor="middle"
  fill="#7d776b" stroke="#fff" stroke-width="2.5" paint-order="stroke">${labels.join('')}</g>
</svg>`
}

/** The address of a place on the map. */
export function streetAt(latitude: number, longitude: number): string {
  const [worldX, worldY] = project(latitude, longitude)
  const [u, v] = [worldX - originX, worldY - originY]
  const [a, b] = [u - 60 * Math.sin(v / 1100), v - 60 * Math.sin(u / 1300)]
  const street = Math.round(b / lane / 4) * 4
  return `上海市静安区${nameOf(street, false)} ${1 + Math.abs(599 + Math.round(a / 5)) % 1999} 号`
}
