const marks: [RegExp, string][] = [
  [/^\xff\xd8\xff/, 'image/jpeg'], [/^\x89PNG/, 'image/png'], [/^GIF8/, 'image/gif'], [/^RIFF[^]{4}WEBP/, 'image/webp'],
]

/** The same file under the type that its first bytes tell. Phones and servers often call it otherwise. */
export async function withType(file: Blob): Promise<Blob> {
  const head = String.fromCharCode(...new Uint8Array(await file.slice(0, 12).arrayBuffer()))
  const type = marks.find(([mark]) => mark.test(head))?.[1]
  return type ? file.slice(0, file.size, type) : file
}
