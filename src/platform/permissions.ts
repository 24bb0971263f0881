import { Capacitor } from '@capacitor/core'
import { settle, wasCancelled, type Callbacks, type Result } from './callback'
import { nextEvent } from './device'
import { notice } from './feedback'
import { load } from './load'
import { asksForSteps, Steps } from './pedometer'

export type Scope = 'scope.userLocation' | 'scope.writePhotosAlbum' | 'scope.steps'

export interface Settings extends Result {
  /** What the shopper has answered; a scope that was never asked for is missing. */
  authSetting: Partial<Record<Scope, boolean>>
  /** Says what the phone has switched off for all clients, if it is that. */
  off?: string
}

interface Permission {
  /** How it stands, in the words of the phone's plug-ins. */
  state(): Promise<string | undefined>
  ask(): Promise<string | undefined>
}

const isIos = (): boolean => Capacitor.getPlatform() === 'ios'
const geolocation = () => load(() => import('@capacitor/geolocation'))

/** The approximate place is enough. */
const placeState = ({ location, coarseLocation }: { location: string, coarseLocation: string }): string =>
  coarseLocation === 'granted' ? coarseLocation : location

/** iOS tells whether pictures may be added only to who adds one. Without an address there is nothing to add. */
async function mayAddPictures(): Promise<string> {
  if (!isIos()) return 'granted'
  const { Media } = await import('@capacitor-community/media')
  return Media.savePhoto({ path: '' }).then(() => 'granted', ({ code }) => code === 'accessDenied' ? 'denied' : 'granted')
}

const permissions: Record<Scope, Permission> = {
  'scope.userLocation': {
    async state() {
      const { Geolocation } = await geolocation()
      return placeState(await Geolocation.checkPermissions())
    },
    async ask() {
      const { Geolocation } = await geolocation()
      if (Capacitor.isNativePlatform()) return placeState(await Geolocation.requestPermissions())
      // Browsers ask when the place is wanted. Whoever has allowed it may still not be found.
      return Geolocation.getCurrentPosition().then(() => 'granted', ({ code }) => code === 1 ? 'denied' : 'granted')
    },
  },
  'scope.writePhotosAlbum': { state: mayAddPictures, ask: mayAddPictures },
  /** Where nothing counts steps, or what does asks nobody, there is no such permission to lack. */
  'scope.steps': {
    state: async () => asksForSteps ? (await Steps.checkPermissions())?.steps ?? 'granted' : 'granted',
    ask: async () => (await Steps.requestPermissions())?.steps ?? 'granted',
  },
}

const locationOff = 'OS-PLUG-GLOC-0007'

async function settings(name: string, scope: Scope): Promise<Settings> {
  const result = { errMsg: name + ':ok' }
  try {
    const state = await permissions[scope].state()
    return { ...result, authSetting: state?.startsWith('prompt') ? {} : { [scope]: state !== 'denied' } }
  } catch (error) {
    if (wasCancelled(error)) throw error // the shopper has heard that code is missing
    // Old browsers don't tell how it stands, and ask again without harm.
    if ((error as { code?: unknown }).code !== locationOff) return { ...result, authSetting: {} }
    const off = isIos() ? '手机的定位服务已关闭，请在“设置”的“隐私与安全性”里打开' : '手机的定位服务已关闭，请先打开'
    return { ...result, authSetting: { [scope]: false }, off }
  }
}

/** A wish that concerns one scope. Plug-ins of other scopes aren't asked: they may not answer. */
type About<Success = Result> = { scope: Scope } & Callbacks<Success>

export function getSetting({ scope, ...callbacks }: About<Settings>): void {
  void settle(settings('getSetting', scope), callbacks)
}

/** Asks the shopper for one scope; a refusal ends in `fail`. */
export function authorize({ scope, ...callbacks }: About): void {
  const work = async (): Promise<Result> => {
    const answer = await permissions[scope].ask().catch(console.warn)
    if (answer !== 'granted') throw new Error('authorize:fail auth deny')
    return { errMsg: 'authorize:ok' }
  }
  void settle(work(), callbacks)
}

/** Lets the shopper change the permissions, and tells how this one stands afterwards. */
export function openSetting({ scope, ...callbacks }: About<Settings>): void {
  const work = async (): Promise<Settings> => {
    const { off } = await settings('openSetting', scope)
    await visitSettings(Boolean(off))
    return settings('openSetting', scope)
  }
  void settle(work(), callbacks)
}

/** Shows where the client's permissions are changed, or where the phone's location is switched on, until the shopper is back. */
export async function visitSettings(forLocation = false): Promise<void> {
  if (!Capacitor.isNativePlatform()) return notice('请点击地址栏左侧的图标，在网站权限里允许后再继续')
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  const { happened } = await nextEvent('resume')
  const { status } = await NativeSettings.open({
    optionAndroid: forLocation ? AndroidSettings.Location : AndroidSettings.ApplicationDetails,
    optionIOS: IOSSettings.App,
  })
  if (!status) throw new Error('openSetting:fail')
  await happened
}
