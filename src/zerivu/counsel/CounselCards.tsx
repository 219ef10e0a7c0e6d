/*
 * Turns the data parts of a counsellor's message into cards below the answer. Each component reads
 * its part from the message and renders nothing if the part, a feature flag or the state of the
 * conversation rules the card out. What the student does in a card goes out through `actions`, and
 * the outcome of a plan or a form is written back into the message's own part, from which the next
 * render reads it.
 */
import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { tehranDayKey } from '@/study/data/days/calendar'
import { setPlannerDay } from '@/study/shared/studyPageState'
import type { CardActions } from '../actions/CardActions'
import { CardEntrance } from '../answer/CardEntrance'
import type { AnswerCardKind } from '../chat/dataKinds'
import { type ChatMessage, findDataPart, replaceDataPart } from '../chat/messages'
import { parseCounselOffer, parsePlanView, parseReportMemory } from './counselCardRecords'
import { parseCounselPlan } from './counselPlan'
import { type CounselWidget, parseCounselWidgets } from './counselWidgets'
import { CounselOfferCard } from './offer/CounselOfferCard'
import { PlanWritingCard } from './offer/PlanWritingCard'
import { CounselPlanCard } from './plan/CounselPlanCard'
import { PlanViewCard } from './plan/PlanViewCard'
import { CounselWidgetStrip } from './widgets/CounselWidgetStrip'
import { ReportMemoryCard } from './widgets/ReportMemoryCard'

interface CounselCardProps {
  message: ChatMessage
  last: boolean
  busy: boolean
  actions: CardActions
}

const priceText = (cost: number) => `هر پیام ${toPersianDigits(cost)} ولمور`

/**
 * The day is set first, so that the planner already has it when it opens.
 */
function openPlannerOn(day: string, { onOpenPlanner }: CardActions) {
  setPlannerDay(day)
  onOpenPlanner()
}

/** The way to the counsellor. */
export function CounselOfferPart({ message, last, busy, actions: { counsel } }: CounselCardProps) {
  const hasModes = useFeatureFlag('zerivu_modes')
  const offer = parseCounselOffer(findDataPart(message, 'counselOffer'))
  // The offer stands only under the last message, and goes away once the counsellor is on.
  if (!offer || !hasModes || !last || counsel.isOn) return null
  return (
    <CardEntrance>
      <CounselOfferCard
        offer={offer}
        price={priceText(counsel.cost)}
        disabled={busy}
        onGo={() => counsel.followOffer(offer)}
      />
    </CardEntrance>
  )
}

/** The sign that a plan is being written. */
export function PlanWritingPart({ message, last, busy }: CounselCardProps) {
  const hasPart = (kind: AnswerCardKind) => message.parts.some(({ type }) => type === `data-${kind}`)
  // The plan itself takes the place of this sign. An answer that broke off before its plan still
  // has the `planWriting` part, so without `busy` the sign would stay under it.
  if (!hasPart('planWriting') || hasPart('plan') || !last || !busy) return null
  return (
    <CardEntrance>
      <PlanWritingCard />
    </CardEntrance>
  )
}

export function ReportMemoryPart({ message, actions: { onOpenPlace } }: CounselCardProps) {
  const memory = parseReportMemory(findDataPart(message, 'reportMemory'))
  if (!memory) return null
  return (
    <CardEntrance>
      <ReportMemoryCard memory={memory} onOpenMemory={() => onOpenPlace({ target: 'memory' })} />
    </CardEntrance>
  )
}

export function PlanViewPart({ message, actions }: CounselCardProps) {
  const days = parsePlanView(findDataPart(message, 'planView'))
  // Zero days means that there is no plan to show, so it takes the role that null has in the other
  // cards.
  if (days === 0) return null
  return (
    <CardEntrance>
      <PlanViewCard
        days={days}
        onOpenPlanner={() => {
          trackEvent('ai_plan_view_open')
          openPlannerOn(tehranDayKey(), actions)
        }}
      />
    </CardEntrance>
  )
}

const newPlanRequest = 'برنامه‌ام رو با وضعیت الانِ «برنامه» از نو بچین.'

export function CounselPlanPart({ message, last, actions }: CounselCardProps) {
  const hasWidgets = useFeatureFlag('zerivu_widgets')
  const { send, setMessages, onOpenPlace } = actions
  // Once the plan is added, it is written back whole with `added: true`. The planner opens on the
  // plan's first day, or on today in Tehran if the plan has no days.
  const plan = parseCounselPlan(findDataPart(message, 'plan'))
  if (!plan) return null
  return (
    <CardEntrance>
      <CounselPlanCard
        plan={plan}
        messageId={message.id}
        onAdded={() =>
          setMessages(messages => replaceDataPart(messages, message.id, 'plan', 'plan', { ...plan, added: true }))
        }
        onOpenPlanner={() => openPlannerOn(plan.days[0]?.date ?? tehranDayKey(), actions)}
        {...(hasWidgets && { onEditBasis: () => onOpenPlace({ target: 'memory' }) })}
        {...(hasWidgets &&
          last && {
            // Only the last message offers this, and only with the widgets flag. Otherwise the
            // spread value is false and the card gets no `onRefresh` at all.
            onRefresh() {
              trackEvent('ai_plan_refresh')
              send({ text: newPlanRequest, reply: true })
            },
          })}
      />
    </CardEntrance>
  )
}

const intakeSentRequest = 'جواب‌هام رو دادم؛ حالا با همین‌ها برنامه‌ام رو بچین.'

/** The forms and the ways to other places that the counsellor's answer brings. */
export function CounselWidgetsPart({ message, last, busy, actions }: CounselCardProps) {
  const hasWidgets = useFeatureFlag('zerivu_widgets')
  const { send, setMessages, counsel, onOpenPlace } = actions
  // The full list is kept beside the filtered `items`, because `storeItems` writes this one back.
  // With a form and a planner link next to a plan, the strip shows only the form, but both stay in
  // the message.
  const widgets = hasWidgets ? parseCounselWidgets(findDataPart(message, 'widgets')) : []
  const hasPlan = parseCounselPlan(findDataPart(message, 'plan')) !== null
  // The plan has its own way into the planner.
  const items = hasPlan ? widgets.filter(item => !(item.type === 'app' && item.target === 'planner')) : widgets
  // The filter can take away the only item, and an empty card must not appear then.
  if (!items.length) return null

  /** Keeps with the conversation what became of a form. */
  const storeItems = (change: (item: CounselWidget) => CounselWidget) =>
    setMessages(messages => replaceDataPart(messages, message.id, 'widgets', 'widgets', { items: widgets.map(change) }))

  return (
    <CardEntrance>
      <CounselWidgetStrip
        items={items}
        messageId={message.id}
        live={last}
        busy={busy}
        price={priceText(counsel.cost)}
        onOpenPlace={onOpenPlace}
        onAskPodcast={counsel.askPodcast}
        onIntakeSent={answers => {
          // The student may have opened another conversation while the answers were being saved. The plan isn't
          // wanted there, so the form stays open, filled in.
          const isShown = actions.isShown(message.id)
          // The answers are stored in both cases, and only `sent` depends on whether the message
          // is still shown.
          storeItems(item => {
            if (item.type !== 'intake') return item
            // Answers are matched by the question's dimension. A question without a new answer
            // keeps its earlier values, or gets an empty list if it had none, while an answer that
            // was emptied stays empty.
            const questions = item.questions.map(question => ({
              ...question,
              values: [...(answers[question.dimension] ?? question.values ?? [])],
            }))
            return { ...item, sent: isShown, questions }
          })
          if (isShown) send({ text: intakeSentRequest, reply: true })
        }}
        onReportCheckSent={(text, picks) => {
          // Each group of picked options becomes a plain array before it is stored in the message.
          const answers = Object.fromEntries(Object.entries(picks).map(([id, options]) => [id, [...options]]))
          storeItems(item => (item.type === 'report-check' ? { ...item, sent: true, answers } : item))
          send({ text, reply: true })
        }}
      />
    </CardEntrance>
  )
}
