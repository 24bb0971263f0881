import { crc32 } from 'node:zlib'
import { expect, test } from 'vitest'
import { withoutNotes } from './picture-notes'

const place = '39.9042N'
const pixels = 'red\xff\0II*\0MM\0*\0\0\0\x04\0\x01\x88\x25blue'
const text = `<rdf:RDF><exif:GPSLatitude>${place}</exif:GPSLatitude></rdf:RDF>`
/** The camera lay on its side. */
const lay = 'MM\0*\0\0\0\b\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0'

/** What a camera notes, as a file whose numbers begin at either end: how it lay, and the place. */
function notes(order: 'LE' | 'BE'): string {
  const file = Buffer.alloc(68)
  const write = (at: number, size: 2 | 4, ...numbers: number[]) =>
    numbers.forEach((number, index) => file[`writeUInt${order}`](number, at + index * size, size))
  file.write(order === 'LE' ? 'II' : 'MM')
  write(2, 2, 42)
  write(4, 4, 8)
  write(8, 2, 2, 0x112, 3)
  write(14, 4, 1)
  write(18, 2, 6)
  write(22, 2, 0x8825, 4)
  write(26, 4, 1, 40)
  write(40, 2, 1, 27, 2)
  write(46, 4, place.length, 60)
  file.write(place, 60)
  return file.toString('latin1')
}

const long = (number: number) => String.fromCharCode(...[24, 16, 8, 0].map(shift => number >>> shift & 255))
const segment = (mark: string, content: string) => '\xff' + mark + long(content.length + 2).slice(2) + content
const chunk = (name: string, content: string) => long(content.length) + name + content + long(crc32(Buffer.from(name + content, 'latin1')))

const jpeg = (...segments: string[]) => ['\xff\xd8', ...segments, segment('\xda', ''), pixels, '\xff\xd9'].join('')
const png = (...chunks: string[]) => ['\x89PNG\r\n\x1a\n', chunk('IHDR', ''), ...chunks, chunk('IDAT', pixels), chunk('IEND', '')].join('')
const colours = segment('\xe2', 'ICC_PROFILE\0')

test.each(['LE', 'BE'] as const)('pictures lose the place where they were taken, and nothing that shows: %s', async order => {
  const clean = async (file: string) => {
    const picture = await withoutNotes(new Blob([Buffer.from(file, 'latin1')]))
    return Buffer.from(await picture.arrayBuffer()).toString('latin1')
  }
  const exif = 'Exif\0\0' + notes(order)
  const others = [segment('\xe1', 'http://ns.adobe.com/xmp/extension/\0' + place), segment('\xed', 'Photoshop 3.0\0' + place)]
  expect(await clean(jpeg(colours, segment('\xe1', exif), ...others) + jpeg(segment('\xe1', exif)))) // a second picture lies behind
    .toBe(jpeg(segment('\xe1', 'Exif\0\0' + lay), colours))
  expect(await clean(png(chunk('eXIf', notes(order)), chunk('iTXt', text), chunk('zTXt', '')) + place))
    .toBe(png(chunk('eXIf', lay)))

  expect(await clean(`<svg>${text}</svg>`)).toMatch(/^<svg> +<\/svg>$/)

  const heic = [`ftypheic${exif}`, pixels, text, pixels, `\xa9xyz\0\b\x15\xc7+${place}`]
  const cleaned = await clean(heic.join(''))
  expect(cleaned).not.toContain(place.slice(0, -1))
  expect(cleaned.split(pixels).map(({ length }) => length)).toEqual([heic[0], heic[2], heic[4]].map(part => part!.length))
})

test.each([
  '', '\xff', '\xff\xd8\xff\xe1\xff', '\x89PNG', '\xff\xd8\xff\xe1\0\x0aExif\0\0II', 'II*\0\xff\xff\xff\xff',
])('a torn file: %j', async file => {
  expect((await withoutNotes(new Blob([Buffer.from(file, 'latin1')]))).size).toBeLessThanOrEqual(Math.max(8, file.length))
})
