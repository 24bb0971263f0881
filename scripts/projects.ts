/** Makes the native projects that Capacitor generates this client's own. A second run changes nothing, and what others added stays. */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { build, parse } from 'plist'

interface Settings { version: string, VITE_SITE_ROOT: string, VITE_WECHAT_APP_ID?: string, VITE_WECHAT_UNIVERSAL_LINK?: string }

const edit = (file: string, change: (text: string) => string): void => writeFileSync(file, change(readFileSync(file, 'utf8')))

/** Puts one text in the place of another. Where neither is there, Capacitor writes its projects in a new way. */
function put(text: string, old: string, fresh: string): string {
  if (text.includes(fresh)) return text
  if (!text.includes(old)) throw new Error(`The native project has no "${old}"; scripts/projects.ts must learn its new form.`)
  return text.replace(old, () => fresh)
}

type Part = [mark: string, text: string]

/** Puts what is missing before a closing tag. */
const complete = (text: string, tag: string, parts: Part[]): string => parts.reduce((whole, [mark, part]) =>
  whole.includes(mark) ? whole : whole.replace(new RegExp(`( *)</${tag}>`), (_, indent) => `${part}\n${indent}</${tag}>`), text)

const permission = (name: string): Part =>
  [`"android.permission.${name}"`, `    <uses-permission android:name="android.permission.${name}" />`]

/** Tells the client's own links from those that others add. */
const linksMark = '<!-- The shop -->'

/** Codes and shared links are addresses of the site's first page; what else lies on the site stays with the browser. */
const appLinks = ({ hostname, pathname }: URL): Part => [linksMark, `            ${linksMark}
            <intent-filter android:autoVerify="true">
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

/** Android 12 and newer would show the icon on black at night. */
const launchPicture = '<item name="android:background">@drawable/splash</item>'
const lightLaunch = launchPicture + '\n        <item name="windowSplashScreenBackground">#f0eff4</item>'

/** WeChat answers an app through two activities, which it looks for by their names. */
const wechatActivities = ['WXEntryActivity', 'WXPayEntryActivity']

/** They implement what WeChat's library declares. The plug-in keeps that to itself, and without it the app doesn't compile. */
function withWechatLibrary(gradle: string): string {
  const plugin = readFileSync('node_modules/@capgo/capacitor-wechat/android/build.gradle', 'utf8')
  const [library] = /com\.tencent\.mm\.opensdk:[^"']+/.exec(plugin)!
  const others = gradle.replace(/.*com\.tencent\.mm\.opensdk:.*\n/g, '')
  return put(others, '\ndependencies {\n', `\ndependencies {\n    implementation "${library}"\n`)
}

export function prepareAndroid(folder: string, { VITE_SITE_ROOT, version }: Settings): void {
  const [major = 0, minor = 0, patch = 0] = version.split('.').map(Number)
  edit(folder + '/app/build.gradle', text => withWechatLibrary(text)
    .replace(/versionCode .*/, `versionCode ${major * 10000 + minor * 100 + patch}`)
    .replace(/versionName .*/, `versionName "${version}"`))

  const main = folder + '/app/src/main'
  // The client is light at night, too. Older web views show the window itself behind the clock, whose signs are dark.
  edit(main + '/res/values/styles.xml', text =>
    put(put(text, 'Theme.AppCompat.DayNight.NoActionBar', 'Theme.AppCompat.Light.NoActionBar'), launchPicture, lightLaunch))

  const activities = wechatActivities.map((name): Part => [`.wxapi.${name}"`, `        <activity android:name=".wxapi.${name}"
            android:exported="true" android:launchMode="singleTask"
            android:theme="@android:style/Theme.Translucent.NoTitleBar" />`])
  edit(main + '/AndroidManifest.xml', text => {
    const plain = text
      .replace(new RegExp(`\\n *${linksMark}[^]*?</intent-filter>`), '') // it may name another site
      .replaceAll(' android:taskAffinity="com.tessamo.app"', '') // earlier runs named it in every operator's app
      .replace('android:allowBackup="true"', noBackup)
    const linked = complete(plain, 'activity', [appLinks(new URL(VITE_SITE_ROOT))])
    return complete(complete(linked, 'application', activities), 'manifest', [
      permission('ACCESS_NETWORK_STATE'), // else the web view isn't told that the line is back
      permission('ACCESS_COARSE_LOCATION'),
      permission('ACCESS_FINE_LOCATION'),
      ['"com.tencent.mm"', '    <queries><package android:name="com.tencent.mm" /></queries>'],
    ])
  })
  writeFileSync(main + '/res/xml/data_extraction_rules.xml', backupRules)

  const [id] = /(?<=namespace\W+)[\w.]+/.exec(readFileSync(folder + '/app/build.gradle', 'utf8'))!
  const code = main + '/java/' + id.replaceAll('.', '/')
  writeFileSync(code + '/ShopActivity.java', `package ${id};\n\n` + readFileSync('scripts/native/ShopActivity.java', 'utf8'))
  edit(code + '/MainActivity.java', text => put(text, 'extends BridgeActivity', 'extends ShopActivity')
    .replace(/import com\.getcapacitor\.BridgeActivity;\s*/, ''))
  mkdirSync(code + '/wxapi', { recursive: true })
  for (const name of wechatActivities) {
    writeFileSync(`${code}/wxapi/${name}.java`, `package ${id}.wxapi;

import ee.forgr.plugin.capacitor_wechat.WechatResponseActivity;

public class ${name} extends WechatResponseActivity {}
`)
  }
}

const proxy = 'SceneDelegateProxy.shared.scene(scene, '
const starts = proxy + 'willConnectTo: session, options: connectionOptions)'
const continues = proxy + 'continue: userActivity)'

/** WeChat answers by a universal link. Its plug-in waits for the whole activity, of which Capacitor tells the address alone. */
const handOver = `
    private var startedBy: Set<NSUserActivity> = []

    /// No plug-in listens before this, and WeChat's service is on its way to the main queue.
    @objc private func webViewAppeared() {
        let activities = startedBy
        startedBy = []
        DispatchQueue.main.async {
            for activity in activities { self.handOver(activity) }
        }
    }

    private func handOver(_ activity: NSUserActivity) {
        NotificationCenter.default.post(name: Notification.Name("capacitorContinueUserActivity"), object: ["userActivity": activity])
    }
}
`

const answersFromWechat = (text: string): string => put(put(text, starts, `startedBy = connectionOptions.userActivities
        NotificationCenter.default.addObserver(self, selector: #selector(webViewAppeared), name: .capacitorViewDidAppear, object: nil)
        ${starts}`), continues, `${continues}
        handOver(userActivity)`).replace(/}\s*$/, handOver)

/** The app would hold upright whatever fills the screen. The shop stays as Info.plist says. */
const turnsFilms = `
    func application(_ application: UIApplication, supportedInterfaceOrientationsFor window: UIWindow?) -> UIInterfaceOrientationMask {
        return .all
    }
}
`

/** What Apple asks about: the plug-ins for storage and for WeChat keep settings of the app's own. */
const privacy = {
  NSPrivacyAccessedAPITypes: [
    { NSPrivacyAccessedAPIType: 'NSPrivacyAccessedAPICategoryUserDefaults', NSPrivacyAccessedAPITypeReasons: ['CA92.1'] },
  ],
}

const buildSettings: Part[] = [
  ['CODE_SIGN_ENTITLEMENTS', 'App/App.entitlements'],
  ['OTHER_LDFLAGS', '"$(inherited) -ObjC"'], // else WeChat's library lacks what it adds to the system's classes
]

const domains = 'com.apple.developer.associated-domains'
const joined = (list: string[] = [], more: string[]): string[] => [...new Set([...list, ...more])]

interface Info {
  CFBundleURLTypes?: { CFBundleURLName?: string }[]
  LSApplicationQueriesSchemes?: string[]
  /** The domains that the last run has named, of which another site may have none. */
  ShopLinks?: string[]
}

export function prepareIos(folder: string, settings: Settings): void {
  const { VITE_SITE_ROOT, VITE_WECHAT_APP_ID, VITE_WECHAT_UNIVERSAL_LINK, version } = settings
  const app = folder + '/App/App'
  edit(folder + '/App/App.xcodeproj/project.pbxproj', text => {
    const current = text.replace(/MARKETING_VERSION = .*;/g, `MARKETING_VERSION = ${version};`)
    const set = buildSettings.reduce((whole, [name, value]) => whole.includes(name) ? whole
      : whole.replace(/(\s*)INFOPLIST_FILE = /g, `$1${name} = ${value};$&`), current)
    // The file comes into the app the way that config.xml does.
    return set.includes('PrivacyInfo.xcprivacy') ? set
      : set.replace(/.*\/\* config\.xml .*\n/g, line =>
        line + line.replaceAll('config.xml', 'PrivacyInfo.xcprivacy').replaceAll('2FAD976', '2FAD977'))
  })
  if (!existsSync(app + '/PrivacyInfo.xcprivacy')) writeFileSync(app + '/PrivacyInfo.xcprivacy', build(privacy))

  edit(app + '/AppDelegate.swift', text =>
    text.includes('supportedInterfaceOrientationsFor') ? text : text.replace(/}\s*$/, turnsFilms))
  edit(app + '/SceneDelegate.swift', text => text.includes('capacitorContinueUserActivity') ? text : answersFromWechat(text))

  const links = [VITE_SITE_ROOT, VITE_WECHAT_UNIVERSAL_LINK].flatMap(url => url ? 'applinks:' + new URL(url).hostname : [])
  const { ShopLinks: before = [] } = parse(readFileSync(app + '/Info.plist', 'utf8')) as Info
  const entitlements = app + '/App.entitlements'
  const entitled = (existsSync(entitlements) ? parse(readFileSync(entitlements, 'utf8')) : {}) as { [domains]?: string[] }
  const others = entitled[domains]?.filter(link => !before.includes(link))
  writeFileSync(entitlements, build({ ...entitled, [domains]: joined(others, links) }))

  const location = '用于查找附近的门店'
  edit(app + '/Info.plist', text => {
    const info = parse(text) as Info
    const otherWays = (info.CFBundleURLTypes ?? []).filter(({ CFBundleURLName }) => CFBundleURLName !== 'weixin')
    const wechat = { CFBundleTypeRole: 'Editor', CFBundleURLName: 'weixin', CFBundleURLSchemes: [VITE_WECHAT_APP_ID] }
    return build({
      ...info,
      ShopLinks: links,
      // What iOS itself draws in the app, such as its picture picker, follows these.
      CFBundleDevelopmentRegion: 'zh-Hans',
      CFBundleLocalizations: ['zh-Hans'],
      NSCameraUsageDescription: '用于拍摄评价、售后和资料需要的照片',
      NSPhotoLibraryUsageDescription: '用于选择评价、售后和资料需要的图片',
      NSPhotoLibraryAddUsageDescription: '用于把海报保存到相册',
      NSLocationWhenInUseUsageDescription: location,
      NSLocationAlwaysAndWhenInUseUsageDescription: location, // never asked for, but a plug-in could
      UIUserInterfaceStyle: 'Light',
      UISupportedInterfaceOrientations: ['UIInterfaceOrientationPortrait'], // a tablet's have a list of their own
      LSApplicationQueriesSchemes: joined(info.LSApplicationQueriesSchemes, ['weixin', 'weixinULAPI', 'weixinURLParamsAPI']),
      CFBundleURLTypes: VITE_WECHAT_APP_ID ? [...otherWays, wechat] : otherWays,
    })
  })
}
