import { Capacitor, registerPlugin } from '@capacitor/core'
import type { CapacitorInstance } from '@capacitor/core/types/definitions-internal'
import { settle, within, type Callbacks } from './callback'
import { httpRequest, type HttpAnswer } from './http'
import { webRoot } from './site'

/** The shopper's steps of the last days, closed so that only the server can read them, and the login that belongs to them. */
export interface StepRecord { encrypted_data: string, iv: string, code: string }

interface Reading { encryptedData: string, iv: string, code: string }

/** The app's own bridge to what counts the phone's steps. */
interface StepsPlugin {
  read(): Promise<Partial<Reading>>
  checkPermissions(): Promise<{ steps?: string } | undefined>
  requestPermissions(): Promise<{ steps?: string } | undefined>
}

/**
 * Whether the bridge asks the shopper for a permission. iOS announces that for every plug-in, but answers nothing where the plug-in
 * doesn't do it by itself. Only what the phone has put there before the plug-in is registered tells.
 */
export const asksForSteps = 'checkPermissions' in ((Capacitor as CapacitorInstance).Plugins?.['Steps'] ?? {})

export const Steps = registerPlugin<StepsPlugin>('Steps')

/** What the shopper hears when the plug-in ends with one of these codes. */
const reasons: Record<string, string> = {
  CANCELLED: '读取失败，请稍后再试',
  NO_DATA: '请在微信中搜索"微信运动"公众号，并点击关注',
}

async function read(): Promise<Partial<Reading>> {
  if (!Capacitor.isNativePlatform()) {
    if (!import.meta.env.VITE_SITE_ROOT) return walkInSampleShop()
    throw new Error('浏览器里不能读取步数，请在手机应用里打开')
  }
  if (!Capacitor.isPluginAvailable('Steps')) throw new Error('这个版本的应用还不能读取步数')
  return within(60_000, Steps.read(), reasons.CANCELLED).catch((error: { code?: string }) => {
    throw reasons[error.code ?? ''] ? new Error(reasons[error.code!]) : error
  })
}

/** The sample shop has a walker who lends everybody his steps. */
async function walkInSampleShop(): Promise<Partial<Reading>> {
  const { data } = await new Promise<HttpAnswer>((success, fail) =>
    httpRequest({ url: webRoot + '/index.php', data: { r: 'sample/steps' }, success, fail }))
  return (data as { data?: Reading | null }).data ?? {}
}

let readings = 0
/** Whether steps are being read, for which some phones open another app. */
export const isReadingSteps = (): boolean => readings > 0

/** Reads the steps anew. Each request that needs them takes a record of its own. */
export function readSteps(callbacks: Callbacks<StepRecord>): void {
  const work = async (): Promise<StepRecord> => {
    const { encryptedData, iv, code } = await read()
    if (!encryptedData || !iv || !code) throw new Error('没有读到步数，请稍后再试')
    return { encrypted_data: encryptedData, iv, code }
  }
  readings++
  void settle(work().finally(() => { readings-- }), callbacks)
}
