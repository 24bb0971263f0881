import { Capacitor } from '@capacitor/core'
import { settle, type Callbacks, type Result } from './callback'
import { nextEvent } from './device'
import { notice } from './feedback'
import { Steps } from './pedometer'

export type Scope = 'scope.userLocation' | 'scope.writePhotosAlbum' | 'scope.steps'

/** What the shopper has allowed and refused; a scope that was never asked for is missing. */
export interface Settings extends Result { authSetting: Partial<Record<Scope, boolean>> }

const answers: Record<string, boolean> = { granted: true, limited: true, denied: false }

const read: Record<Scope, () => Promise<string>> = {
  async 'scope.userLocation'() {
    const { Geolocation } = await import('@capacitor/geolocation')
    const { location, coarseLocation } = await Geolocation.checkPermissions()
    return coarseLocation === 'granted' ? coarseLocation : location
  },
  /** Only iOS asks; elsewhere a client may always add pictures. */
  async 'scope.writePhotosAlbum'() {
    if (Capacitor.getPlatform() !== 'ios') return 'granted'
    const { Camera } = await import('@capacitor/camera')
    return (await Camera.checkPermissions()).photos
  },
  /** Where nothing counts steps, or what does asks nobody, there is no such permission to lack. */
  'scope.steps': async () => (await Steps.checkPermissions().catch(() => undefined))?.steps ?? 'granted',
}

const ask: Record<Scope, () => Promise<unknown>> = {
  async 'scope.userLocation'() {
    const { Geolocation } = await import('@capacitor/geolocation')
    return Capacitor.isNativePlatform() ? Geolocation.requestPermissions() : Geolocation.getCurrentPosition()
  },
  async 'scope.writePhotosAlbum'() {
    const { Camera } = await import('@capacitor/camera')
    return Camera.requestPermissions({ permissions: ['photos'] })
  },
  'scope.steps': () => Steps.requestPermissions(),
}

async function settings(name: string): Promise<Settings> {
  const scopes = Object.keys(read) as Scope[]
  // A phone whose location is switched off as a whole refuses to answer.
  const states = await Promise.all(scopes.map(scope => read[scope]().catch(() => 'denied')))
  const known = scopes.map((scope, at) => [scope, answers[states[at]!]] as const).filter(([, allowed]) => allowed !== undefined)
  return { errMsg: name + ':ok', authSetting: Object.fromEntries(known) }
}

export function getSetting(callbacks: Callbacks<Settings>): void {
  void settle(settings('getSetting'), callbacks)
}

/** Asks the shopper for one scope; a refusal ends in `fail`. */
export function authorize({ scope, ...callbacks }: { scope: Scope } & Callbacks): void {
  const work = async (): Promise<Result> => {
    await ask[scope]().catch(() => { /* the state tells whether it was a refusal */ })
    const { authSetting } = await settings('authorize')
    if (!authSetting[scope]) throw new Error('authorize:fail auth deny')
    return { errMsg: 'authorize:ok' }
  }
  void settle(work(), callbacks)
}

/** Lets the shopper change the permissions, and tells how they stand afterwards. */
export function openSetting(callbacks: Callbacks<Settings>): void {
  const work = async (): Promise<Settings> => {
    await (Capacitor.isNativePlatform() ? visitPhoneSettings() : explainBrowserSettings())
    return settings('openSetting')
  }
  void settle(work(), callbacks)
}

async function visitPhoneSettings(): Promise<void> {
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  const { happened } = await nextEvent('resume')
  const { status } = await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
  if (!status) throw new Error('openSetting:fail')
  await happened
}

const explainBrowserSettings = () => notice('请点击地址栏左侧的图标，在网站权限里允许后再继续')
