/*
 * Runs the scripts that turn Capacitor's bare iOS and Android templates into the shop's own
 * projects, and reads back the files they leave. The tests share one temporary folder, where `lay`
 * unpacks a template over whatever earlier tests left, so their order counts: the one on WeChat's
 * library lays nothing and reads the Gradle file of the Android tests before it. `texts` records
 * the folder after a first and a second run, so a changed, added or lost file shows. The last test
 * starts the command-line script itself, in a home of its own.
 */
import { execFileSync, spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { build, parse } from 'plist'
import { afterAll, expect, test } from 'vitest'
// @ts-expect-error It has no types.
import { drawPictures } from '../scripts/pictures.mjs'
import { prepareAndroid, prepareIos } from '../scripts/projects'

const folder = mkdtempSync(join(tmpdir(), 'projects-'))
afterAll(() => rmSync(folder, { recursive: true }))

/** A project as Capacitor lays it, before anything is its own. */
function lay(template: string): string {
  // The path is relative, so the tests have to be started from the repository's root. Files of the
  // same name are overwritten, others stay.
  execFileSync('tar', ['xzf', `node_modules/@capacitor/cli/assets/${template}-template.tar.gz`, '-C', folder])
  return folder
}

const settings = {
  VITE_SITE_ROOT: 'https://mall.example', VITE_WECHAT_APP_ID: 'wx1', VITE_WECHAT_UNIVERSAL_LINK: 'https://app.example/', version: '1.2.3',
}

const texts = (): Record<string, string> => Object.fromEntries(readdirSync(folder, { recursive: true, withFileTypes: true })
  .filter(file => file.isFile() && !file.name.endsWith('.png'))
  .map(({ parentPath, name }) => [join(parentPath, name), readFileSync(join(parentPath, name), 'utf8')]))

test('the iOS project keeps what an operator has added, and a second run changes nothing', () => {
  const project = lay('ios-spm')
  const plist = project + '/App/App/Info.plist'
  const alipay = { CFBundleURLName: 'alipay', CFBundleURLSchemes: ['ap1'] }
  const info = () => parse(readFileSync(plist, 'utf8')) as Record<string, unknown>
  writeFileSync(plist, build({ ...info() as object, CFBundleURLTypes: [alipay], LSApplicationQueriesSchemes: ['alipays'] }))

  prepareIos(project, settings)
  const first = texts()
  // Arrays are compared by position: the operator's entry stays first, and the client's own
  // follows once.
  expect(info().CFBundleURLTypes).toEqual([alipay, expect.objectContaining({ CFBundleURLSchemes: ['wx1'] })])
  expect(info().LSApplicationQueriesSchemes).toEqual(['alipays', 'weixin', 'weixinULAPI', 'weixinURLParamsAPI'])
  const delegate = readFileSync(project + '/App/App/AppDelegate.swift', 'utf8')
  // The added function stands after the last method's brace and a blank line, still inside the
  // class, whose brace ends the file.
  expect(delegate).toMatch(/\n {4}}\n\n {4}func .*supportedInterfaceOrientationsFor[^}]+}\n}\n$/)
  prepareIos(project, settings)
  expect(texts()).toEqual(first)

  prepareIos(project, { ...settings, VITE_SITE_ROOT: 'https://new.example' })
  const entitlements = readFileSync(project + '/App/App/App.entitlements', 'utf8')
  // The former host mall.example has to be gone, not merely joined by the new one.
  expect(entitlements.match(/applinks:[^<]+/g)).toEqual(['applinks:new.example', 'applinks:app.example'])
})

test('the Android project starts with the client\'s own window, and a second run changes nothing', () => {
  const project = lay('android')
  const code = project + '/app/src/main/java/com/getcapacitor/myapp/'

  prepareAndroid(project, settings)
  const first = texts()
  expect(readFileSync(code + 'MainActivity.java', 'utf8')).toContain('class MainActivity extends ShopActivity')
  expect(readFileSync(code + 'ShopActivity.java', 'utf8')).toMatch(/^package com\.getcapacitor\.myapp;/)
  prepareAndroid(project, settings)
  expect(texts()).toEqual(first)

  const manifest = project + '/app/src/main/AndroidManifest.xml'
  const added = '<intent-filter android:autoVerify="true"><data android:host="other.example" /></intent-filter>\n'
  // `$&` puts the matched comment back, so the operator's filter lands just before it.
  writeFileSync(manifest, readFileSync(manifest, 'utf8').replace('<!-- The shop -->', added + '$&'))
  prepareAndroid(project, { ...settings, VITE_SITE_ROOT: 'https://new.example' })
  expect(readFileSync(manifest, 'utf8').match(/(?<=android:host=")[^"]+/g)).toEqual(['other.example', 'new.example'])
})

// The rectangle reaches all four edges. The circle spans 8 to 56 across and 10 to 58 down, so the
// edge of the 64 wide drawing stays empty.
test.each([
  ['its own colour', '<rect width="64" height="64" rx="20" fill="#0a7d4f"/>', '#0a7d4f'],
  ['white, since its edge is empty,', '<circle cx="32" cy="34" r="24" fill="#0a7d4f"/>', '#ffffff'],
])('an operator\'s icon has %s behind it on Android', async (_, drawing, color) => {
  const project = lay('android')
  const icon = folder + '/icon.svg'
  writeFileSync(icon, `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64">${drawing}</svg>`)
  await drawPictures(project, icon)
  prepareAndroid(project, settings)
  expect(readFileSync(project + '/app/src/main/res/values/ic_launcher_background.xml', 'utf8')).toContain(`>${color}<`)
})

test('the app knows the library whose types WeChat\'s activities have', () => {
  const plugin = readFileSync('node_modules/@capgo/capacitor-wechat/android/build.gradle', 'utf8')
  // Without a match the destructuring throws, so a plug-in that words this differently fails the
  // test too.
  const [library] = /implementation "com\.tencent\.mm\.opensdk:[^"]+"/.exec(plugin)!
  expect(readFileSync(folder + '/app/build.gradle', 'utf8')).toContain(library)
})

test('a first run that fails takes its half-made project away, and a later one keeps what was there', () => {
  const home = mkdtempSync(join(folder, 'first-'))
  // Node resolves the link, so the script's imports are found from the repository, while relative
  // paths go by `home`.
  for (const name of ['scripts', 'package.json']) symlinkSync(resolve(name), join(home, name))
  writeFileSync(home + '/npx', '#!/bin/sh\n[ "$2" = vite ] || { mkdir android; exit 1; }\n', { mode: 0o755 })
  const node22 = 'data:text/javascript,Object.defineProperty(process, "versions", { value: { ...process.versions, node: "22.0.0" } })'
  const run = () => spawnSync(process.execPath, ['--import', node22, 'scripts/phone.mjs', 'android'], {
    cwd: home, encoding: 'utf8', env: { ...process.env, PATH: `${home}:${process.env.PATH}`, VITE_SITE_ROOT: 'https://mall.example' },
  }).stderr

  expect(run()).toContain('"cap add android" failed')
  expect(existsSync(home + '/android')).toBe(false)
  // Now the folder was there before the run, so the script has to fail without removing it.
  mkdirSync(home + '/android')
  expect(run()).toContain('ENOENT')
  expect(existsSync(home + '/android')).toBe(true)
})
