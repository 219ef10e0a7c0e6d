/*
 * Turns the data parts of one message into the cards under it. Each part is parsed first, then a
 * record keyed by card kind holds a card or an empty value for every kind, and the order of its
 * keys is the order on screen. Replies such as a picked option go out through send, while a card
 * that becomes something else rewrites its data part through setMessages, so the next render draws
 * what the part has become. If a finished message should show something but no card draws, a
 * fallback stands in.
 */
import { Fragment, type ReactNode } from 'react'
import type { z } from 'zod'
import { trackEvent } from '@/core/telemetry/telemetry'
import { openWalletSheet } from '@/economy/sheets/appWalletSheet'
import { useWalletSummary } from '@/economy/walletSummary'
import { ExamDraftCard } from '@/exams/draft/ExamDraftCard'
import { parseExamDraft } from '@/exams/draft/examDraft'
import { PodcastCard } from '@/media/podcasts/card/PodcastCard'
import { podcastSchema } from '@/media/podcasts/data/podcastRecords'
import { PodcastSetupCard } from '@/media/podcasts/setup/PodcastSetupCard'
import { podcastSetupSchema } from '@/media/podcasts/setup/podcastSetup'
import { QuizCard } from '@/quiz/QuizCard'
import { QuizOfferCard, quizOfferSchema } from '@/quiz/QuizOfferCard'
import { quizSchema } from '@/quiz/quizRecords'
import { tehranDayKey } from '@/study/data/days/calendar'
import { setPlannerDay } from '@/study/shared/studyPageState'
import { CardEntrance } from '../answer/CardEntrance'
import { LessonWalkCard } from '../cards/LessonWalkCard'
import { parseLessonWalk } from '../cards/lessonWalk'
import { UnreadableCard } from '../cards/UnreadableCard'
import type { AnswerCardKind } from '../chat/dataKinds'
import { type ChatMessage, findDataPart, messageText, replaceDataPart } from '../chat/messages'
import { hasAnswered, hasEnded, hasRefused, holdsPossession } from '../chat/session/answerContent'
import {
  CounselOfferPart,
  CounselPlanPart,
  CounselWidgetsPart,
  PlanViewPart,
  PlanWritingPart,
  ReportMemoryPart,
} from '../counsel/CounselCards'
import { useCardActions } from './CardActions'
import { ClarifyCard } from './ClarifyCard'
import { clarifySchema, photoPickSchema, velmorOutSchema } from './cardRecords'
import { explainQuizQuestion } from './explainQuizQuestion'
import { PastCardLine } from './PastCardLine'
import { PhotoPickCard } from './PhotoPickCard'
import { photoPickReplyText } from './photoPick'
import { VelmorOutPart } from './velmorOut/VelmorOutPart'

interface MessageCardSwitchProps {
  message: ChatMessage
  /** Cards of earlier messages can only be looked at, quizzes aside. */
  last: boolean
  busy: boolean
}

/** Draws the cards that a message asks for. */
export function MessageCardSwitch({ message, last, busy }: MessageCardSwitchProps) {
  const actions = useCardActions()
  if (!actions) return null
  const { send, setMessages, layer } = actions

  // A part that is absent or fails its schema gives undefined, as safeParse doesn't throw, so one
  // malformed part costs only its own card. For velmor-out a missing price gives undefined, while
  // a broken wallet is replaced by the schema's zeros and the card stays.
  const read = <Schema extends z.ZodType>(kind: AnswerCardKind, schema: Schema) =>
    schema.safeParse(findDataPart(message, kind)).data
  const out = read('velmor-out', velmorOutSchema)
  const offer = read('quiz-offer', quizOfferSchema)
  // A quiz without questions isn't drawn. Its card is keyed by the quiz's id, so another quiz in
  // the same message starts with fresh state.
  const quiz = read('quiz', quizSchema)
  const podcastSetup = read('podcast-setup', podcastSetupSchema)
  const podcast = read('podcast', podcastSchema)
  const clarify = read('clarify', clarifySchema)
  const pick = read('pick', photoPickSchema)
  const lesson = parseLessonWalk(findDataPart(message, 'lesson'))
  const draft = parseExamDraft(findDataPart(message, 'examDraft'))

  function openDraftDay() {
    // The planner's day is set before the planner opens. It is the day of the draft's first
    // sitting, or tehranDayKey() if the draft has no sittings.
    setPlannerDay(draft?.sittings[0]?.day ?? tehranDayKey())
    actions?.onOpenPlanner()
  }

  // The parts that take these props are placed in the list unconditionally and find out for
  // themselves whether they have anything to draw, so the record alone can't tell if a card is
  // visible.
  const shared = { message, last, busy, actions }
  /** In the order in which they stand. */
  const cards: Record<AnswerCardKind, ReactNode> = {
    'velmor-out': out && (
      <CardEntrance>
        {last ? (
          <VelmorOutPart messageId={message.id} out={out} busy={busy} actions={actions} />
        ) : (
          <PastCardLine icon="info">ولمورِ این سؤال کافی نیست</PastCardLine>
        )}
      </CardEntrance>
    ),
    'quiz-offer': offer && (
      <CardEntrance>
        <QuizOfferCard
          offer={offer}
          live={last}
          onBuild={() => send({ text: offer.request, action: 'quiz', reply: true })}
        />
      </CardEntrance>
    ),
    quiz: quiz && quiz.questions.length > 0 && (
      <CardEntrance key={quiz.id}>
        <QuizCard
          quiz={quiz}
          live
          studentName={actions.studentName}
          essayPrice={actions.essayPrice}
          onAnswer={(...answer) => actions.answerQuiz(message.id, quiz, ...answer)}
          onExplain={question => send({ text: explainQuizQuestion(question), reply: true })}
          onRetryWrong={() => actions.retryQuiz(quiz)}
          onOpenPage={actions.onOpenCitation}
        />
      </CardEntrance>
    ),
    'podcast-setup': podcastSetup && !podcast && (
      <CardEntrance>
        <PodcastSetupCard
          setup={podcastSetup}
          messageId={message.id}
          questionId={actions.lastQuestionId}
          bookId={actions.bookId}
          topics={actions.topics}
          live={last}
          layer={layer}
          onCreated={made =>
            setMessages(messages => replaceDataPart(messages, message.id, 'podcast-setup', 'podcast', made))
          }
          onVelmorOut={(needed, wallet) => {
            // The setup part is swapped for a velmor-out part in the same message, so the refusal
            // takes the setup card's place in the conversation. The updater form works on the
            // messages as they are when it runs, not as they were when this card was drawn.
            const out = { needed, wallet, question: podcastSetup.question }
            setMessages(messages => replaceDataPart(messages, message.id, 'podcast-setup', 'velmor-out', out))
          }}
        />
      </CardEntrance>
    ),
    clarify: clarify && (
      <CardEntrance>
        <ClarifyCard
          clarify={clarify}
          messageId={message.id}
          live={last}
          onPick={({ label, scope }) => {
            // The label itself is the reply. A null or missing scope spreads to nothing, so send
            // then gets no scope field at all.
            trackEvent('ai_clarify_pick')
            send({ text: label, reply: true, ...(scope && { scope }) })
          }}
          onOther={text => {
            trackEvent('ai_clarify_other')
            send({ text, reply: true })
          }}
        />
      </CardEntrance>
    ),
    pick: pick && (
      <CardEntrance>
        <PhotoPickPart
          pick={pick}
          live={last}
          hasPhotos={actions.canAskAgain}
          photosGone={!actions.canAskAgain && !actions.soughtPhotos.length}
          onSend={ids => {
            trackEvent('ai_pick_send')
            send({ text: photoPickReplyText(ids), reply: true, pick: ids })
          }}
        />
      </CardEntrance>
    ),
    podcast: podcast && (
      <CardEntrance key={podcast.id}>
        <PodcastCard id={podcast.id} initial={podcast} onVelmorOut={() => openWalletSheet('energy')} />
      </CardEntrance>
    ),
    lesson: lesson && lesson.steps.length > 1 && (
      <CardEntrance>
        <LessonWalkCard
          lesson={lesson}
          live={last}
          busy={busy}
          resume={actions.latestLessonId === message.id}
          onStep={(text, scope) => send({ text, reply: true, ...(scope && { scope }) })}
        />
      </CardEntrance>
    ),
    counselOffer: <CounselOfferPart {...shared} />,
    planWriting: <PlanWritingPart {...shared} />,
    examDraft: draft && (
      <CardEntrance>
        <ExamDraftCard
          draft={draft}
          layer={layer}
          onSaved={() =>
            setMessages(messages =>
              replaceDataPart(messages, message.id, 'examDraft', 'examDraft', { ...draft, saved: true }),
            )
          }
          onOpenPlanner={openDraftDay}
        />
      </CardEntrance>
    ),
    reportMemory: <ReportMemoryPart {...shared} />,
    planView: <PlanViewPart {...shared} />,
    plan: <CounselPlanPart {...shared} />,
    widgets: <CounselWidgetsPart {...shared} />,
  }
  // Other cards may rightly be gone, such as an offer that the student hasn't taken.
  const mustShow = holdsPossession(message) || (hasAnswered(message) && !messageText(message))
  // While the last answer is still arriving, busy and last are both true and the fallback waits,
  // since a readable card may yet come. An earlier message passes that test even when busy, but
  // must still have ended and not been refused.
  const isComplete = !(busy && last) && hasEnded(message) && !hasRefused(message)
  return (
    <div className="flex flex-col gap-3">
      {Object.entries(cards).map(([kind, card]) => (
        <Fragment key={kind}>{card}</Fragment>
      ))}
      {mustShow && isComplete && (
        // Some cards only find out themselves that they can't be drawn. Then this is alone here.
        <div className="hidden only:block">
          <UnreadableCard />
        </div>
      )}
    </div>
  )
}

type PhotoPickPartProps = Omit<Parameters<typeof PhotoPickCard>[0], 'available'>

/**
 * The wallet hook stands in a component of its own, so it is called only when a pick card is
 * drawn. Hooks can't be called conditionally inside the switch.
 */
const PhotoPickPart = (props: PhotoPickPartProps) => (
  <PhotoPickCard {...props} available={useWalletSummary().available} />
)
