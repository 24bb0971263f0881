/// <reference types="vite/client" />

interface ImportMetaEnv {
  /** The operator's name for the app, from capacitor.config.ts. */
  readonly APP_NAME: string
  /** The operator's site, an HTTPS address. Without it the client runs on the sample shop. */
  readonly VITE_SITE_ROOT?: string
  readonly VITE_STORE_ID?: string
  /** Where map pictures come from, with {z}, {x} and {y}. */
  readonly VITE_MAP_TILES?: string
  /** The app's account with WeChat's open platform, and the web address that leads back into it on iOS. */
  readonly VITE_WECHAT_APP_ID?: string
  readonly VITE_WECHAT_UNIVERSAL_LINK?: string
}

/** The loaders of the screens that are built, by route. */
declare module 'virtual:screens' {
  const screens: Record<string, (() => Promise<{ default: import('vue').Component }>) | undefined>
  export default screens
}
