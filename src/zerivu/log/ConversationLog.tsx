import { memo, type ReactNode, useEffectEvent, useLayoutEffect, useState } from 'react'
import { AnswerBody } from '../answer/AnswerBody'
import type { DeeperOffer } from '../answer/chrome/AnswerActions'
import { WaitingLine } from '../answer/WaitingLine'
import { canAskLost } from '../chat/lostQuestion'
import type { ChatMessage } from '../chat/messages'
import { ChatWelcome } from './ChatWelcome'
import { followMessages, nothingFollowed } from './followMessages'
import { LogRow, type MessageWays } from './LogRow'
import css from './log.module.css'
import { lostAnswer } from './lostAnswer'
import { StillPresence } from './StillPresence'
import { useLogScroller } from './useLogScroller'
import { useMessageWindow } from './useMessageWindow'

interface ConversationLogProps extends MessageWays {
  messages: ChatMessage[]
  /** True while an answer is on its way. */
  busy: boolean
  /** The last question has no sign of an answer yet. */
  waiting: boolean
  /** The last question's request failed, with `lostError`. */
  lost: boolean
  lostError: unknown
  /** Asks an earlier question again, which ends with the message of this id. */
  onAskLost: (endId: string) => void
  /** Says what the student can still do without velmor. */
  freeNote: boolean
  needsBook: boolean
  /** Takes the place of the usual welcome. */
  welcome: ReactNode
  studentName: string | null
  /** The offer to answer the last question more fully. */
  deeper: DeeperOffer | null
}

/** The conversation with the tutor, between the header and the composer of its sheet. */
export const ConversationLog = memo(function ConversationLog({
  messages,
  busy,
  waiting,
  lost,
  lostError,
  onAskLost,
  freeNote,
  needsBook,
  welcome,
  studentName,
  deeper,
  onRetry,
  cardsFor,
  canOpenSource,
  onOpenSource,
  onOpenContext,
  onAskFigure,
}: ConversationLogProps) {
  const { view, content, spacer, toQuestion, toEnd } = useLogScroller()
  const { enabled, items, totalSize, measureElement, margin } = useMessageWindow(messages, view, content)

  const [followed, setFollowed] = useState(nothingFollowed)
  const next = followMessages(followed, messages)
  if (next !== followed) setFollowed(next)
  const scrollTo = useEffectEvent((place: string | null) => (place === null ? toEnd() : toQuestion(place)))
  // Only a change of the messages scrolls.
  useLayoutEffect(() => {
    if (followed.move) scrollTo(followed.move.to)
  }, [followed])

  const rows = enabled ? items : messages.map((_, index) => ({ index, start: undefined }))
  return (
    <div ref={view} role="log" className={css.view}>
      <StillPresence active={messages.length > 0}>
        <div ref={content} className={css.content}>
          {messages.length > 0 ? (
            <div
              className={css.rows}
              data-message-window={enabled ? '' : undefined}
              style={enabled ? { height: totalSize } : undefined}
            >
              {rows.map(({ index, start }) => {
                const message = messages[index]!
                const last = index === messages.length - 1
                return (
                  <LogRow
                    key={message.id}
                    message={message}
                    index={index}
                    last={last}
                    busy={busy}
                    isAsked={message.id === next.asked}
                    top={start === undefined ? undefined : start - margin}
                    measure={enabled ? measureElement : undefined}
                    cardsFor={cardsFor}
                    canOpenSource={canOpenSource}
                    onOpenSource={onOpenSource}
                    onOpenContext={onOpenContext}
                    onAskFigure={onAskFigure}
                    onRetry={last ? onRetry : undefined}
                    deeper={last ? deeper : null}
                    onAskLost={canAskLost(messages, index) ? onAskLost : undefined}
                  />
                )
              })}
            </div>
          ) : (
            (welcome ?? <ChatWelcome needsBook={needsBook} studentName={studentName} />)
          )}
          {waiting && <WaitingLine fadeIn />}
          {lost && <LostAnswer error={lostError} ways={{ canOpenSource, onOpenSource, onRetry }} />}
          {freeNote && <p className="text-center text-[12.5px] text-faint">خواندن کتاب و تایمر همچنان آزاد است</p>}
          <div ref={spacer} />
        </div>
      </StillPresence>
    </div>
  )
})

type LostWays = Pick<MessageWays, 'canOpenSource' | 'onOpenSource' | 'onRetry'>

const LostAnswer = ({ error, ways }: { error: unknown; ways: LostWays }) => (
  <AnswerBody message={lostAnswer(error)} streaming={false} last {...ways} />
)
