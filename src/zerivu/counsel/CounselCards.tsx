import { useFeatureFlag } from '@/core/flags/useFeatureFlag'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { tehranDayKey } from '@/study/data/days/calendar'
import { setPlannerDay } from '@/study/shared/studyPageState'
import type { CardActions } from '../actions/CardActions'
import { CardEntrance } from '../answer/CardEntrance'
import { type ChatDataKind, type ChatMessage, findDataPart, replaceDataPart } from '../chat/messages'
import { parseCounselOffer, parsePlanView, parseReportMemory } from './counselCardRecords'
import { parseCounselPlan } from './counselPlan'
import { type CounselWidget, parseCounselWidgets } from './counselWidgets'
import { CounselOfferCard } from './offer/CounselOfferCard'
import { PlanWritingCard } from './offer/PlanWritingCard'
import { CounselPlanCard } from './plan/CounselPlanCard'
import { PlanViewCard } from './plan/PlanViewCard'
import { CounselWidgetStrip } from './widgets/CounselWidgetStrip'
import { ReportMemoryCard } from './widgets/ReportMemoryCard'

interface CounselCardsProps {
  message: ChatMessage
  last: boolean
  busy: boolean
  actions: CardActions
}

const priceText = (cost: number) => `هر پیام ${toPersianDigits(cost)} ولمور`

/** What leads to a plan: the way to the counsellor, and the sign that a plan is being written. */
export function CounselOfferCards({ message, last, busy, actions }: CounselCardsProps) {
  const hasModes = useFeatureFlag('zerivu_modes')
  const { counsel } = actions
  const offer = parseCounselOffer(findDataPart(message, 'counselOffer'))
  const hasPart = (kind: ChatDataKind) => message.parts.some(({ type }) => type === `data-${kind}`)
  const isWriting = hasPart('planWriting') && !hasPart('plan')
  return (
    <>
      {offer && hasModes && last && !counsel.isOn && (
        <CardEntrance>
          <CounselOfferCard
            offer={offer}
            price={priceText(counsel.cost)}
            disabled={busy}
            onGo={() => counsel.followOffer(offer)}
          />
        </CardEntrance>
      )}
      {isWriting && last && busy && (
        <CardEntrance>
          <PlanWritingCard />
        </CardEntrance>
      )}
    </>
  )
}

const newPlanRequest = 'برنامه‌ام رو با وضعیت الانِ «برنامه» از نو بچین.'
const intakeSentRequest = 'جواب‌هام رو دادم؛ حالا با همین‌ها برنامه‌ام رو بچین.'

/** The plans and forms that the counsellor's answer brings. */
export function CounselCards({ message, last, busy, actions }: CounselCardsProps) {
  const hasWidgets = useFeatureFlag('zerivu_widgets')
  const { send, setMessages, counsel, onOpenPlanner, onOpenPlace } = actions
  const memory = parseReportMemory(findDataPart(message, 'reportMemory'))
  const viewDays = parsePlanView(findDataPart(message, 'planView'))
  const plan = parseCounselPlan(findDataPart(message, 'plan'))
  const widgets = hasWidgets ? parseCounselWidgets(findDataPart(message, 'widgets')) : []
  // The plan has its own way into the planner.
  const items = plan ? widgets.filter(item => !(item.type === 'app' && item.target === 'planner')) : widgets

  const openMemory = () => onOpenPlace({ target: 'memory' })
  function openPlannerOn(day: string) {
    setPlannerDay(day)
    onOpenPlanner()
  }
  /** Keeps with the conversation what became of a form. */
  const storeItems = (change: (item: CounselWidget) => CounselWidget) =>
    setMessages(messages => replaceDataPart(messages, message.id, 'widgets', 'widgets', { items: widgets.map(change) }))

  return (
    <>
      {memory && (
        <CardEntrance>
          <ReportMemoryCard memory={memory} onOpenMemory={openMemory} />
        </CardEntrance>
      )}
      {viewDays > 0 && (
        <CardEntrance>
          <PlanViewCard
            days={viewDays}
            onOpenPlanner={() => {
              trackEvent('ai_plan_view_open')
              openPlannerOn(tehranDayKey())
            }}
          />
        </CardEntrance>
      )}
      {plan && (
        <CardEntrance>
          <CounselPlanCard
            plan={plan}
            messageId={message.id}
            onAdded={() =>
              setMessages(messages => replaceDataPart(messages, message.id, 'plan', 'plan', { ...plan, added: true }))
            }
            onOpenPlanner={() => openPlannerOn(plan.days[0]?.date ?? tehranDayKey())}
            {...(hasWidgets && { onEditBasis: openMemory })}
            {...(hasWidgets &&
              last && {
                onRefresh() {
                  trackEvent('ai_plan_refresh')
                  send({ text: newPlanRequest, reply: true })
                },
              })}
          />
        </CardEntrance>
      )}
      {items.length > 0 && (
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
              storeItems(item => {
                if (item.type !== 'intake') return item
                const questions = item.questions.map(question => ({
                  ...question,
                  values: [...(answers[question.dimension] ?? question.values ?? [])],
                }))
                return { ...item, sent: isShown, questions }
              })
              if (isShown) send({ text: intakeSentRequest, reply: true })
            }}
            onReportCheckSent={(text, picks) => {
              const answers = Object.fromEntries(Object.entries(picks).map(([id, options]) => [id, [...options]]))
              storeItems(item => (item.type === 'report-check' ? { ...item, sent: true, answers } : item))
              send({ text, reply: true })
            }}
          />
        </CardEntrance>
      )}
    </>
  )
}
