import type { ComponentType, CSSProperties } from 'react'
import type { Components, ExtraProps } from 'react-markdown'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { TableCard } from '../table/TableCard'
import { AnswerImage } from './AnswerImage'
import { CodeBlock } from './CodeBlock'
import { plainText } from './documentPlugins'
import { EmojiImage } from './EmojiImage'
import { Formula } from './Formula'
import { readTip, TipBox } from './TipBox'

const isFormula = (className: unknown) => /language-math/.test(String(className))

const components = {
  // The tutor names its sources in a list of its own. Any other address in an answer is nobody's.
  a: ({ children }) => children,
  img: ({ src, alt }) => <AnswerImage src={src} alt={alt} />,
  blockquote: ({ node, children }) => {
    const tip = readTip(plainText(node!))
    return tip === null ? <blockquote>{children}</blockquote> : <TipBox text={tip} />
  },
  table: ({ children }) => <TableCard>{children}</TableCard>,
  th: ({ colSpan, rowSpan, style, children }) => (
    <th colSpan={colSpan} rowSpan={rowSpan} style={centredOnly(style)}>
      {children}
    </th>
  ),
  td: ({ colSpan, rowSpan, style, children }) => (
    <td colSpan={colSpan} rowSpan={rowSpan} style={centredOnly(style)}>
      {children}
    </td>
  ),
  ol: ({ start, children }) => (
    <ol start={start} style={start && start > 1 ? { counterReset: `answer-item ${start - 1}` } : undefined}>
      {children}
    </ol>
  ),
  code: ({ node, className, children }) => {
    if (!isFormula(className)) return <code dir="auto">{children}</code>
    return <Formula tex={textOf(node)} display={/math-display/.test(className!)} />
  },
  pre: ({ node, children }) => {
    const code = node?.children[0]
    const isCode = code?.type === 'element' && !isFormula(code.properties.className)
    return isCode ? <CodeBlock text={textOf(code)} /> : children
  },
  'noto-emoji': ({ node }: ExtraProps) => (
    <EmojiImage code={String(node?.properties.dataCode ?? '')} sign={textOf(node)} />
  ),
} as Components

/** Leaves the words of an element that can't be drawn, and the answer around it as it is. */
const byItself = (Element: ComponentType<ExtraProps>) => (props: ExtraProps) => (
  <ErrorBoundary place="answer_element" fallback={() => props.node && plainText(props.node)}>
    <Element {...props} />
  </ErrorBoundary>
)

/** How an answer draws its elements. */
export const answerComponents = Object.fromEntries(
  Object.entries(components).map(([tag, Element]) => [tag, byItself(Element as ComponentType<ExtraProps>)]),
) as Components

const textOf = (node: ExtraProps['node']) =>
  node?.children.map(child => (child.type === 'text' ? child.value : '')).join('') ?? ''

/** Columns are aligned to the start, which is the right side here, whatever the answer says. */
const centredOnly = (style?: CSSProperties) => (style?.textAlign === 'center' ? style : undefined)
