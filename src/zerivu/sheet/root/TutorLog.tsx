import { useDeferredValue } from 'react'
import { trackEvent } from '@/core/telemetry/telemetry'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { answerCardsFor } from '../../actions/answerCardsFor'
import { CardActionsProvider } from '../../actions/CardActions'
import { useQuizAnswering } from '../../actions/useQuizAnswering'
import type { SourceItem } from '../../answer/sources'
import { CardHostContext } from '../../cards/cardHost'
import { canAskAgain } from '../../chat/photoQuestion'
import type { FigureMode } from '../../chat/questionContext'
import { CounselWelcome } from '../../counsel/CounselWelcome'
import type { CounselOffer } from '../../counsel/counselCardRecords'
import type { FigureRef } from '../../figures/figureRecords'
import { ConversationLog } from '../../log/ConversationLog'
import type { ContextTarget } from '../../log/contextChips'
import { setGoal } from '../../settings/tutorSettings'
import { velmorPrice } from '../../velmorPrice'
import { QuizCoinFlight } from '../flight/QuizCoinFlight'
import { figureQuestion } from './figureQuestion'
import { useCardHostValue } from './useCardHostValue'
import type { Tutor } from './useTutor'

/**
 * Shown for a question that the student stopped before its answer began. It may have been paid for, so it can be asked
 * again like one whose request failed, which then costs nothing.
 */
const unfinished = new Error('نیمه‌کاره ماند')

/** The conversation of the tutor's sheet, with what its messages and cards can do. */
export function TutorLog({ tutor }: { tutor: Tutor }) {
  const { props, choices, book, prices, pills, chat, blocked, send, setNotice } = tutor
  const { canOpenCitation, onOpenCitation, studentName, layer } = props
  const { messages, busy, status, error } = chat
  const { costs } = prices
  const quiz = useQuizAnswering({ setMessages: chat.setMessages, walletPills: pills, onNotice: setNotice })
  const cardHost = useCardHostValue(tutor)

  const isLastAsked = messages.at(-1)?.role === 'user'
  // A question without an answer isn't lost in itself: another window of the app may still be receiving the answer.
  const isLost = status === 'error' || (chat.lastOutcome === 'stopped' && isLastAsked)
  const isAskable = canAskAgain(messages)
  // The welcome changes a moment after the mode, so that the switch itself stays smooth.
  const counsel = useDeferredValue(choices.counsel)

  const canOpenSource = ({ kind, resourceId, filePage }: SourceItem) =>
    kind !== 'video' && canOpenCitation({ resourceId, filePage })
  const onOpenSource = useLatestCallback(({ resourceId, filePage }: SourceItem) => {
    trackEvent('ai_citation_open')
    onOpenCitation({ resourceId, filePage })
  })
  const onOpenContext = useLatestCallback((target: ContextTarget) => {
    if (target.kind === 'topic') tutor.openTopic(target.topicId)
    else props.onOpenPrintedPage(target.page, target.resourceId)
  })
  const onAskFigure = useLatestCallback((figure: FigureRef, mode: FigureMode) => send(figureQuestion(figure, mode)))
  const askCounsel = useLatestCallback((text: string) => {
    trackEvent('ai_counsel_start')
    send({ text })
  })
  const onOpenCited = useLatestCallback(onOpenCitation)
  const onOpenPlanner = useLatestCallback(props.onOpenPlanner)
  const onOpenPlace = useLatestCallback(props.onOpenPlace)
  const followOffer = useLatestCallback(({ reason, draft }: CounselOffer) => {
    trackEvent('ai_counsel_offer_go')
    if (!choices.goal && (reason === 'konkur' || reason === 'finals')) setGoal(reason)
    tutor.switchMode('counsel')
    tutor.prepare(draft)
  })
  const askPodcast = useLatestCallback(() => {
    tutor.switchMode('lesson')
    tutor.prepare('برام یه پادکست بساز ')
  })

  const isDeeperOffered = choices.speed !== null && !blocked && isAskable
  const welcome = counsel && messages.length === 0 && (
    <CounselWelcome
      studentName={studentName}
      disabled={busy || blocked}
      onStart={tutor.counselStarts.start}
      goal={choices.goal}
      onGoal={tutor.counselStarts.pickGoal}
      onOpenGoal={() => tutor.openPanel('goal')}
      cost={costs.counsel}
      photoCost={costs.image_chat}
      exact={prices.isExact}
      onAskText={askCounsel}
      layer={layer}
    />
  )
  return (
    <CardHostContext value={cardHost}>
      <CardActionsProvider
        chat={{ ...chat, send: tutor.askFromCard }}
        quiz={quiz}
        fastCost={tutor.fastCost}
        essayPrice={velmorPrice(costs.essay_grade, prices.isExact)}
        studentName={studentName}
        bookId={book.id}
        topics={props.topics}
        layer={layer}
        onNotice={setNotice}
        onOpenCitation={onOpenCited}
        onOpenPlanner={onOpenPlanner}
        onOpenPlace={onOpenPlace}
        counsel={{ isOn: choices.counsel, cost: costs.counsel, followOffer, askPodcast }}
      >
        <ConversationLog
          messages={messages}
          busy={busy}
          waiting={status === 'submitted' && isLastAsked}
          lost={isLost}
          lostError={error ?? unfinished}
          onAskLost={chat.askLost}
          freeNote={blocked}
          needsBook={book.needsBook && !counsel}
          welcome={welcome || null}
          studentName={studentName || null}
          canOpenSource={canOpenSource}
          onOpenSource={onOpenSource}
          onOpenContext={onOpenContext}
          onRetry={isAskable ? chat.again : undefined}
          cardsFor={answerCardsFor}
          onAskFigure={blocked ? undefined : onAskFigure}
          deeper={isDeeperOffered ? { cost: costs.chat_deep, onAsk: chat.deeper } : null}
        />
      </CardActionsProvider>
      <QuizCoinFlight launch={quiz.coin} onLanded={quiz.coinLanded} />
    </CardHostContext>
  )
}
