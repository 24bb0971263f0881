type Bytes = Uint8Array<ArrayBuffer>

/**
 * A picture without what its camera and others have noted in the file, above all where it was taken. How the camera lay stays, so that
 * whoever shows the picture can turn it. No pixel changes.
 */
export async function withoutNotes(picture: Blob): Promise<Blob> {
  const file = new Uint8Array(await picture.arrayBuffer())
  const parts = startsWith(file, '\xff\xd8') ? cleanJpeg(file) : startsWith(file, '\x89PNG') ? cleanPng(file) : [blankPlaces(file)]
  return new Blob(parts, { type: picture.type })
}

const viewOf = ({ buffer, byteOffset, byteLength }: Bytes): DataView => new DataView(buffer, byteOffset, byteLength)
const bytesOf = (text: string): number[] => Array.from(text, sign => sign.charCodeAt(0))
const startsWith = (part: Bytes, text: string): boolean => bytesOf(text).every((byte, index) => part[index] === byte)

/** A JPEG file is a row of marked segments, with pixels behind some of them. Behind its end lie other pictures, or a film. */
function cleanJpeg(file: Bytes): Bytes[] {
  const parts: Bytes[] = []
  const view = viewOf(file)
  let lay: number[] | undefined
  let copied = 2
  let end = file.length
  for (let at = copied; (at = file.indexOf(0xff, at)) >= 0 && at + 4 <= file.length;) {
    const mark = file[at + 1]!
    if (mark === 0xd9) {
      end = at + 2
      break
    }
    if (mark === 0xff) at++
    else if (mark < 2 || mark >= 0xd0 && mark <= 0xd8) at += 2
    else {
      const start = at
      at += 2 + view.getUint16(at + 2)
      const content = file.subarray(start + 4, at)
      const isNote = mark === 0xfe || mark > 0xe0 && mark < 0xf0
      if (!isNote || startsWith(content, 'ICC_PROFILE') || startsWith(content, 'Adobe')) continue // the colours depend on these
      parts.push(file.subarray(copied, start))
      copied = at
      if (!lay && startsWith(content, 'Exif\0\0')) lay = howItLay(content.subarray(6))
    }
  }
  const note = lay ? [0xff, 0xe1, 0, 8 + lay.length, ...bytesOf('Exif\0\0'), ...lay] : []
  return [file.subarray(0, 2), Uint8Array.from(note), ...parts, file.subarray(copied, end)]
}

/** A PNG file is a row of named chunks, each with its length and a checksum. */
function cleanPng(file: Bytes): Bytes[] {
  const parts = [file.subarray(0, 8)]
  const view = viewOf(file)
  for (let at = 8, name = ''; name !== 'IEND' && at + 12 <= file.length;) {
    const chunk = file.subarray(at, at += 12 + view.getUint32(at))
    name = String.fromCharCode(...chunk.subarray(4, 8))
    const lay = name === 'eXIf' && howItLay(chunk.subarray(8))
    if (lay) {
      const named = [...bytesOf(name), ...lay]
      parts.push(Uint8Array.of(0, 0, 0, lay.length, ...named, ...checksum(named)))
    } else if (!/eXIf|[itz].Xt/.test(name)) parts.push(chunk)
  }
  return parts
}

function checksum(bytes: number[]): number[] {
  let sum = -1
  for (const byte of bytes) {
    sum ^= byte
    for (let bit = 0; bit < 8; bit++) sum = sum >>> 1 ^ (sum & 1 && 0xedb88320)
  }
  return [24, 16, 8, 0].map(shift => ~sum >>> shift & 255)
}

/** Reads a camera's notes. They have the form of a TIFF file, whose numbers begin at either end. */
function reader(notes: Bytes) {
  const view = viewOf(notes)
  const little = notes[0] === 0x49
  const short = (at: number): number => at + 2 <= notes.length ? view.getUint16(at, little) : 0
  const long = (at: number): number => at + 4 <= notes.length ? view.getUint32(at, little) : 0
  /** Where the entries of a list begin. */
  const entries = (list: number): number[] => {
    const room = Math.max(0, Math.floor((notes.length - list - 2) / 12))
    return Array.from({ length: Math.min(room, short(list)) }, (_, index) => list + 2 + index * 12)
  }
  return { short, long, entries, entryOf: (tag: number) => entries(long(4)).find(at => short(at) === tag) }
}

/** Notes that say only how the camera lay. */
function howItLay(notes: Bytes): number[] | undefined {
  const { entryOf, short } = reader(notes)
  const entry = entryOf(0x112)
  if (!entry) return undefined
  return [77, 77, 0, 42, 0, 0, 0, 8, 0, 1, 1, 18, 0, 3, 0, 0, 0, 1, 0, short(entry + 8), 0, 0, 0, 0, 0, 0]
}

/** Where these signs stand in a file. */
function* find(file: Bytes, text: string): Generator<number> {
  const [first, ...others] = bytesOf(text)
  for (let at = -1; (at = file.indexOf(first!, at + 1)) >= 0;) {
    if (others.every((byte, index) => file[at + 1 + index] === byte)) yield at
  }
}

/** Other formats name their parts by where they lie in the file, so nothing may move: what tells the place is overwritten. */
function blankPlaces(file: Bytes): Bytes {
  for (const start of [...find(file, 'II*\0'), ...find(file, 'MM\0*')]) blankPosition(file.subarray(start))
  for (const start of find(file, '<rdf:RDF')) {
    const [end] = find(file.subarray(start), '</rdf:RDF>')
    if (end) file.fill(32, start, start + end + 10) // whole, or a drawing would be torn
  }
  for (const start of find(file, '\xa9xyz\0')) { // in a film that was taken with the picture
    if ('+-'.includes(String.fromCharCode(file[start + 8]!))) file.fill(32, start + 8, start + 8 + file[start + 5]!)
  }
  return file
}

/** How many bytes a value takes, by its type. Longer ones than four lie beside their entry. */
const sizes = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8]

/** Empties the list of coordinates in a camera's notes. */
function blankPosition(notes: Bytes): void {
  const { entryOf, short, long, entries } = reader(notes)
  const entry = entryOf(0x8825)
  if (!entry || ![4, 13].includes(short(entry + 2)) || long(entry + 4) !== 1) return // pixels that look like notes
  const list = long(entry + 8)
  const places = entries(list)
  if (places.some(at => short(at) > 31)) return // whoever moved the notes has lost the list, and something else lies here
  for (const at of places) {
    const length = long(at + 4) * (sizes[short(at + 2)] ?? 0)
    if (length > 4) notes.fill(0, long(at + 8), long(at + 8) + length)
    notes.fill(0, at, at + 12)
  }
  notes.fill(0, list, list + 2)
}
