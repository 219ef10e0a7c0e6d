import { memo, type ReactNode, useState } from 'react'
import { SteadyParts } from '@/ui/surfaces/SteadyParts'
import { cutAnswer } from './answerSegments'
import { AnswerMarkdown } from './markdown/AnswerMarkdown'
import css from './markdown/answer.module.css'
import { answerComponents } from './markdown/answerComponents'
import { finishedAnswerPlugins, growingAnswerPlugins } from './markdown/documentPlugins'
import { holdUnfinished } from './markdown/growingEnd'
import { normaliseAnswerText } from './markdown/normaliseAnswerText'

interface AnswerTextProps {
  text: string
  writing: boolean
  /** Returns the figure that the text places by this key, if there is one. */
  figure?: (key: string) => ReactNode
  card: (id: string) => ReactNode
}

/** The text of an answer, with its figures and cards at the places that the text gives them. */
export const AnswerText = memo(function AnswerText({ text, writing, figure, card }: AnswerTextProps) {
  // An answer that was watched keeps its markup when it ends. Another one would be drawn from nothing, and fade in again.
  const [isWatched] = useState(writing)
  const segments = cutAnswer(text)
  return (
    // Screen readers hear the answer once, when it is complete, and not each few letters of it. `aria-busy` would keep it from
    // most of them for good, because they don't read later what has come meanwhile.
    <div className={css.answer} data-spark-text={writing ? 'writing' : undefined} aria-hidden={writing || undefined}>
      <SteadyParts place="answer_part">
        {segments.map((segment, index) => {
          if (segment.kind === 'figure') {
            const placed = figure?.(segment.key)
            return placed && <div key={index}>{placed}</div>
          }
          if (segment.kind === 'card') return <div key={index}>{card(segment.id)}</div>
          const growing = writing && index === segments.length - 1
          return (
            <div key={index} className={css.prose}>
              <AnswerMarkdown
                text={normaliseAnswerText(growing ? holdUnfinished(segment.text) : segment.text)}
                inBlocks={isWatched}
                growing={growing}
                components={answerComponents}
                plugins={isWatched ? growingAnswerPlugins : finishedAnswerPlugins}
              />
            </div>
          )
        })}
      </SteadyParts>
    </div>
  )
})
