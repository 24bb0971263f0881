import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'
import phone from './capacitor.config.ts'
import { playMoney, sampleShop } from './demo/plugin.ts'
import { linkedScreens } from './scripts/linked-screens.ts'
import { oldPhones } from './scripts/old-phones.ts'
import { screensByRoute } from './scripts/screens-by-route.ts'
import { rpx } from './src/core/rpx.ts'

/** Tests that need no built client. */
const units = ['{src,demo}/**/*.test.ts', 'tests/{projects,screens*}.test.ts']

export default defineConfig({
  plugins: [
    vue({
      template: {
        compilerOptions: {
          nodeTransforms: [node => { // style="width: 20rpx"
            for (const prop of 'props' in node ? node.props : []) {
              if (prop.type === 7 && prop.exp?.type === 4) prop.exp.content = rpx(prop.exp.content)
            }
          }, node => { // Safari asks for a picture as soon as it has an address, and reads `loading` only before that.
            if (!('props' in node)) return
            const at = node.props.findIndex(({ loc }) => /^:?loading=/.test(loc.source))
            if (at > 0) node.props.unshift(...node.props.splice(at, 1))
          }],
        },
      },
    }),
    screensByRoute,
    sampleShop,
    playMoney,
    oldPhones,
    linkedScreens,
  ],
  define: { 'import.meta.env.APP_NAME': JSON.stringify(phone.appName) },
  resolve: { alias: { '@': import.meta.dirname + '/src' } },
  css: {
    postcss: {
      plugins: [{ postcssPlugin: 'rpx', Declaration(rule) { if (rule.value.includes('rpx')) rule.value = rpx(rule.value) } }],
    },
  },
  build: {
    // The oldest web view is Chromium 80. It knows `?.`, which a target of that name would write out for the sake of a rare fault.
    target: 'es2020',
    cssTarget: ['chrome80', 'ios15'],
    modulePreload: { polyfill: false },
    // Some code comes along with the client's own although a plug-in or a list of files names it as a part to load later.
    rolldownOptions: {
      checks: { ineffectiveDynamicImport: false },
      input: { index: 'index.html', 'old-phones': 'src/old-phones.ts' },
      output: {
        entryFileNames: ({ name }) => name === 'old-phones' ? '[name].js' : 'assets/[name]-[hash].js',
        // Each group takes what its files import along, unless one above has it. So none needs what stands below it.
        codeSplitting: {
          groups: [
            { name: 'index', test: /src.main\.ts$/ },
            { name: 'rich-text', test: /rich-text/ },
            { name: 'switch', test: /vant.es.switch/ },
            { name: 'parts', minShareCount: 20 },
            // What goods pages and checkouts share with screens that need neither.
            {
              name: 'extras',
              test: /buying.(coupons|share-sheet)|goods.(amount-text|comment-row)|core.uploader|platform.(album|location\b)|vant.es.swipe/,
            },
            { name: 'goods', test: /buying.goods.(goods-view|operations)/ },
            { name: 'orders', test: /buying.orders.order-list/ },
            { name: 'checkout', test: /buying.checkout/ },
          ],
        },
      },
    },
  },
  // Screens load their code when first opened; while developing, what they import is prepared at the start.
  optimizeDeps: { entries: ['index.html', 'src/**/*.vue'] },
  test: {
    projects: [
      { extends: true, test: { name: 'units', include: units } },
      { extends: true, test: { name: 'journeys', include: ['tests/*.test.ts'], exclude: units, globalSetup: 'tests/setup.ts' } },
    ],
    server: { deps: { inline: ['vant'] } },
    testTimeout: 600_000,
    hookTimeout: 1_200_000, // several runs at once build their clients for many minutes
    expect: { poll: { timeout: 60_000 } },
  },
})
