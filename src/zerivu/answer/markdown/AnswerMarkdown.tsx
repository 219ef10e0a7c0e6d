import { memo } from 'react'
import Markdown, { type Components, type Options } from 'react-markdown'
import remarkGfm from 'remark-gfm'
import remarkMath from 'remark-math'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { normaliseMathText } from '../../math/mathText'
import { cutBlocks } from './blocks'
import { markDisplayFormulas, readLineBreaks } from './documentPlugins'
import { closeEmphasis } from './growingEnd'

type DocumentPlugins = NonNullable<Options['rehypePlugins']>

interface AnswerMarkdownProps {
  text: string
  /** Draws the text in pieces, of which only the last one is drawn again when it grows. In one piece it is drawn sooner. */
  inBlocks: boolean
  /** True while the text grows. Its end is then shown as if it were finished. */
  growing: boolean
  components: Components
  plugins: DocumentPlugins
}

/** Draws Markdown with formulas. */
export function AnswerMarkdown({ text, inBlocks, growing, components, plugins }: AnswerMarkdownProps) {
  const whole = normaliseMathText(text)
  const blocks = inBlocks ? cutBlocks(whole) : [whole]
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

const Block = memo(function Block({
  text,
  components,
  plugins,
}: Pick<AnswerMarkdownProps, 'text' | 'components' | 'plugins'>) {
  return (
    <ErrorBoundary place="answer_text" fallback={() => <p className="whitespace-pre-wrap">{text}</p>}>
      <Markdown
        remarkPlugins={markdownPlugins}
        rehypePlugins={[markDisplayFormulas, readLineBreaks, ...plugins]}
        components={components}
      >
        {text}
      </Markdown>
    </ErrorBoundary>
  )
})
