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

/** Codes and shared links are addresses of the site's first page; what else lies on the site stays with the browser. */
const appLinks = ({ hostname, pathname }) => ['android:autoVerify', `            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="https" android:host="${hostname}" android:path="${pathname.replace(/\/*$/, '/')}" />
            </intent-filter>`]

/** The app's storage holds the login, which stays on the phone. Android 12 and newer ask for each way out by itself. */
const stored = ['root', 'file', 'database', 'sharedpref', 'external'].map(domain => `        <exclude domain="${domain}" />\n`).join('')
const noBackup = `android:allowBackup="false"
        android:dataExtractionRules="@xml/data_extraction_rules"
        xmlns:tools="http://schemas.android.com/tools" tools:replace="android:allowBackup"` // a library may want another
const backupRules = `<?xml version="1.0" encoding="utf-8"?>
<data-extraction-rules>
    <cloud-backup>
${stored}    </cloud-backup>
    <device-transfer>
${stored}    </device-transfer>
</data-extraction-rules>
`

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
  edit('android/app/src/main/AndroidManifest.xml', text => {
    const plain = text
      .replace(/\n *<intent-filter android:autoVerify[^]*?<\/intent-filter>/, '') // it may name another site
      .replace('android:allowBackup="true"', noBackup)
    const linked = complete(plain, 'activity', [appLinks(new URL(settings.VITE_SITE_ROOT))])
    return complete(complete(linked, 'application', activities), 'manifest', [
      permission('ACCESS_COARSE_LOCATION'),
      permission('ACCESS_FINE_LOCATION'),
      ['"com.tencent.mm"', '    <queries><package android:name="com.tencent.mm" /></queries>'],
    ])
  })
  writeFileSync('android/app/src/main/res/xml/data_extraction_rules.xml', backupRules)

  const folder = 'android/app/src/main/java/com/tessamo/app/wxapi'
  mkdirSync(folder, { recursive: true })
  for (const name of wechatActivities) {
    writeFileSync(`${folder}/${name}.java`, `package com.tessamo.app.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class ${name} extends WechatResponseActivity {}
`)
  }
}

const domains = 'com.apple.developer.associated-domains'

function prepareIos() {
  edit('ios/App/App.xcodeproj/project.pbxproj', text => {
    const current = text.replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`)
    return current.includes('CODE_SIGN_ENTITLEMENTS') ? current
      : current.replace(/(\s*)INFOPLIST_FILE = /g, '$1CODE_SIGN_ENTITLEMENTS = App/App.entitlements;$&')
  })

  const entitlements = 'ios/App/App/App.entitlements'
  const entitled = existsSync(entitlements) ? parse(readFileSync(entitlements, 'utf8')) : {}
  const links = [settings.VITE_SITE_ROOT, settings.VITE_WECHAT_UNIVERSAL_LINK].filter(Boolean)
    .map(url => 'applinks:' + new URL(url).hostname)
  writeFileSync(entitlements, build({ ...entitled, [domains]: [...new Set([...entitled[domains] ?? [], ...links])] }))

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
