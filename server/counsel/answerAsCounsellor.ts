import { addDays, relativeDayLabel } from '@/study/data/days/calendar'
import type { CounselPlan } from '@/zerivu/counsel/counselPlan'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { dimensions } from '../memory/dimensions'
import { rememberedValues } from '../memory/memoryProfile'
import type { TutorAnswer } from '../zerivu/answers/tutorAnswer'
import { analyseReport, rememberReport, sampleReportCheck } from './reportCard'
import { writePlan } from './writePlan'

interface CounselRequest {
  question: string
  hasPhoto: boolean
  /** The kinds of cards that the app can draw. */
  cards: readonly string[]
}

const needed = ['goal.focus', 'habit.daily_hours']

/** Answers as the counsellor, from what is known of the student. */
export function answerAsCounsellor(server: ApiServer, student: Account, request: CounselRequest): TutorAnswer {
  const { question, hasPhoto, cards } = request
  const canAsk = cards.includes('widgets')
  if (question.startsWith('جواب‌های تحلیل کارنامه')) {
    const { text, memory } = analyseReport(question)
    rememberReport(student, memory)
    return { text, after: [{ kind: 'reportMemory', data: memory }] }
  }
  if (hasPhoto && canAsk && /کارنامه|تراز|آزمون/.test(question)) {
    const text = 'کارنامه‌ت رو دیدم. قبل از تحلیل، چند تا سؤال کوتاه دارم.'
    return { text, after: [{ kind: 'widgets', data: { items: [sampleReportCheck] } }], free: true }
  }
  if (/استرس|اضطراب|نگران|می‌?ترسم|تمرکز کنم/.test(question)) return calmDown(canAsk)
  if (/(ببین|نشون).*برنامه|برنامه.*(ببین|نشون|چیه)/.test(question)) return showPlanner(server)
  if (/امروز چی/.test(question) && !question.includes('بچین')) return planToday(server, student, canAsk)
  if (/برنامه|بچین|نقشه/.test(question)) return plan(server, student, question, canAsk)
  if (/کارنامه|تراز/.test(question)) {
    return { text: 'عکس کارنامه‌ت رو همینجا بفرست تا درس به درس نگاهش کنیم.', free: true }
  }
  return {
    text: 'گوشم با توئه. یه کم بیشتر بگو: کدوم درس یا کدوم ساعت روز از همه سخت‌تره؟ از همون‌جا شروع می‌کنیم.',
  }
}

const calmDown = (canAsk: boolean): TutorAnswer => ({
  text: 'حق داری؛ این حس یعنی برات مهمه. همین الان سه نفس آروم بکش و فقط یه کار ده‌دقیقه‌ای انتخاب کن: یه صفحه که بلدش نیستی. بعدش بیا بگو چطور بود.',
  ...(canAsk && {
    after: [
      {
        kind: 'widgets',
        data: {
          items: [
            { type: 'music', mood: 'rain', why: 'صدای بارون کمک می‌کنه ذهنت آروم شه' },
            { type: 'app', target: 'focus', why: 'فقط ۱۰ دقیقه، بدون حواس‌پرتی' },
          ],
        },
      },
    ],
  }),
})

const comingDays = ({ clock }: ApiServer, count: number) =>
  Array.from({ length: count }, (_, place) => addDays(tehranDay(clock.now()), place))

const showPlanner = (server: ApiServer): TutorAnswer => ({
  text: 'این کارهاییه که الان تو «برنامه» داری:',
  after: [{ kind: 'planView', data: { dates: comingDays(server, 7) } }],
})

function planToday(server: ApiServer, student: Account, canAsk: boolean): TutorAnswer {
  const first = writePlan(server, student, { dates: comingDays(server, 1), anew: false, phases: false })?.days[0]
    ?.items[0]
  const text = first
    ? `از «${first.title}» شروع کن؛ یه نشست ${first.minutes > 30 ? 'کامل' : 'کوتاه'} کافیه. بعدش یه استراحت کوتاه و مرور چیزی که دیروز خوندی.`
    : 'امروز رو ساده بگیر: کارهایی که تو «برنامه» داری بسه. آخرش پنج تا سؤال از همون‌ها حل کن.'
  const items = [{ type: 'app', target: 'timer', why: 'همین الان یه دور شروع کن' }]
  return { text, ...(canAsk && { after: [{ kind: 'widgets', data: { items } }] }) }
}

/** Asks what a plan needs to know first. Without the form, it plans with what is usual. */
function plan(server: ApiServer, student: Account, question: string, canAsk: boolean): TutorAnswer {
  const isUnknown = needed.some(dimension => rememberedValues(student, dimension).length === 0)
  if (canAsk && isUnknown) return askFirst(student)
  const isLong = /ماه|سال/.test(question)
  const written = writePlan(server, student, {
    dates: daysAskedFor(server, question),
    anew: question.includes('از نو'),
    phases: isLong,
  })
  if (!written) {
    return {
      text: 'چیزی برای چیدن پیدا نکردم: یا کتابی تو کتابخونه‌ت نیست، یا روزهات پره. اول یکی از این دو رو درست کن.',
      free: true,
    }
  }
  return {
    text: planText(written),
    before: [{ kind: 'planWriting', data: {} }],
    after: [
      { kind: 'plan', data: written },
      ...(canAsk ? [{ kind: 'widgets' as const, data: { items: [{ type: 'app', target: 'timer' }] } }] : []),
    ],
  }
}

/** Returns the one day that the question names, or else a week or two. */
function daysAskedFor(server: ApiServer, question: string) {
  const days = comingDays(server, 14)
  const named = days.filter(day => question.includes(relativeDayLabel(day, days[0]!)))
  if (named.length === 1) return named
  return /دو هفته|ماه|سال/.test(question) ? days : days.slice(0, 7)
}

function askFirst(student: Account): TutorAnswer {
  const questions = dimensions.map(({ id, question, options, most }) => ({
    dimension: id,
    question,
    options,
    values: rememberedValues(student, id),
    need: needed.includes(id),
    multi: most > 1,
    max_pick: most,
  }))
  return {
    text: 'قبلش بگو وقتت چطوره تا برنامه واقعاً جا بشه.',
    after: [{ kind: 'widgets', data: { items: [{ type: 'intake', questions, sent: false }] } }],
    free: true,
  }
}

const planText = ({ days }: CounselPlan) =>
  days.length > 1
    ? 'این برنامه رو از درس‌های نخونده‌ت چیدم؛ درس‌های سخت زودتر اومدن و هر روز فقط به اندازهٔ وقت خودت کار داره. نگاهش کن و اگه خوب بود، بریزش تو «برنامه».'
    : 'برای همین یه روز این‌ها بسه. اگه خوب بود، بریزش تو «برنامه».'
