import vue from 'eslint-plugin-vue'
import typescript from 'typescript-eslint'

/** Who may import whom: each folder only what stands below it. */
const floors = ['screens', 'design', 'buying', 'components', 'core', 'platform']
const above = floor => floors.slice(0, floors.indexOf(floor))

const imports = floor => ({
  files: [`src/${floor}/**/*.{ts,vue}`],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-imports': ['error', {
      patterns: [
        { regex: `^(@|\\.\\.)/(.*/)?(${[...above(floor), 'demo', 'tests'].join('|')})/`, message: `${floor}/ stands below it.` },
        ...floor === 'platform' ? [{ regex: '^@/routes', message: 'platform/ knows no screens.' }] : [{
          group: ['@/platform/stack'], importNames: ['navigateTo', 'redirectTo', 'reLaunch', 'navigateBack'],
          message: 'Name who asks: @/core/navigation.',
        }],
      ],
    }],
  },
})

export default [
  { ignores: ['dist/', 'android/', 'ios/', 'art/', 'demo/pages/'] },
  { files: ['**/*.{ts,vue,js,mjs}'], languageOptions: { parser: typescript.parser } },
  ...vue.configs['flat/base'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: typescript.parser } },
    rules: { 'vue/no-unused-components': 'error', 'vue/max-len': ['error', { code: 140, template: 140, ignoreUrls: true }] },
  },
  { files: ['**/*.{ts,js,mjs}'], rules: { 'max-len': ['error', { code: 140, ignoreUrls: true }] } },
  ...floors.map(imports),
  { files: ['src/core/navigation.ts'], rules: { 'no-restricted-imports': 'off' } },
]
