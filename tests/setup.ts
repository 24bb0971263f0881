import { mkdtempSync, rmSync } from 'node:fs'
import type { TestProject } from 'vitest/node'
import { buildClient, findBrowser } from './browser'

/** The journeys run side by side: before them a missing browser is installed once, and the client built as it is now. */
export default async (journeys: TestProject): Promise<void> => {
  findBrowser()
  const folder = process.env.BUILT_CLIENT = mkdtempSync('node_modules/.client-') // another run has its own
  const remove = () => rmSync(folder, { recursive: true, force: true })
  process.on('exit', remove) // also of a run that is broken off
  await buildClient(folder)
  journeys.onTestsRerun(async files => {
    if (!files.some(({ project }) => project === journeys)) return
    remove() // where no new one can be built, the journeys fail instead of trying the last client
    await buildClient(folder).catch(console.error)
  })
}
