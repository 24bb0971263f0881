import { Capacitor } from '@capacitor/core'
import { settle, type Callbacks, type Result } from './callback'
import { nextEvent } from './device'
import { notice } from './feedback'
import { asksForSteps, Steps } from './pedometer'

export type Scope = 'scope.writePhotosAlbum' | 'scope.steps'

export interface Settings extends Result {
  /** What the shopper has answered; a scope that was never asked for is missing. */
  authSetting: Partial<Record<Scope, boolean>>
}

interface Permission {
  /** How it stands, in the words of the phone's plug-ins. */
  state(): Promise<string | undefined>
  ask(): Promise<string | undefined>
}

const isIos = (): boolean => Capacitor.getPlatform() === 'ios'

/** iOS tells whether pictures may be added only to who adds one. Without an address there is nothing to add. */
async function mayAddPictures(): Promise<string> {
  if (!isIos()) return 'granted'
  const { Media } = await import('@capacitor-community/media')
  return Media.savePhoto({ path: '' }).then(() => 'granted', ({ code }) => code === 'accessDenied' ? 'denied' : 'granted')
}

const permissions: Record<Scope, Permission> = {
  'scope.writePhotosAlbum': { state: mayAddPictures, ask: mayAddPictures },
  /** Where nothing counts steps, or what does asks nobody, there is no such permission to lack. */
  'scope.steps': {
    state: async () => asksForSteps ? (await Steps.checkPermissions())?.steps ?? 'granted' : 'granted',
    ask: async () => (await Steps.requestPermissions())?.steps ?? 'granted',
  },
}

async function settings(name: string, scope: Scope): Promise<Settings> {
  const state = await permissions[scope].state().catch(() => 'prompt') // asking does no harm
  return { errMsg: name + ':ok', authSetting: state?.startsWith('prompt') ? {} : { [scope]: state !== 'denied' } }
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
  void settle(visitSettings().then(() => settings('openSetting', scope)), callbacks)
}

/** Shows where the client's permissions are changed, until the shopper is back. */
export async function visitSettings(): Promise<void> {
  if (!Capacitor.isNativePlatform()) return notice('请点击地址栏左侧的图标，在网站权限里允许后再继续')
  const { AndroidSettings, IOSSettings, NativeSettings } = await import('capacitor-native-settings')
  const { happened } = await nextEvent('resume')
  const { status } = await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
  if (!status) throw new Error('openSetting:fail')
  await happened
}
