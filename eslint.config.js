/*
 * Sets the lint rules of the repository as a list of entries, of which a later one wins where two
 * set the same rule for a file. One family of entries holds the folders of src/ to their order by
 * what they import. Another searches scripts, components and style sheets line by line for what
 * old web views lack. Style sheets come through a parser that hands over an empty program, so that
 * a rule reading raw lines can run on them as well.
 */
import compat from 'eslint-plugin-compat'
import vue from 'eslint-plugin-vue'
import typescript from 'typescript-eslint'

/** Who may import whom: each folder only what stands below it. */
const floors = ['screens', 'design', 'buying', 'components', 'core', 'platform']
/**
 * For 'buying' this gives ['screens', 'design'], and for 'screens' nothing, so a folder may import
 * itself and what follows it in the list.
 */
const above = floor => floors.slice(0, floors.indexOf(floor))

/**
 * Builds one entry per folder. In core/ the first pattern refuses '@/buying/x' and
 * '../../components/y', but lets '@/platform/x' and './x' pass. Platform/ itself gets no ban on
 * the navigation functions.
 */
const imports = floor => ({
  files: [`src/${floor}/**/*.{ts,vue}`],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-imports': ['error', {
      patterns: [
        { regex: `^(@|\\.\\.)/(.*/)?(${[...above(floor), 'demo', 'tests'].join('|')})/`, message: `${floor}/ stands below it.` },
        ...floor === 'components' ? [{ regex: '^@/core/(api|request|store|user)$', message: 'components/ knows no shop.' }] : [],
        ...floor === 'platform' ? [{ regex: '^@/routes', message: 'platform/ knows no screens.' }] : [{
          group: ['@/platform/stack'], importNames: ['navigateTo', 'redirectTo', 'reLaunch', 'navigateBack'],
          message: 'Name who asks: @/core/navigation.',
        }],
      ],
    }],
  },
})

/** What the oldest web views lack, Chromium 80 and iOS 15.0, and `src/old-phones.ts` doesn't fill in. */
const tooNew = new RegExp([
  /:has\(|:not\([^)]*,|:focus-visible|@(container|layer|property|scope)\b|color-mix\(|\d[dls]v[hw]\b/,
  /[;{]\s*(accent-color|rotate|scale|translate):/,
  /\(\?<[!=]/,
].map(({ source }) => source).join('|'))
const oldPhones = {
  meta: { name: 'old-phones' },
  rules: {
    text: {
      create: context => ({
        Program() {
          context.sourceCode.lines.forEach((line, at, lines) => {
            const found = tooNew.exec(line)
            // A mention of old-phones.css excuses the one line right below it. Before the first
            // line there is undefined, which the test reads as a word that doesn't match.
            if (!found || /old-phones\.css/.test(lines[at - 1])) return
            const message = `Phones of 2020 don't know "${found[0]}". Do without, or say in styles/old-phones.css what they do.`
            // ESLint counts lines from 1 but columns from 0, so only the line needs the added one.
            context.report({ loc: { line: at + 1, column: found.index }, message })
          })
        },
      }),
    },
  },
}

/** Lets the linter read a style sheet as mere lines. */
const lines = {
  meta: { name: 'lines' },
  // ESLint wants tokens, comments, range and loc even of an empty program. Rules that look for
  // nodes find none here, while Program() is still called once.
  parseForESLint(text) {
    const loc = { start: { line: 1, column: 0 }, end: { line: text.split('\n').length, column: 0 } }
    return { ast: { type: 'Program', body: [], tokens: [], comments: [], range: [0, text.length], loc } }
  },
}

/**
 * The selectors cover strings in scripts, the fixed parts of template strings, and plain text in
 * Vue templates, for both forms of the sign.
 */
const signs = ['Literal[value=/[￥¥]/]', 'TemplateElement[value.raw=/[￥¥]/]', 'VText[value=/[￥¥]/]']
  .map(selector => ({ selector, message: 'PriceText and withSign write the sign of a price.' }))

/**
 * Order matters: the entry for core/navigation.ts must follow those of the folders, or core's ban
 * on the navigation functions would hold for it again.
 */
export default [
  { ignores: ['dist/', 'android/', 'ios/', 'art/', 'demo/pages/'] },
  { files: ['**/*.{ts,vue,js,mjs}'], languageOptions: { parser: typescript.parser } },
  ...vue.configs['flat/base'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: typescript.parser } },
    rules: { 'vue/no-unused-components': 'error', 'vue/max-len': ['error', { code: 140, template: 140, ignoreUrls: true }] },
  },
  {
    files: ['{src,demo,tests}/**/*.{ts,vue}'],
    plugins: { typescript: typescript.plugin },
    languageOptions: { parserOptions: { projectService: true, extraFileExtensions: ['.vue'] } },
    rules: { 'typescript/no-floating-promises': 'error' },
  },
  { files: ['**/*.{ts,js,mjs}'], rules: { 'max-len': ['error', { code: 140, ignoreUrls: true }] } },
  { files: ['src/**/*.css'], languageOptions: { parser: lines } },
  {
    files: ['src/**/*.{ts,vue,css}'],
    ignores: ['**/*.test.ts', 'src/styles/old-phones.css'],
    plugins: { compat, oldPhones },
    rules: { 'compat/compat': 'error', 'oldPhones/text': 'error' },
    // Their newer methods are filled in as far as the type checker knows them.
    settings: { browsers: ['chrome 80', 'ios_saf 15.0-15.1'], polyfills: ['Array', 'Object', 'Promise', 'String'] },
  },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts', 'src/core/values.ts'],
    rules: { 'no-restricted-syntax': ['error', ...signs], 'vue/no-restricted-syntax': ['error', ...signs] },
  },
  ...floors.map(imports),
  { files: ['src/core/navigation.ts'], rules: { 'no-restricted-imports': 'off' } },
]
