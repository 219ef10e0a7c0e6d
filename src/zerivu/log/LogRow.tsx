import { type CSSProperties, memo, type ReactNode, type Ref } from 'react'
import { AnswerBody } from '../answer/AnswerBody'
import type { DeeperOffer } from '../answer/chrome/AnswerActions'
import type { SourceItem } from '../answer/sources'
import { type ChatMessage, findDataPart } from '../chat/messages'
import type { FigureMode } from '../chat/questionContext'
import type { FigureRef } from '../figures/figureRecords'
import type { ContextTarget } from './contextChips'
import { LostQuestionNote } from './LostQuestionNote'
import { UserQuestion } from './UserQuestion'

/** What the messages of the log can do. Each of these must stay the same while an answer streams. */
export interface MessageWays {
  canOpenSource: (source: SourceItem) => boolean
  onOpenSource: (source: SourceItem) => void
  /** Opens the book at a place that a question was about. */
  onOpenContext?: (target: ContextTarget) => void
  /** Asks the last question again. Absent if its photos are gone. */
  onRetry?: () => void
  onAskFigure?: (figure: FigureRef, mode: FigureMode) => void
  /** Returns the cards under an answer, or null. */
  cardsFor: (message: ChatMessage, last: boolean, busy: boolean) => ReactNode
}

interface LogRowProps extends MessageWays {
  message: ChatMessage
  index: number
  last: boolean
  busy: boolean
  /** The question was just asked, and enters. */
  isAsked: boolean
  /** Its place in a long conversation, in which rows are placed one by one. */
  top?: number
  measure?: Ref<HTMLElement>
  deeper: DeeperOffer | null
  /** Asks an earlier question again, which ends with the message of this id. Absent if it wasn't lost. */
  onAskLost?: (endId: string) => void
}

/** One message of the log. It is memoised by hand, because a growing answer must not draw the other rows again. */
export const LogRow = memo(function LogRow({
  message,
  index,
  last,
  busy,
  isAsked,
  top,
  measure,
  cardsFor,
  onOpenContext,
  onRetry,
  onAskLost,
  ...ways
}: LogRowProps) {
  const askLost = onAskLost && (() => onAskLost(message.id))
  // The notice of an error has a button of its own.
  const hasNotice = findDataPart(message, 'error') !== null
  const style: CSSProperties | undefined = top === undefined ? undefined : { top }
  return (
    <div
      ref={measure as Ref<HTMLDivElement>}
      style={style}
      data-index={index}
      data-message-row=""
      data-message-id={message.id}
    >
      {message.role === 'user' ? (
        <UserQuestion message={message} onOpenContext={onOpenContext} animateIn={isAsked} />
      ) : (
        <AnswerBody
          message={message}
          streaming={busy && last}
          last={last}
          busy={busy}
          cards={cardsFor(message, last, busy)}
          onRetry={(hasNotice && !busy && askLost) || onRetry}
          {...ways}
        />
      )}
      {askLost && !hasNotice && <LostQuestionNote disabled={busy} onRetry={askLost} />}
    </div>
  )
})
