import { memo, type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { SteadyParts } from '@/ui/surfaces/SteadyParts'
import { AnswerCard } from '../cards/AnswerCard'
import { type ChatMessage, findDataPart, messageText } from '../chat/messages'
import type { FigureMode } from '../chat/questionContext'
import { hasEnded } from '../chat/session/answerContent'
import { AnswerFigures } from '../figures/AnswerFigures'
import { type FigureRef, parseFigures } from '../figures/figureRecords'
import { AnswerErrorNotice } from './AnswerErrorNotice'
import { AnswerText } from './AnswerText'
import { costOf, errorOf, stepsOf } from './answerParts'
import { placedFigureKeys, withoutCitations, withoutMarkers, withoutOpenCitation } from './answerSegments'
import { cardEntranceContext } from './CardEntrance'
import { AnswerActions, type DeeperOffer } from './chrome/AnswerActions'
import { OtherBookNote } from './chrome/OtherBookNote'
import { SourcesList } from './chrome/SourcesList'
import { ThinkingSteps } from './chrome/ThinkingSteps'
import { parseSources, type SourceItem } from './sources'
import { useTypingReveal } from './useTypingReveal'
import { WaitingLine } from './WaitingLine'

interface AnswerBodyProps {
  message: ChatMessage
  /** True while this message is being received. */
  streaming: boolean
  /** True for the last message of the conversation. */
  last: boolean
  canOpenSource: (source: SourceItem) => boolean
  onOpenSource: (source: SourceItem) => void
  /** Asks the same question again. */
  onRetry?: () => void
  /** The cards under the answer. */
  cards?: ReactNode
  /** True while any answer is on its way. */
  busy?: boolean
  /** Without it nothing can be asked about a figure. */
  onAskFigure?: (figure: FigureRef, mode: FigureMode) => void
  deeper?: DeeperOffer | null
}

/** One message of the tutor. Whatever belongs under an answer waits until all of its text is there. */
export const AnswerBody = memo(function AnswerBody({
  message,
  streaming,
  last,
  canOpenSource,
  onOpenSource,
  onRetry,
  cards,
  busy = streaming,
  onAskFigure,
  deeper = null,
}: AnswerBodyProps) {
  const fullText = messageText(message)
  const revealed = useTypingReveal(fullText, streaming, last)
  const writing = streaming || revealed.writing
  const shownText = withoutCitations(revealed.text)
  const text = writing ? withoutOpenCitation(shownText) : shownText

  const steps = stepsOf(message)
  const sources = parseSources(findDataPart(message, 'sources'))
  const cardItems = findDataPart(message, 'cards')
  const isAlone = withoutMarkers(fullText) === '' && hasEnded(message)
  // While the text grows, the message is a new one with every few letters. The figures stay the same lists, so that they
  // aren't drawn again with it. The React Compiler would tie them to the message.
  const figureData = findDataPart(message, 'figures')
  const figures = useMemo(() => parseFigures(figureData), [figureData])
  const placedKeys = [...placedFigureKeys(fullText)].join()
  const unplaced = figures.filter(({ key }) => !key || !placedKeys.split(',').includes(key))
  const byKey = new Map(figures.map(figure => [figure.key, [figure]]))
  const figureWays = {
    animateIn: streaming,
    askDisabled: busy || !onAskFigure,
    canOpen: canOpenSource,
    onOpen: onOpenSource,
    onAsk: onAskFigure ?? askNothing,
  }
  const cost = costOf(message)
  const error = errorOf(message)

  const hasColumn = fullText !== '' || steps !== null || figures.length > 0 || (streaming && !cards)
  const isWhole = hasColumn && !writing
  const holdsCards = hasColumn && writing
  const [heldCards, setHeldCards] = useState(false)
  if (cards && holdsCards && !heldCards) setHeldCards(true)

  // Cards that come with a saved conversation are there from the first drawing on.
  const isLive = useRef(streaming)
  useEffect(() => {
    isLive.current = true
  }, [])
  const mayEnter = useCallback(() => isLive.current, [])

  if (streaming && !fullText && !steps && !figures.length && !cards && !error) return <WaitingLine />
  return (
    // The column's minimum width is zero, so that a long button or formula can't make the whole answer too wide.
    <div className="grid grid-cols-1 gap-4 text-ink">
      <SteadyParts place="answer_part">
        {steps && <ThinkingSteps steps={steps} live={last && streaming} />}
        {figures.length > 0 && <AnswerFigures figures={unplaced} {...figureWays} />}
        {text && (
          <AnswerText
            text={text}
            writing={writing}
            figure={key => {
              const placed = byKey.get(key)
              return placed && <AnswerFigures figures={placed} {...figureWays} />
            }}
            card={id => (
              <AnswerCard id={id} cards={cardItems} messageId={message.id} writing={writing} isAlone={isAlone} />
            )}
          />
        )}
        {isWhole && sources && <SourcesList sources={sources.items} canOpen={canOpenSource} onOpen={onOpenSource} />}
        {isWhole && sources?.otherBook && <OtherBookNote book={sources.otherBook} />}
        {isWhole && sources && <GroundingNote {...sources} />}
        {isWhole && text && (
          <AnswerActions
            messageId={message.id}
            text={withoutMarkers(text)}
            charged={cost?.charged ?? null}
            speed={cost?.speed ?? null}
            onRetry={onRetry}
            deeper={last && !busy ? deeper : null}
          />
        )}
        {cards && !holdsCards && (
          <div data-question={`cards:${message.id}`} data-after-reply={heldCards || undefined}>
            <cardEntranceContext.Provider value={mayEnter}>{cards}</cardEntranceContext.Provider>
          </div>
        )}
        {error && (
          <AnswerErrorNotice
            message={describeError(error.message, 'جواب نرسید؛ دوباره بپرس.')}
            note={isMaybeCharged(error) ? maybeChargedNote : undefined}
            onRetry={onRetry}
          />
        )}
      </SteadyParts>
    </div>
  )
})

const askNothing = () => {}

export const maybeChargedNote = 'اگه ولموری برای این سؤال کم شده، با تلاش دوباره دیگه کم نمی‌شه.'

const isMaybeCharged = ({ reason, charged }: { reason: string | null; charged: number }) =>
  reason === 'lost' || charged > 0

/** Says when an answer, or a part of it, doesn't come from the book. */
function GroundingNote({ grounding, ungrounded }: { grounding: string | null; ungrounded: boolean }) {
  if (grounding !== 'mixed' && grounding !== 'general' && !ungrounded) return null
  return (
    <p className="text-[12.5px] text-faint leading-6">
      {grounding === 'general' || ungrounded
        ? 'توی منابع این کتاب پیدا نشد؛ این جواب از دانش علمی عمومیه، نه متن کتاب.'
        : 'بخشی از این جواب فراتر از کتابه و از دانش علمی عمومی اومده.'}
    </p>
  )
}
