import { list, parse, type Rule } from 'postcss'
import type { Plugin } from 'vite'

/** What stands in for the rules that came with Chromium 84 and 88, in two style sheets that only older web views load. */
function standIns(css: string): Record<84 | 88, string> {
  const sheets = { 84: '', 88: '' }
  const write = (version: 84 | 88, { selector }: Rule, part: string, style: string) => {
    const selectors = list.comma(selector.replace(/:where\((.*?)\)/g, '$1'))
    sheets[version] += `${selectors.map(selector => selector + part).join()}{${style}}\n`
  }
  const root = parse(css)
  const drawn = new Set<string>() // lines and signs that stand beside a text, as `h2:before`
  root.walkRules(/:(before|after)/, rule => {
    if (!rule.some(part => part.type === 'decl' && part.prop === 'position')) list.comma(rule.selector).forEach(one => drawn.add(one))
  })
  root.walkRules(rule => {
    const own = new Map<string, string>()
    rule.each(part => { if (part.type === 'decl') own.set(part.prop, part.value) })
    const is = (name: string, start: string) => own.get(name)?.startsWith(start)

    if (rule.selector.includes(':where(')) write(88, rule, '', rule.nodes.join(';'))

    const [width, height = '1'] = own.get('aspect-ratio')?.split('/') ?? []
    const ratio = Number(width) / Number(height) // none where a picture takes its own
    if (ratio) {
      write(88, rule, '', `--ratio:${ratio}${own.has('position') ? '' : ';position:relative'}`)
      write(88, rule, '::before', `float:left;padding-top:${100 / ratio}%;content:''`)
      write(88, rule, '>img', 'position:absolute;top:0;left:0')
    }

    if (is('display', 'grid') && !/:(before|after)/.test(rule.selector)) {
      // A button can't be a grid there. All that it holds stands in one column.
      const [vertical = '', horizontal = vertical] = list.space(own.get('place-items') ?? own.get('place-content') ?? '')
      const across = own.get('justify-items') ?? horizontal
      const along = own.get('align-content') ?? own.get('align-items') ?? vertical
      const flex = (place: string) => place === 'start' || place === 'end' ? 'flex-' + place : place || 'normal'
      const style = `display:flex;flex-direction:column;align-items:${flex(across)};justify-content:${flex(along)}`
      write(84, rule, ':-webkit-any(button)', style)
      write(84, rule, ':-webkit-any(button)>*+*', `margin-top:${list.space(own.get('gap') ?? '0')[0]}`)
    }

    // A row without `display` belongs to a flexible box, too, but for those with columns.
    const [row = '0', column = row] = list.space(own.get('gap') ?? '')
    const down = own.get('row-gap') ?? row
    const aside = own.get('column-gap') ?? column
    if (down === '0' && aside === '0' || is('display', 'grid') || [...own.keys()].some(name => name.startsWith('grid'))) return
    if (is('flex-direction', 'column') || is('flex-flow', 'column')) return write(84, rule, '>*+*', `margin-top:${down}`)
    if (is('flex-wrap', 'wrap') || is('flex-flow', 'wrap')) write(84, rule, '>*', `margin:0 ${aside} ${down} 0`)
    else write(84, rule, '>*+*', `margin-left:${aside}`)
    for (const [sign, side] of [[':before', 'right'], [':after', 'left']] as const) {
      if (list.comma(rule.selector).some(one => drawn.has(one + sign))) write(84, rule, sign, `margin-${side}:${aside}`)
    }
    write(84, rule, '>:only-child', `margin-right:calc(${aside}/2);margin-left:calc(${aside}/2)`) // a text may stand beside it
  })
  return sheets
}

export const oldPhones: Plugin = {
  name: 'old-phones',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const css = Object.values(bundle).map(file => file.fileName.endsWith('.css') && file.type === 'asset' ? String(file.source) : '')
      for (const [version, source] of Object.entries(standIns(css.join('\n')))) {
        this.emitFile({ type: 'asset', fileName: `before-${version}.css`, source })
      }
    },
  },
}
