import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buildClient, findBrowser } from './browser'

/** The journeys run side by side: before them a missing browser is installed once, and the client built as it is now. */
export default async (): Promise<() => void> => {
  findBrowser()
  const folder = process.env.BUILT_CLIENT = mkdtempSync(join(tmpdir(), 'client-')) // another run has its own
  await buildClient(folder)
  return () => rmSync(folder, { recursive: true })
}
