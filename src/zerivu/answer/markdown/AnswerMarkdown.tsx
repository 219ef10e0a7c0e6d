import { memo } from 'react'
import Markdown, { type Components, type Options } from 'react-markdown'
import remarkGfm from 'remark-gfm'
import remarkMath from 'remark-math'
import { normaliseMathText } from '../../math/mathText'
import { cutBlocks } from './blocks'
import { markDisplayFormulas, readLineBreaks } from './documentPlugins'
import { closeEmphasis } from './growingEnd'

type DocumentPlugins = NonNullable<Options['rehypePlugins']>

interface AnswerMarkdownProps {
  text: string
  /** True while the text grows. Its end is then shown as if it were finished. */
  growing: boolean
  components: Components
  plugins: DocumentPlugins
}

/** Draws Markdown with formulas. While a text grows, only its last block is drawn anew. */
export function AnswerMarkdown({ text, growing, components, plugins }: AnswerMarkdownProps) {
  const blocks = cutBlocks(normaliseMathText(text))
  return blocks.map((block, index) => (
    <Block
      key={index}
      text={growing && index === blocks.length - 1 ? closeEmphasis(block) : block}
      components={components}
      plugins={plugins}
    />
  ))
}

const markdownPlugins = [remarkGfm, remarkMath]

const Block = memo(function Block({ text, components, plugins }: Omit<AnswerMarkdownProps, 'growing'>) {
  return (
    <Markdown
      remarkPlugins={markdownPlugins}
      rehypePlugins={[markDisplayFormulas, readLineBreaks, ...plugins]}
      components={components}
    >
      {text}
    </Markdown>
  )
})
