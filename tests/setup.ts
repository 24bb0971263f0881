import { mkdtempSync, rmSync } from 'node:fs'
import type { TestProject } from 'vitest/node'
import { buildClient, findBrowser } from './browser'

/** The journeys run side by side: before them a missing browser is installed once, and the client built as it is now. */
export default async (journeys: TestProject): Promise<void> => {
  findBrowser()
  const folder = process.env.BUILT_CLIENT = mkdtempSync('node_modules/.client-') // another run has its own
  process.on('exit', () => rmSync(folder, { recursive: true, force: true })) // also of a run that is broken off
  await buildClient(folder)
  journeys.onTestsRerun(async files => {
    if (!files.some(({ project }) => project === journeys)) return
    await buildClient(folder).catch(error => {
      console.error(error)
      rmSync(folder, { recursive: true }) // the journeys fail, too, instead of trying the last client
    })
  })
}
