/** Builds the client as a phone app: `npm run android` or `npm run ios`. */
import { execFileSync } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { loadEnv, runnerImport } from 'vite'
import { drawPictures } from './pictures.mjs'

const platform = process.argv[2]
const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
/**
 * Reads the variables with the prefix VITE_ as a production build does, so the checks below see
 * the same settings as the client.
 */
const settings = loadEnv('production', process.cwd(), 'VITE_')

function stop(message) {
  console.error('\n' + message)
  process.exit(1)
}

/**
 * Runs a tool of the project and waits for it. --no-install keeps npx from fetching one that is
 * absent, and Windows needs a shell because npx is a script there.
 */
function run(command, ...words) {
  try {
    execFileSync('npx', ['--no-install', command, ...words], { stdio: 'inherit', shell: process.platform === 'win32' })
  } catch {
    stop(`"${command} ${words.join(' ')}" failed; its own message stands above.`)
  }
}

const { module: { prepareAndroid, prepareIos } } = await runnerImport('./scripts/projects.ts')
const prepare = { android: prepareAndroid, ios: prepareIos }[platform]
// A missing or unknown word finds no entry above and ends here, before anything is built or
// written.
if (!prepare) stop('Name the phone: npm run android, or npm run ios.')
if (Number(process.versions.node.split('.')[0]) < 22) stop(`Packing for phones needs Node 22 or newer; this is ${process.version}.`)
if (!settings.VITE_SITE_ROOT?.startsWith('https://')) {
  stop(`A phone can't reach the sample shop. Name the server, an HTTPS address:\n  VITE_SITE_ROOT=https://shop.example npm run ${platform}`)
}
if (platform === 'ios' && settings.VITE_WECHAT_APP_ID && !settings.VITE_WECHAT_UNIVERSAL_LINK?.startsWith('https://')) {
  stop('On iOS WeChat answers by a web address of the app alone. Name it in VITE_WECHAT_UNIVERSAL_LINK, an HTTPS address.')
}

// Comes before the steps with cap, which copy the built client into the native project.
run('vite', 'build')
/**
 * True only on a first run, and until prepare() has succeeded. Any exit before that removes the
 * half-made folder; a project that stood there already is never removed.
 */
let unfinished = !existsSync(platform)
if (unfinished) {
  // The next run would take what stands there for a whole project.
  process.on('exit', () => { if (unfinished) rmSync(platform, { recursive: true, force: true }) })
  // A signal would end Node without the exit event, and the folder would stay. Calling
  // process.exit() lets the removal run.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit(1))
  run('cap', 'add', platform)
  await drawPictures(platform, 'public/icon.svg')
}
// Runs for new and existing projects alike, so a changed setting or version reaches both.
prepare(platform, { ...settings, version })
unfinished = false
run('cap', 'sync', platform)
if (!settings.VITE_WECHAT_APP_ID) console.warn('\nWithout VITE_WECHAT_APP_ID nobody pays, logs in or shares by WeChat in this app.')
console.log(`\nThe project is ready in ${platform}/. Opening it...`)
run('cap', 'open', platform)
