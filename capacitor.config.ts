import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'com.tessamo.app',
  appName: 'Tessamo',
  webDir: 'dist',
  backgroundColor: '#f0eff4',
  plugins: {
    // The operator's server knows nothing of other origins, so requests don't go through the web view.
    CapacitorHttp: { enabled: true },
    // On iOS the client makes room for the keyboard. The window that shows there would be black without the colour above.
    Keyboard: { autoBackdropColor: 'auto' },
    // The client hides it when its first page stands.
    SplashScreen: { launchAutoHide: false, backgroundColor: '#f0eff4' },
    // The page reaches under them. Their signs are dark until its own bar wants light ones.
    SystemBars: { style: 'LIGHT', initialViewportFitValueHint: 'cover' },
  },
}

export default config
