import { formatExamDay } from '@/exams/examDay'
import { addDays, relativeDayLabel } from '@/study/data/days/calendar'
import type { CounselPlan } from '@/zerivu/counsel/counselPlan'
import { tehranDay } from '../core/clock'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { phrases, plainWords } from '../library/plainWords'
import { dimensions, optionsFor } from '../memory/dimensions'
import { rememberedValues } from '../memory/memoryProfile'
import type { TutorAnswer } from '../zerivu/answers/tutorAnswer'
import { wishOf } from '../zerivu/answers/wishes'
import { whomToCall } from '../zerivu/ifHurt'
import { sittingsAhead } from './examWork'
import { analyseReport, rememberReport, sampleReportCheck } from './reportCard'
import { writePlan } from './writePlan'

interface CounselRequest {
  question: string
  /** The questions before it, oldest first. */
  earlier: readonly string[]
  /** What the counsellor has said in this conversation. */
  told?: string
  hasPhoto: boolean
  /** The kinds of cards that the app can draw. */
  cards: readonly string[]
}

const needed = ['goal.focus', 'habit.daily_hours']

const asksForPlan = /برنام|بچین|نقشه|عقبم|عقب (افتاد|موند)|جبران/
/** The requests of the form and of a plan's card. They leave out what the plan is for, which was said before. */
const goesOn = /با همین‌ها برنامه‌ام رو بچین|با وضعیت الانِ «برنامه»/

/** Answers as the counsellor, from what is known of the student. */
export function answerAsCounsellor(server: ApiServer, student: Account, request: CounselRequest): TutorAnswer {
  const { question, earlier, told = '', hasPhoto, cards } = request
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
  if (/(ببین|نشون).*برنام|برنام.*(ببین|نشون|چیه)/.test(question)) return showPlanner(server)
  if (/امروز چی/.test(question) && !question.includes('بچین')) return planToday(server, student, canAsk)
  if (asksForPlan.test(question)) {
    // Whoever asks for a plan again instead of filling in the form gets one with what is usual.
    const isUnknown = needed.some(dimension => rememberedValues(student, dimension).length === 0)
    if (canAsk && isUnknown && !told.includes(formText)) return askFirst(student)
    return plan(server, student, wishFor(question, earlier), canAsk)
  }
  if (/کارنامه|تراز/.test(question)) {
    return { text: 'عکس کارنامه‌ت رو همینجا بفرست تا درس به درس نگاهش کنیم.', free: true }
  }
  if (wishOf(question) === 'thanks') return { text: 'خواهش می‌کنم! هر وقت خواستی باز بگو.', free: true }
  // His question is asked once. What comes next is its answer and leads on to the form, and then to a first step.
  if (!told.includes(openQuestion)) {
    const advised = adviceFor(question)
    return { text: `${advised ?? 'گوشم با توئه.'} ${openQuestion}`, free: true, unsure: !advised }
  }
  const steps = [
    ...(canAsk ? [() => askFirst(student, question)] : []),
    () => planToday(server, student, canAsk),
    () => calmDown(canAsk),
  ]
  for (const step of steps) {
    const answer = step()
    // She has only answered him, so a step that would cost something if she asked for it is free.
    if (!told.includes(answer.text)) return { ...answer, free: true, unsure: !subjectsIn(student, question).length }
  }
  return { text: 'هر وقت خواستی بنویس «برنامه بچین» یا «امروز چی بخونم؟» تا از همون‌جا ادامه بدیم.', free: true }
}

const comforting = [
  'متأسفم که این‌قدر بهت سخت می‌گذره. لازم نیست تنها از پسش بربیای: همین امروز به یه بزرگ‌تری که بهش اعتماد داری بگو؛ مامان یا بابات، یا مشاور مدرسه.',
  'گفتنش سخته، ولی تنها نمون. همین رو که برام نوشتی به مشاور مدرسه یا یه بزرگ‌تر دیگه نشون بده. اگه اولی گوش نداد، به یکی دیگه بگو؛ کمک خواستن ضعف نیست.',
] as const
const inDanger = `اگه ممکنه به خودت آسیب بزنی، همین الان برو پیش یکی‌شون و تنها نمون، یا ${whomToCall}`

/** Whoever is sad or in danger needs neither a plan nor a lesson, but somebody who is there. */
export function comfort(told: string, isInDanger: boolean): TutorAnswer {
  const text = comforting[told.includes(comforting[0]) ? 1 : 0]
  return { text: isInDanger ? `${text} ${inDanger}` : text, free: true }
}

/** What helps with a worry at once, before anything is asked back. */
const advice: readonly [worry: RegExp, text: string][] = [
  [
    phrases('قاطی، یادم میره/نره/نمیمونه/بمونه، حافظه، حفظ'),
    'چیزایی که قاطی می‌شن رو تو دو ستون کنار هم بنویس؛ بعد کتاب رو ببند و از حفظ دوباره بنویسشون. فردا هم یه بار تکرار کن.',
  ],
  [
    phrases('حال … ندارم، حالشو ندارم، حوصله، حوصلم، انگیزه، علاقه، خسته، خستم، سخته'),
    'فقط ده دقیقه شروع کن: گوشی تو یه اتاق دیگه، یه صفحهٔ کوتاه جلوت. بیشتر وقت‌ها سختیش همون شروعشه؛ اگه نشد، یه کم راه برو و دوباره بیا.',
  ],
  [
    phrases('نمره، نمرم، معدل، خراب کردم'),
    'برگه‌ت رو بردار و کنار هر اشتباه بنویس چرا شد: بلد نبودی، عجله کردی یا سؤال رو بد خوندی. اول همونی رو درست کن که بیشتر تکرار شده.',
  ],
  [
    phrases('بخونم، یاد بگیرم، شروع کنم، نخوندم، قوی، ضعیف'),
    'یه بخش کوتاه بخون، کتاب رو ببند و با زبون خودت تعریفش کن. هر جا گیر کردی، فقط همون‌جا رو دوباره بخون.',
  ],
]

const adviceFor = (question: string) => advice.find(([worry]) => worry.test(plainWords(question)))?.[1]

const openQuestion = 'یه کم بیشتر بگو: کدوم درس یا کدوم ساعت روز از همه سخت‌تره؟ از همون‌جا شروع می‌کنیم.'
const formText = 'قبلش بگو وقتت چطوره تا برنامه واقعاً جا بشه.'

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

/** Returns all that was said about the plan that the question asks for. */
function wishFor(question: string, earlier: readonly string[]) {
  if (!goesOn.test(question)) return question
  const first = earlier.findLast(other => asksForPlan.test(other) && !goesOn.test(other))
  return [first, question].filter(Boolean).join(' ')
}

function plan(server: ApiServer, student: Account, wish: string, canAsk: boolean): TutorAnswer {
  const sitting = sittingAskedFor(server, student, wish)
  const written = writePlan(server, student, {
    dates: sitting ? comingDays(server, sitting.days_left ?? 14) : daysAskedFor(server, wish),
    anew: wish.includes('از نو'),
    phases: !sitting && /ماه|سال/.test(wish),
    sitting,
  })
  if (!written) {
    return {
      text: 'چیزی برای چیدن پیدا نکردم: یا کتابی تو کتابخونه‌ت نیست، یا وقت خالی نمونده.',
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

/** Returns the sitting up to which the student wants a plan. The app's own requests name its day, its exam or its title. */
function sittingAskedFor(server: ApiServer, student: Account, wish: string) {
  const ahead = sittingsAhead(server, student)
  const placeOf = ({ day }: (typeof ahead)[number]) =>
    day ? wish.search(new RegExp(`(?<![۰-۹])${formatExamDay(day)}`)) : -1
  const dated = ahead.filter(sitting => placeOf(sitting) >= 0)
  const isTitled = ({ title }: (typeof ahead)[number]) => wish.includes(title)
  // A plan for one exam names the others after it, and a plan for all of them ends with the last. Of two exams on the same
  // day, the title tells which is meant.
  const inTurn = dated.toSorted((a, b) => placeOf(a) - placeOf(b) || Number(isTitled(b)) - Number(isTitled(a)))
  const named = wish.includes('همهٔ آزمون‌هام') ? dated.at(-1) : inTurn[0]
  return (
    named ??
    ahead.find(({ exam }) => wish.includes(exam)) ??
    ahead.find(({ title }) => wish.includes(title)) ??
    (/آزمون|امتحان/.test(wish) ? ahead[0] : undefined)
  )
}

/** Returns the one day that the question names, or else a week or two. */
function daysAskedFor(server: ApiServer, question: string) {
  const days = comingDays(server, 14)
  const named = days.filter(day => question.includes(relativeDayLabel(day, days[0]!)))
  if (named.length === 1) return named
  return /دو هفته|ماه|سال/.test(question) ? days : days.slice(0, 7)
}

/** The subjects that a message names. */
const subjectsIn = (student: Account, message: string) =>
  optionsFor(student, dimensions.find(({ id }) => id === 'subject.weak')!).flatMap(({ id, label }) =>
    message.includes(label) ? [id] : [],
  )

/** Asks what a plan needs to know first. A subject that the student has named as hard is filled in. */
function askFirst(student: Account, hard = ''): TutorAnswer {
  const named = subjectsIn(student, hard)
  const questions = dimensions.map(dimension => ({
    dimension: dimension.id,
    question: dimension.question,
    options: optionsFor(student, dimension),
    values: [
      ...new Set([...rememberedValues(student, dimension.id), ...(dimension.id === 'subject.weak' ? named : [])]),
    ].slice(0, dimension.most),
    need: needed.includes(dimension.id),
    multi: dimension.most > 1,
    max_pick: dimension.most,
  }))
  return {
    text: formText,
    after: [{ kind: 'widgets', data: { items: [{ type: 'intake', questions, sent: false }] } }],
    free: true,
  }
}

function planText({ days }: CounselPlan) {
  if (days.length === 1) return 'برای همین یه روز این‌ها بسه. اگه خوب بود، بریزش تو «برنامه».'
  const isForExam = days.some(({ items }) => items.some(({ examSectionId }) => examSectionId))
  const order = isForExam
    ? 'اول صفحه‌هایی رو چیدم که برای آزمونت مونده؛ بقیهٔ وقتت مال درس‌های نخونده‌ته.'
    : 'این برنامه رو از درس‌های نخونده‌ت چیدم؛ درس‌های سخت زودتر اومدن و هر روز فقط به اندازهٔ وقت خودت کار داره.'
  return `${order} نگاهش کن و اگه خوب بود، بریزش تو «برنامه».`
}
