/*
 * Turns a text file with a small set of marks into HTML with inline styles. The article function
 * splits the file at blank lines, block picks a form for each piece, and inline handles bold words
 * and links within it.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { picture } from './answers.ts'
import { cover, goodsNamed, money } from './data/goods.ts'

/** Marks within a line: bold words and links. */
const inline = (text: string): string => text
  .replace(/\*\*(.+?)\*\*/g, '<strong>$1</strong>')
  .replace(/\[(.+?)\]\((.+?)\)/g, '<a href="$2">$1</a>')

function goodsCard(slug: string): string {
  const goods = goodsNamed(slug)
  const words = `<span class="goods-name">${goods.name}</span><b class="goods-price">￥${money(goods.price)}</b>`
  const link = `class="goods-link" href="/pages/goods/goods?id=${goods.id}"`
  return `<a ${link}><img src="${cover(goods)}" alt=""><span class="goods-info">${words}</span></a>`
}

const cell = (text: string): string => `<td style="padding:8px 6px;border-bottom:1px solid #ececf1">${inline(text.trim())}</td>`
/**
 * The pattern in mark strips the bullet or number from each line, as the list tag supplies its
 * own.
 */
function list(tag: string, lines: string[], mark: RegExp): string {
  const items = lines.map(line => `<li style="margin:4px 0">${inline(line.replace(mark, ''))}</li>`)
  return `<${tag} style="margin:0 0 14px">${items.join('')}</${tag}>`
}

/**
 * The start of a block decides the form of all its lines, so a list or table needs a blank line
 * before and after it. Whatever matches no mark becomes a paragraph.
 */
function block(text: string): string {
  const lines = text.split('\n')
  const [, photo] = /^!\[\]\((.+)\)$/.exec(text) ?? []
  if (photo) return `<p style="margin:6px 0 20px"><img src="${picture(photo)}.webp" width="100%" alt=""></p>`
  if (text.startsWith('## ')) return `<h3 style="margin:26px 0 10px;font-size:17px">${text.slice(3)}</h3>`
  if (text.startsWith('@')) return lines.map(line => goodsCard(line.slice(1))).join('')
  if (text.startsWith('- ')) return list('ul', lines, /^- /)
  if (text.startsWith('1. ')) return list('ol', lines, /^\d+\. /)
  if (text.startsWith('| ')) {
    // Splitting at the bars leaves an empty piece at either end of a row, which slice drops.
    const rows = lines.map(line => `<tr>${line.split('|').slice(1, -1).map(cell).join('')}</tr>`)
    return `<table style="width:100%;margin:0 0 14px;border-collapse:collapse">${rows.join('')}</table>`
  }
  return `<p style="margin:0 0 14px">${inline(text)}</p>`
}

/** A text of the shop as the editor on its server writes it. "@cup" in the file stands for a goods. */
export const article = (name: string): string =>
  readFileSync(join(import.meta.dirname, 'texts', name + '.md'), 'utf8').trim().split(/\n{2,}/).map(block).join('\n')
