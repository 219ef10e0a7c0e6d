import type { ExtraProps } from 'react-markdown'
import { emojiSource } from './emoji'

// Changes to the parsed document of an answer, before it is drawn.

type DocumentElement = NonNullable<ExtraProps['node']>
type Child = DocumentElement['children'][number]
type Tree = Pick<DocumentElement, 'children'>
type Source = { toString(): string }

const element = (tagName: string, properties: DocumentElement['properties'], children: Child[]): DocumentElement => ({
  type: 'element',
  tagName,
  properties,
  children,
})
const text = (value: string): Child => ({ type: 'text', value })

/** The document's code, formulas and emoji are left as they are. */
const closedTags = new Set(['code', 'pre', 'noto-emoji'])
const isOpen = (node: Child): node is DocumentElement => node.type === 'element' && !closedTags.has(node.tagName)

/** Replaces each text by what `change` makes of it. */
function changeTexts(parent: Tree, change: (value: string) => Child[]) {
  parent.children = parent.children.flatMap((node: Child) => {
    if (node.type === 'text') return change(node.value)
    if (isOpen(node)) changeTexts(node, change)
    return [node]
  })
}

const emoji = new RegExp(`(${emojiSource})`, 'u')
const codeOf = (sign: string) =>
  Array.from(sign, letter => letter.codePointAt(0)!.toString(16))
    .filter(code => code !== 'fe0f')
    .join('_')

/** Makes an element of each emoji, so that it can be drawn as a picture. */
const markEmoji = () => (tree: Tree) =>
  changeTexts(tree, value =>
    value
      .split(emoji)
      .map((piece, index) =>
        index % 2 ? element('noto-emoji', { dataCode: codeOf(piece) }, [text(piece)]) : text(piece),
      )
      .filter(node => node.type !== 'text' || node.value),
  )

/** Draws a marker stroke behind what stands between two "==". */
const markHighlights = () => highlightWithin

function highlightWithin(parent: Tree) {
  const result: Child[] = []
  let open: DocumentElement | undefined
  for (const node of parent.children as Child[]) {
    if (isOpen(node)) highlightWithin(node)
    const pieces = node.type === 'text' ? node.value.split('==') : []
    if (pieces.length < 2) {
      ;(open?.children ?? result).push(node)
      continue
    }
    for (const [index, piece] of pieces.entries()) {
      if (index > 0) {
        if (open?.children.length === 0) result.pop()
        open = open ? undefined : element('mark', { dataHl: '' }, [])
        if (open) result.push(open)
      }
      if (piece) (open?.children ?? result).push(text(piece))
    }
  }
  // The sign had no second one.
  if (open) result.splice(-1, 1, ...open.children)
  parent.children = result
}

/** A cell of a table can break its lines only with HTML. Other HTML is shown as text. */
export const readLineBreaks = () => (tree: Tree) => {
  tree.children = tree.children.flatMap((node: Child) => {
    if (node.type === 'element') readLineBreaks()(node)
    const { type, value } = node as { type: string; value?: string }
    return type === 'raw' && /^<br\s*\/?>$/i.test(value!) ? [element('br', {}, []), text('\n')] : [node]
  })
}

/** Marks the bold words that begin a paragraph. Under a heading they look like a label. */
const markLeads = () => (tree: Tree) => {
  for (const node of tree.children as Child[]) {
    if (!isOpen(node)) continue
    if (node.tagName === 'p') {
      const first = node.children.find(child => child.type !== 'text' || child.value.trim())
      if (first?.type === 'element' && first.tagName === 'strong') first.properties.dataLead = ''
    } else markLeads()(node)
  }
}

/** Lets each new word fade in. */
const markWords = () => (tree: Tree) =>
  changeTexts(tree, value =>
    value.split(/(\S+)/).flatMap((piece, index) => {
      if (!piece) return []
      return index % 2 ? element('span', { dataWord: '' }, [text(piece)]) : text(piece)
    }),
  )

/**
 * A formula in double dollars that couldn't leave its list item stands on a line of its own there. The parser makes no
 * difference between one dollar and two.
 */
export const markDisplayFormulas = () => (tree: Tree, source: Source) => {
  const answer = String(source)
  const visit = (parent: Tree) => {
    for (const node of parent.children as Child[]) {
      if (node.type !== 'element') continue
      const names = node.properties.className
      const start = node.position?.start.offset
      if (Array.isArray(names) && names.includes('math-inline') && start !== undefined) {
        if (answer.startsWith('$$', start)) names.push('math-display')
      } else visit(node)
    }
  }
  visit(tree)
}

export const finishedAnswerPlugins = [markEmoji, markHighlights, markLeads]
export const growingAnswerPlugins = [...finishedAnswerPlugins, markWords]

/** All text inside, without the markup. Formulas keep their dollars. */
export function plainText(node: Child): string {
  if (node.type === 'text') return node.value
  if (node.type !== 'element') return ''
  const inside = node.children.map(plainText).join('')
  const names = node.properties.className
  return Array.isArray(names) && names.includes('language-math') ? `$${inside.trim()}$` : inside
}
