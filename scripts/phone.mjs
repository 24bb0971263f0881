/** Builds the client as a phone app: `npm run android` or `npm run ios`. */
import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { build, parse } from 'plist'
import { loadEnv } from 'vite'
import { drawPictures } from './pictures.mjs'

const platform = process.argv[2]
const { version } = JSON.parse(readFileSync('package.json', 'utf8'))
const settings = loadEnv('production', process.cwd(), 'VITE_')

function stop(message) {
  console.error('\n' + message)
  process.exit(1)
}

function run(command, ...words) {
  try {
    execFileSync('npx', ['--no-install', command, ...words], { stdio: 'inherit', shell: process.platform === 'win32' })
  } catch {
    stop(`"${command} ${words.join(' ')}" failed; its own message stands above.`)
  }
}

const edit = (file, change) => writeFileSync(file, change(readFileSync(file, 'utf8')))

/** Puts what is missing before a closing tag. */
const complete = (text, tag, parts) => parts.reduce((whole, [mark, part]) =>
  whole.includes(mark) ? whole : whole.replace(new RegExp(`( *)</${tag}>`), (end, indent) => `${part}\n${indent}</${tag}>`), text)

const permission = name => [`"android.permission.${name}"`, `    <uses-permission android:name="android.permission.${name}" />`]

/** WeChat answers an app through two activities, which it looks for by their names. */
const wechatActivities = ['WXEntryActivity', 'WXPayEntryActivity']

function prepareAndroid() {
  const [major, minor, patch] = version.split('.').map(Number)
  edit('android/app/build.gradle', text => text
    .replace(/versionCode .*/, `versionCode ${major * 10000 + minor * 100 + patch}`)
    .replace(/versionName .*/, `versionName "${version}"`))

  edit('android/app/src/main/res/values/ic_launcher_background.xml', text => text.replace('#FFFFFF', '#EE3F3A'))

  const activities = wechatActivities.map(name => [`.wxapi.${name}"`, `        <activity android:name=".wxapi.${name}"
            android:exported="true" android:launchMode="singleTask" android:taskAffinity="com.tessamo.app"
            android:theme="@android:style/Theme.Translucent.NoTitleBar" />`])
  edit('android/app/src/main/AndroidManifest.xml', text => complete(complete(text, 'application', activities), 'manifest', [
    permission('ACCESS_COARSE_LOCATION'),
    permission('ACCESS_FINE_LOCATION'),
    ['"com.tencent.mm"', '    <queries><package android:name="com.tencent.mm" /></queries>'],
  ]))

  const folder = 'android/app/src/main/java/com/tessamo/app/wxapi'
  mkdirSync(folder, { recursive: true })
  for (const name of wechatActivities) {
    writeFileSync(`${folder}/${name}.java`, `package com.tessamo.app.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class ${name} extends WechatResponseActivity {}
`)
  }
}

function prepareIos() {
  edit('ios/App/App.xcodeproj/project.pbxproj', text => text.replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`))
  edit('ios/App/App/Info.plist', text => build({
    ...parse(text),
    // What iOS itself draws in the app, such as its picture picker, follows these.
    CFBundleDevelopmentRegion: 'zh-Hans',
    CFBundleLocalizations: ['zh-Hans'],
    NSCameraUsageDescription: '用于拍摄评价、售后和资料需要的照片',
    NSPhotoLibraryUsageDescription: '用于选择评价、售后和资料需要的图片',
    NSPhotoLibraryAddUsageDescription: '用于把海报保存到相册',
    NSLocationWhenInUseUsageDescription: '用于查找附近的门店和填写收货位置',
    UIUserInterfaceStyle: 'Light',
    LSApplicationQueriesSchemes: ['weixin', 'weixinULAPI', 'weixinURLParamsAPI'],
    CFBundleURLTypes: settings.VITE_WECHAT_APP_ID
      ? [{ CFBundleTypeRole: 'Editor', CFBundleURLName: 'weixin', CFBundleURLSchemes: [settings.VITE_WECHAT_APP_ID] }]
      : [],
  }))
}

const prepare = { android: prepareAndroid, ios: prepareIos }[platform]
if (!prepare) stop('Name the phone: npm run android, or npm run ios.')
if (Number(process.versions.node.split('.')[0]) < 22) stop(`Packing for phones needs Node 22 or newer; this is ${process.version}.`)
if (!settings.VITE_SITE_ROOT?.startsWith('https://')) {
  stop(`A phone can't reach the sample shop. Name the server, an HTTPS address:\n  VITE_SITE_ROOT=https://shop.example npm run ${platform}`)
}

run('vite', 'build')
if (!existsSync(platform)) {
  run('cap', 'add', platform)
  await drawPictures(platform)
}
prepare()
run('cap', 'sync', platform)
console.log(`\nThe project is ready in ${platform}/. Opening it...`)
run('cap', 'open', platform)
