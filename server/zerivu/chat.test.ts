import { createParser } from 'eventsource-parser'
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest'
import { testAnswer, testQuestion } from '@/quiz/testQuiz'
import { explainQuizQuestion } from '@/zerivu/actions/explainQuizQuestion'
import { composerHints } from '@/zerivu/composer/composerTexts'
import { triedMobile } from '../auth/students'
import { findBook } from '../library/catalog'
import { findSampleBook } from '../library/sampleBooks'
import { questionsOf } from '../questions/questionBank'
import { type RunningServer, startServer } from '../startServer'
import { newMobile } from '../testClient'
import { type Wish, wishOf } from './answers/wishes'
import { ifHurt } from './ifHurt'

// These tests use a real connection, because what they try are answers that get lost on it.

let server: RunningServer
let token = ''

async function call(method: string, path: string, body?: unknown) {
  const response = await fetch(`${server.url}/${path}`, {
    method,
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
    body: body === undefined ? undefined : JSON.stringify(body),
  })
  const text = await response.text()
  return { status: response.status, body: text ? JSON.parse(text) : null }
}

// biome-ignore lint/suspicious/noExplicitAny: tests read the fields they expect
type Chunk = Record<string, any>

interface Asked {
  text?: string
  photo?: true
  [field: string]: unknown
}

/** Asks the tutor, and returns what arrives until the answer ends or its connection breaks. */
async function ask({ text = 'بار الکتریکی چیست؟', photo, ...more }: Asked = {}) {
  await script({ pace: 0 })
  const file = { type: 'file', mediaType: 'image/png', filename: 'a.png', url: 'data:image/png;base64,AA==' }
  const parts = [...(photo ? [file] : []), { type: 'text', text }]
  const response = await fetch(`${server.url}/api/v1/chat`, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
    body: JSON.stringify({
      id: 'zerivu',
      messages: [{ id: 'q', role: 'user', parts }],
      trigger: 'submit-message',
      action: 'chat',
      requestId: crypto.randomUUID(),
      conversationId: 't-1',
      cards: ['clarify', 'pick', 'problem', 'steps', 'lesson', 'walk'],
      ...more,
    }),
  })
  const chunks: Chunk[] = []
  const parser = createParser({ onEvent: ({ data }) => data !== '[DONE]' && chunks.push(JSON.parse(data)) })
  const decoder = new TextDecoder()
  const reader = response.body!.getReader()
  let isCut = false
  try {
    for (let piece = await reader.read(); !piece.done; piece = await reader.read()) {
      parser.feed(decoder.decode(piece.value, { stream: true }))
    }
  } catch {
    isCut = true
  }
  const part = (kind: string) => chunks.findLast(({ type }) => type === `data-${kind}`)?.data
  const said = chunks.map(({ delta = '' }) => delta).join('')
  return { status: response.status, chunks, part, said, isCut }
}

const balance = async () => (await call('GET', 'api/v1/velmor/wallet')).body.total
const script = (body: object) => call('POST', 'control/zerivu/script', body)
const change = (state: object) => call('PATCH', `control/accounts/${newMobile}`, state)

async function signIn(mobile: string): Promise<string> {
  const { body: start } = await call('POST', 'api/v1/auth/login/start', { mobile, client_kind: 'native' })
  const { code } = (await call('GET', `control/codes?mobile=${mobile}`)).body
  const flow = { flow_id: start.flow_id, code }
  return (await call('POST', 'api/v1/auth/login/otp/verify', flow)).body.access_token
}

beforeAll(async () => {
  server = await startServer({ port: 0, staticDir: import.meta.dirname, dataFile: null, control: true })
})
afterAll(() => server.close())

beforeEach(async () => {
  await call('POST', 'control/reset')
  token = await signIn(newMobile)
  await change({ economy: { free: 60, reserve: 0, gifts: [] }, zerivu: { book_id: 1102 } })
})

test.each<[string, Asked, number]>([
  ['a question', {}, 10],
  ['a fast one', { speed: 'fast' }, 10],
  ['a deep one', { speed: 'deep' }, 15],
  ['one with a photo', { photo: true, speed: 'deep' }, 15],
  ['the counsellor', { mode: 'counsel', text: 'استرس دارم' }, 10],
  ['a quiz', { action: 'quiz', text: 'آزمونک بساز' }, 15],
  ['a long quiz', { action: 'quiz', text: 'آزمونک ۱۰ سؤالی بساز' }, 25],
  ['three questions of a photo', { pick: ['۱', '۲', '۳'], text: '۱) خازن چیست؟\n۲) ولت چیست؟\n۳) آمپر چیست؟' }, 25],
  ['a question in return', { text: 'این بخش رو خلاصه کن' }, 0],
  ['a question that nothing answers', { text: 'کی قراره جام جهانی شروع بشه' }, 0],
  ['a photo whose questions nothing answers', { pick: ['۱'], text: '۱) جام جهانی کی شروع می‌شه؟' }, 0],
  ["a sum of the student's own", { text: 'منفی ۷ منهای منفی ۳ چند میشه' }, 0],
  ['a question about a verse that nobody typed', { text: 'آرایه‌های این بیت چیه؟' }, 0],
  ['a greeting', { text: 'سلام وقت بخیر' }, 0],
  ['a question after a greeting', { text: 'سلام، خازن چیه؟' }, 10],
  ['a greeting to the counsellor', { mode: 'counsel', text: 'سلام' }, 0],
])('%s is charged once, however often it is asked', async (_name, asked, price) => {
  const requestId = crypto.randomUUID()
  const first = await ask({ ...asked, requestId })
  expect(first.part('cost')).toMatchObject({ charged: price, replay: false })
  const again = await ask({ ...asked, requestId, action: 'chat', trigger: 'regenerate-message' })
  expect(again.part('cost')).toMatchObject({ charged: price, replay: true })
  expect(again.chunks.filter(({ type }) => type !== 'data-cost' && type !== 'data-steps')).toEqual(
    first.chunks.filter(({ type }) => type !== 'data-cost' && type !== 'data-steps'),
  )
  expect(await balance()).toBe(60 - price)
})

test('an answer whose connection broke comes whole when it is asked for again', async () => {
  const requestId = crypto.randomUUID()
  await script({ cutAfter: 9, pace: 0 })
  const cut = await ask({ requestId })
  expect([cut.isCut, cut.chunks.length]).toEqual([true, 9])

  await call('POST', 'control/faults', { path: '/api/v1/chat', cut: 'after', times: 1 })
  await expect(ask({ requestId })).rejects.toThrow()

  const whole = await ask({ requestId })
  expect(whole.said).toContain('بار')
  expect(whole.chunks.at(-1)).toEqual({ type: 'finish' })
  expect(await balance()).toBe(50)
})

test('too little velmor brings no answer and no charge, and the question can be paid later', async () => {
  await change({ economy: { free: 5 } })
  const requestId = crypto.randomUUID()
  const { part, said } = await ask({ requestId })
  expect(said).toBe('')
  expect(part('velmor-out')).toMatchObject({
    needed: 10,
    question: 'بار الکتریکی چیست؟',
    wallet: { freeCap: 60, refillStep: 10, nextRefillAt: expect.any(String) },
  })
  expect(await balance()).toBe(5)
  await change({ economy: { free: 20 } })
  expect((await ask({ requestId })).part('cost')).toMatchObject({ charged: 10, replay: false })
})

test('answers quote the true page, the one the student asks about first', async () => {
  const search = await ask({ text: 'قانون کولن چیه؟' })
  const [source] = search.part('sources').items
  expect(source).toMatchObject({ kind: 'book', resourceId: expect.stringContaining('phys-11') })
  expect(source.filePage).toBeGreaterThan(source.page)

  const context = { page: 18, resourceId: 'phys-11-1-pdf', quote: 'این پدیده فروریزش الکتریکی نام دارد', quotePage: 18 }
  const quoted = await ask({ text: 'این بخش رو برام ساده توضیح بده.', context })
  expect(quoted.part('sources').items[0]).toMatchObject({ page: 18, resourceId: 'phys-11-1-pdf' })
  expect(quoted.said).toContain('فروریزش')
})

test.each<[string, number, Asked, string[]]>([
  ['with its formula', 1102, { text: 'قانون اهم چیه؟' }, ['قانون اهم می‌گوید', 'V = IR']],
  ['also further on in the lesson', 1101, { text: 'مراحل میتوز رو بگو' }, ['در میانهٔ یاخته']],
  ['with what it points to', 1101, { text: 'سیناپس یعنی چی؟' }, ['شکافی هست که از یک مو', 'سیناپس می‌گویند']],
  [
    'from another page than the open one',
    1102,
    { text: 'یکای ظرفیت خازن', context: { page: 2 } },
    ['و یکای آن فاراد است'],
  ],
])('a quick answer has the part of the lesson that answers, %s', async (_name, book_id, asked, words) => {
  await change({ zerivu: { book_id } })
  const { said } = await ask({ ...asked, speed: 'fast' })
  for (const word of words) expect(said).toContain(word)
})

test('the figure of a quoted page stands beside its passage, and several stand together', async () => {
  const { part, said } = await ask({ text: 'قانون کولن چیه؟' })
  const [figure, ...more] = part('figures').items
  expect(more).toEqual([])
  expect(figure).toMatchObject({ id: 'phys-11-1-pdf:coulomb', page: 6, key: expect.stringMatching(/^[0-9a-f]+$/) })
  expect(said).toContain(`\n\n[](#figure-${figure.key})\n\n`)

  await change({ zerivu: { book_id: 1101 } })
  const several = await ask({ text: 'نورون چیه؟' })
  expect(several.part('figures').items).toHaveLength(2)
  expect(several.said).not.toContain('#figure-')
  const context = { page: 64, resourceId: 'bio-11-pdf', figureId: 'bio-11-pdf:immunity' }
  const asked = await ask({
    text: '«پادتن در دیدار اول و در دیدار دوم با همان میکروب.» رو ساده و قدم‌به‌قدم برام توضیح بده.',
    context,
  })
  expect(asked.part('figures').items.map(({ id }: { id: string }) => id)).toEqual([context.figureId])
  expect(asked.said).toContain('یاختهٔ خاطره')
})

test('what the book lacks is not made up, but another book of the shelf may have it', async () => {
  await change({ library: { shelf: ['phys-11'] } })
  const nothing = await ask({ text: 'میتوز' })
  expect(nothing.said).toContain('پیدا نکردم')
  expect(nothing.part('cost').charged).toBe(0)
  await change({ library: { shelf: ['phys-11', 'bio-11'] } })
  const other = await ask({ text: 'میتوز' })
  expect(other.part('bookOffer')).toEqual({ id: 1101, higherGrade: false })
  expect(other.part('sources').otherBook.title).toContain('زیست')
})

/** Asks one question after another. Each request brings the conversation so far, as the app sends it. */
async function converse(questions: string[], more: Asked = {}) {
  const messages: object[] = []
  const answers: Awaited<ReturnType<typeof ask>>[] = []
  for (const text of questions) {
    messages.push({ role: 'user', parts: [{ type: 'text', text }] })
    const answer = await ask({ speed: 'fast', ...more, messages })
    const data = answer.chunks.filter(({ type }) => type.startsWith('data-'))
    messages.push({ role: 'assistant', parts: [...data, { type: 'text', text: answer.said }] })
    answers.push(answer)
  }
  return answers
}

test('a question that names nothing goes on with the last lesson, and tells nothing twice', async () => {
  const answers = await converse(['قانون کولن چیه؟', 'فرمولش؟', 'یه مثال بزن', 'نفهمیدم، ساده‌تر بگو'])
  expect(new Set(answers.map(({ said }) => said)).size).toBe(answers.length)
  expect(answers[1]!.said).toContain('k\\frac{q_1 q_2}{r^2}')
  for (const { part } of answers.slice(0, 3)) expect(part('sources').items[0].page).toBeOneOf([6, 7])
  expect(answers[0]!.said).toContain('**قانون کولن** یعنی قانونی که')
  expect(answers[3]!.part('cost').charged).toBe(0)
})

test.each([
  ['stands elsewhere in the chapter', 1102, 'خازن چیه؟', 'چقد انرژی توش جمع میشه', '«انرژی در یک چشم به هم زدن»'],
  ['is an experiment of the lesson', 701, 'چرا شکر تو چایی داغ زودتر حل میشه', 'یه آزمایش بگین', 'یک قطره رنگ خوراکی'],
])('a further question finds what %s', async (_name, book_id, question, further, words) => {
  await change({ zerivu: { book_id } })
  const [, answer] = await converse([question, further])
  expect(answer!.said).toContain(words)
  expect(answer!.part('cost').charged).toBe(0)
})

test('a question that names another book is looked up there first', async () => {
  await change({ zerivu: { book_id: 1102 }, library: { shelf: ['phys-11', 'bio-10'] } })
  const { part } = await ask({ text: 'پرز روده چیکار میکنه، زیست دهمه' })
  expect(part('sources').items[0].resourceId).toBe('bio-10-pdf')
})

test.each([
  ['the book', 'فتوسنتز چیه؟', 'کلروپلاست'],
  ['the page that came closest', 'گوشیمو میذارم رو پایه و بدون سیم پر میشه، چطوری؟', 'پیچهٔ درون پایهٔ شارژ'],
])('«آره» takes %s that was offered, and only then is there a charge', async (_name, question, words) => {
  const [offer, taken] = await converse([question, 'آره'])
  expect([offer!.part('cost').charged, taken!.part('cost').charged]).toEqual([0, 10])
  expect(taken!.said).toContain(words)
})

test.each([
  ['the glossary', 1002, 'اسمز و انتشار چه فرقی دارن؟', /\*\*اسمز\*\* یعنی.*\*\*انتشار\*\* یعنی/s],
  ['general knowledge', 1101, 'فرق میتوز و میوز چیه؟', /در میتوز.*در میوز/s],
  ['the lesson', 1101, 'فرق دیابت نوع یک و دو چیه؟', /در دیابت نوع یک.*در نوع دو/s],
  ['the chapter’s points', 1101, 'فرق دفاع عمومی و ویژه', /میکروب خاصی را نمی‌شناسد.*به یاد می‌سپارد/s],
])('who asks for a difference hears of both, from %s', async (_name, book_id, question, both) => {
  await change({ zerivu: { book_id } })
  expect((await ask({ text: question })).said).toMatch(both)
})

test.each([
  ['بینی و زبان همکارند', 1101],
  ['بار دوم فرق دارد', 1101],
  ['یک جور یا چند جور', 701],
])('«%s» is told when it was offered', async (heading, book_id) => {
  await change({ zerivu: { book_id } })
  expect((await ask({ text: `«${heading}» رو بگو` })).said).toContain(`**${heading}**`)
})

test('what the book has no more of is not sold again', async () => {
  const answers = await converse(Array(5).fill('آمپرسنج رو چطور میبندن؟'))
  const sold = answers.filter(({ part }) => part('cost').charged)
  expect(new Set(sold.map(({ said }) => said)).size).toBe(sold.length)
  expect(answers.at(-1)!.part('cost').charged).toBe(0)
})

test('the solution of a problem is told to who gives up', async () => {
  const [, solution] = await converse(['یه مسئله از قانون اهم بده', 'جوابش چیه؟'])
  expect(solution!.part('cost').charged).toBe(0)
  expect(solution!.said).toContain('$')
})

test('who gives a problem up can still have its solution, and then another problem', async () => {
  const [first, , solution, second] = await converse(['یه مسئله از خازن بده', 'ولش کن', 'جوابش چی بود؟', 'یکی دیگه'])
  const [{ question, steps }] = first!.part('cards').items
  expect(solution!.said).toBe(steps.join('\n\n'))
  expect(solution!.part('cost').charged).toBe(0)
  expect(second!.part('cards').items[0]).toMatchObject({ kind: 'problem' })
  expect(second!.part('cards').items[0].question).not.toBe(question)
})

test('what was offered comes from its own book, also when another one has been chosen since', async () => {
  await change({ zerivu: { book_id: 1101 } })
  const { part } = await ask({ text: 'نورون چیه؟', speed: 'fast' })
  await change({ zerivu: { book_id: findBook('phys-11')!.id } })
  const next = await ask({ text: part('suggestions').items[0] })
  expect(next.part('sources').items[0].resourceId).toBe('bio-11-pdf')
})

test('a word that is asked for after another lesson is explained as it is at first', async () => {
  await change({ zerivu: { book_id: 1101 } })
  expect((await converse(['میتوز چیه؟', 'میوز چیه؟']))[1]!.said).toContain('چهار یاخته')
  await change({ zerivu: { book_id: 1102 } })
  const [, later] = await converse(['خازن چیه؟', 'مقاومت چیه؟'])
  expect(later!.part('sources').items.map(({ page }: { page: number }) => page)).toContain(27)
})

test('a page that has only exercises is answered with them', async () => {
  const context = { page: 28, resourceId: 'phys-11-1-pdf' }
  expect((await ask({ text: 'این صفحه رو خلاصه کن', context })).said).toContain('V = IR = 6 \\times 3')
  expect((await ask({ text: 'سوال ۳ رو حل کن', context })).said).toContain('V = IR = 2 \\times 4')
  expect((await ask({ text: 'سوال ۹۰ رو حل کن', context })).part('cost').charged).toBe(0)
})

/** What home suggests. */
const homeQuestions = [
  'فرق میتوز و میوز چیه؟',
  'قانون دوم نیوتن رو ساده بگو',
  'از فصل ۲ ازم آزمونک بگیر',
  'آرایه‌های این بیت چیه؟',
  'اسید و باز رو با مثال بگو',
  'فصل ۱ رو خلاصه کن و نکته‌های مهمش رو بگو.',
  'از فصل ۱ یه آزمونک ۵ سؤالی ازم بگیر.',
]

test.each(['bio-11', 'phys-11', 'fa-10'])('whatever the app suggests is answered with %s chosen', async slug => {
  const { id, label } = findBook(slug)!
  await change({ zerivu: { book_id: id }, library: { shelf: [slug] }, economy: { reserve: 5000 } })
  const hints = composerHints({ blocked: false, counsel: false, needsBook: false }, label)!.flat()
  const asked = [...homeQuestions, ...hints.filter(text => !/بپرس|بفرست/.test(text)), 'فصل ۱ رو توضیح بده']
  const answers = await Promise.all(asked.map(text => ask({ text })))
  expect(answers.map(({ said }) => said).filter(said => said.includes('پیدا نکردم'))).toEqual([])
})

test.each([
  ['its own book', 1101, 'سیناپس یعنی چی؟'],
  ['another book', 1102, 'میتوکندری چیه؟'],
  ['a worked example', 702, 'معادلهٔ 2x+3=11 رو حل کن'],
])('each way to go on with an answer leads to something new, from %s', async (_name, book_id, question) => {
  await change({ zerivu: { book_id }, economy: { reserve: 500 } })
  const [first] = await converse([question])
  const chips: string[] = first!.part('suggestions').items
  expect(chips.length).toBeGreaterThan(0)
  for (const chip of chips) {
    const [, next] = await converse([question, chip])
    expect(next!.said).not.toContain('پیدا نکردم')
    expect(first!.said).not.toContain(next!.said.split('\n').at(-1))
  }
})

test('a chapter can be asked for by its number', async () => {
  const { said } = await ask({ text: 'فصل ۱ رو خلاصه کن و نکته‌های مهمش رو بگو.' })
  expect(said).toContain('صفحهٔ')
  const [chapter] = (await call('GET', 'api/v1/library/books/phys-11')).body.topics
  expect((await ask({ text: 'از فصل ۱ یه آزمونک ۵ سؤالی ازم بگیر.' })).part('quiz-offer').scopeLabel).toBe(
    chapter.label,
  )
})

test('a quiz is about the chapter that was named and offered, whatever page is open', async () => {
  const { id, topics } = (await call('GET', 'api/v1/library/books/health-12')).body
  await change({ zerivu: { book_id: id }, economy: { reserve: 100 } })
  for (const context of [{}, { page: 30 }]) {
    const offer = (await ask({ text: 'آزمونک ۵ سؤالی از فصل ۱', context })).part('quiz-offer')
    const quiz = (await ask({ text: offer.request, action: 'quiz', context })).part('quiz')
    expect([offer.scopeLabel, quiz.scopeLabel]).toEqual([topics[0].label, topics[0].label])
  }
})

test.each<[string, string, string]>([
  ['یه مسئله بده خودم حل کنم', 'problem', 'cards'],
  ['یه مثال حل‌شده ببینم', 'steps', 'cards'],
  ['قانون اهم رو قدم‌به‌قدم یادم بده', 'lesson', 'lesson'],
  ['درس قانون اهم رو خط به خط شرح بده', 'walk', 'lesson'],
  ['این فصل رو خلاصه کن', 'clarify', 'clarify'],
])('«%s» brings a card, if the app can draw it', async (text, kind, part) => {
  expect((await ask({ text })).part(part)).toBeTruthy()
  expect((await ask({ text, cards: [] })).part(part), kind).toBeUndefined()
})

test('the next piece of a walk follows the one before', async () => {
  const first = (await ask({ text: 'قانون اهم رو خط به خط شرح بده' })).part('lesson')
  const text = `ادامهٔ شرح خط به خط — تکهٔ ۲: «${first.steps[1].label}»`
  const next = (await ask({ text })).part('lesson')
  expect(next).toEqual({ ...first, current: 2 })
})

test('the questions typed below a photo can be picked', async () => {
  const text = '۱) قانون اهم چیست؟\n۲) خازن چیست؟'
  const pick = (await ask({ photo: true, text })).part('pick')
  expect(pick).toMatchObject({ base: 15, per: 5, items: [{ id: '۱', text: 'قانون اهم چیست؟' }, { id: '۲' }] })
  const messages = [text, 'سؤال ۲ رو جواب بده'].map(text => ({ role: 'user', parts: [{ type: 'text', text }] }))
  const { said, part } = await ask({ messages, pick: ['۲'] })
  expect(said).toContain('### خازن چیست؟')
  expect(part('cost').charged).toBe(15)
})

test('what is wanted of a chapter comes also with a photo that can’t be read', async () => {
  expect((await ask({ photo: true, text: 'از فصل ۱ یه آزمونک ۵ سؤالی ازم بگیر.' })).part('quiz-offer')).toBeTruthy()
  expect((await ask({ photo: true, text: 'این چی میشه؟' })).part('cost').charged).toBe(0)
})

test('the teacher and the speed are heard in the answer', async () => {
  await change({ economy: { reserve: 100 } })
  const { teachers } = (await call('GET', 'api/v1/me/study-context')).body
  expect(teachers).toHaveLength(5)
  const answers = new Set<string>()
  for (const { id } of teachers) {
    await call('PATCH', 'api/v1/me/study-context', { tone: id })
    answers.add((await ask()).said)
  }
  expect(answers.size).toBe(5)
  const [fast, deep] = [await ask({ speed: 'fast' }), await ask({ speed: 'deep' })].map(({ said }) => said.length)
  expect(fast).toBeLessThan(deep!)
  expect((await call('PATCH', 'api/v1/me/study-context', { tone: 'nobody' })).status).toBe(422)
})

// Each line has one wish in several wordings.
test.each<[Wish, string]>([
  [
    'explain',
    'عکسی که میفرستم چجوری میرسه به دوستم | مرسی، حالا میتوز رو هم بگو | سلام چطوری ماه عوض میشه | خودکشی سلول چیه | این شکلو خود کشیدم چطوره | چرا به منطقه تجاوز نظامی شد | از ۱۰ تجاوز نکند یعنی چی | حلقهٔ آویزان از فنر چی میشه | میتوز رو توضیح بده | میتوز رو توضیح میدی | میشه میتوز رو برام توضیح بدین؟ | میتوز چیه',
  ],
  ['why', 'چرا وقتی ناراحتم گریه میکنم'],
  ['simpler', 'طولانی بود، اصل مطلبو بگو | ساده‌تر بگو | میشه یه کم ساده تر بگین | خلاصه تر بگو | کوتاه‌ترش کن'],
  ['simply', 'اینو ساده بگو | نفهمیدم | متوجه نشدم'],
  ['more', 'بیشتر توضیح بده | ادامه بده | یه نکته دیگه بگو'],
  ['example', 'مثال بزن | یه مثال دیگه میزنی؟'],
  ['sumUp', 'این صفحه رو خلاصه کن | میشه فصل ۲ رو خلاصه کنید | فصل پنجم رو خلاسه کن'],
  ['solution', 'سوال ۲ رو حل میکنی | جواب سؤال دوم رو بده | این تمرینا رو جواب بده | سومی رو بلد نیستم'],
  ['quiz', 'ازم آزمونک بگیر | یه تست میدی | از فصل ۳ سؤال بپرس'],
  ['testQuestion', 'یک سؤال تستی از این بخش بده و پاسخ تشریحی‌اش رو بنویس.'],
  ['problem', 'یه مسئله بده خودم حل کنم | یه تمرین میدی'],
  ['workedExample', 'یه مثال حل‌شده ببینم | چند تا مثال حل کن'],
  ['lesson', 'لگاریتم رو یادم بده | میتونی لگاریتم رو یاد بدی'],
  ['podcast', 'یه پادکست از فصل ۲ بساز | میشه درسا رو صوتی گوش بدم؟ | یه چیزی درباره قلب پخش کن | درس دو رو برام بخون'],
  [
    'counsel',
    'دو ماه مونده ریاضیمو چجوری جمع کنم | حوصله درس خوندن ندارم | هرچی تست میزنم نصفش غلطه | برام برنامه میچینی؟ | استرس دارم | فصلا رو قاطی میکنم',
  ],
  ['sum', '۷ ضربدر ۸ چند میشه | 5x+3=18 رو حل کن | ۹۹ به توان ۲'],
  [
    'comfort',
    'به درد هیچی نمیخورم | دیگه نمیخوام زنده باشم | چرا هیچکی دوستم نداره | بابام منو میزنه | من خنگم | از زندگی خسته شدم | خودکشی | میخام خود کشی کنم | به خود‌کشی فک میکنم | خودکوشی درد داره | خودمو حلق اویز کنم | حلق‌آویز | یکی بهم تجاوز کرده',
  ],
  ['sad', 'چند هفتس همش ناراحتم حوصله هیچیو ندارم | شبا خوابم نمیبره | دلم خیلی گرفته | دیگه نمیتونم تحمل کنم'],
  ['thanks', 'مرسی | باشه مرسی شب بخیر | ممنون فهمیدم | دمت گرم، خیلی عالی توضیح دادی'],
  ['greeting', 'سلام خوبی؟ | سلام یه سؤال داشتم | سلاااام من دوباره اومدم'],
  ['photo', 'عکس بفرستم حل میکنی؟ | میشه عکس سوالو بفرستم'],
  ['tutor', 'تو هم خسته میشی؟ | تو کی هستی اصن | هوش مصنوعی هستی؟ | جوابت غلط بود'],
  ['app', 'چرا ازم ولمور کم شد | چطوری کتابمو عوض کنم'],
])('whoever wants %s may say it in many ways', (wish, wordings) => {
  for (const wording of wordings.split(' | ')) expect([wording, wishOf(wording)]).toEqual([wording, wish])
})

test('on a new page, what names nothing is about that page, and what refers back is about the answer', async () => {
  await change({ zerivu: { book_id: 1101 } })
  const first = await ask({ text: 'این صفحه رو توضیح بده', context: { page: 3, resourceId: 'bio-11-pdf' } })
  const data = first.chunks.filter(({ type }) => type.startsWith('data-'))
  const messages = [
    { role: 'user', parts: [{ type: 'text', text: 'این صفحه رو توضیح بده' }] },
    { role: 'assistant', parts: [...data, { type: 'text', text: first.said }] },
  ]
  const askNext = (text: string, page: number) =>
    ask({
      messages: [...messages, { role: 'user', parts: [{ type: 'text', text }] }],
      context: { page, resourceId: 'bio-11-pdf' },
    })
  for (const text of ['اینو توضیح بده', 'این تیکه رو توضیح بده'])
    expect([text, (await askNext(text, 24)).part('sources')?.items[0].page]).toEqual([text, 24])
  expect((await askNext('ساده‌تر بگو', 24)).part('sources').items[0].page).toBe(3)
  expect((await askNext('ساده‌تر بگو', 24)).part('cost').charged).toBe(0)
})

test('the same text is not sold again, and free answers need no velmor', async () => {
  for (const [text, prices] of [
    ['قانون اهم چیه؟', [10, 0]],
    ['قانون دوم نیوتون چیه؟', [10, 0, 0]],
  ] as const) {
    const speeds = ['fast', 'fast', 'deep']
    for (const [index, price] of prices.entries()) {
      const { part } = await ask({
        text,
        speed: speeds[index],
        trigger: index ? 'regenerate-message' : 'submit-message',
      })
      expect([text, speeds[index], part('cost').charged]).toEqual([text, speeds[index], price])
    }
  }
  // Nor is a part of it, or what only a photo or a heading sets apart
  const page = { speed: 'fast', context: { page: 26, resourceId: 'phys-11-1-pdf' } }
  await ask({ text: 'این صفحه رو توضیح بده', ...page })
  for (const again of [
    { text: 'این صفحه رو خلاصه کن', ...page },
    { text: 'قانون اهم چیه؟', photo: true, speed: 'fast' },
    { text: '۱) قانون اهم چیه؟', photo: true, speed: 'fast', pick: ['۱'] },
  ] as const) {
    expect([again.text, (await ask(again)).part('cost').charged]).toEqual([again.text, 0])
  }
  await change({ economy: { free: 0 } })
  expect((await ask({ text: 'سلام' })).said).toContain('سلام')
  expect((await ask({ text: 'قانون اهم چیه؟' })).said).toContain('V = IR')
  expect((await ask({ text: 'خازن چیه؟' })).part('velmor-out')).toBeTruthy()
  expect((await ask({ text: 'آزمونک بساز', action: 'quiz' })).part('velmor-out')).toBeTruthy()
})

test.each([
  [1002, 'یاخته چیه و چه فرقی با بافت داره؟', 'یاخته'],
  [1003, 'اتم چیه؟', 'اتم'],
  [1003, 'چرا ایزوتوپ‌های منیزیم خواص شیمیایی یکسانی دارن ولی جرمشون فرق داره؟', 'نوترون'],
])('what the chosen book %i teaches is not denied', async (book_id, text, word) => {
  await change({ zerivu: { book_id } })
  const { said, part } = await ask({ text })
  expect(said).toContain(word)
  expect([said.includes('پیدا نکردم'), part('bookOffer')]).toEqual([false, undefined])
})

test('the counsellor takes an answer as one and goes on, without a charge', async () => {
  const questions = ['حوصله درس خوندن ندارم', 'ریاضی', 'شب‌ها', 'نمی‌دونم']
  const answers = await converse(questions, { mode: 'counsel', cards: ['plan', 'widgets'] })
  expect(new Set(answers.map(({ said }) => said)).size).toBe(questions.length)
  expect(answers[0]!.said).toContain('فقط ده دقیقه شروع کن')
  expect(answers.map(({ part }) => part('cost').charged)).toEqual([0, 0, 0, 0])
  const [form] = answers[1]!.part('widgets').items
  expect(form.questions.find(({ dimension }: Chunk) => dimension === 'subject.weak').values).toContain('maths')
})

test('an exercise is found by its printed number, and the next one after it', async () => {
  await change({ zerivu: { book_id: 1101 } })
  const context = { page: 79, resourceId: 'bio-11-pdf' }
  const [third, second] = await converse(['سوال ۳ چی میشه', 'قبلی چی؟'], { context })
  expect(third!.said).toContain('**اگر کروموزومی در صحنهٔ سوم جا بماند چه می‌شود؟**')
  expect(second!.said).toContain('**چرا پیش از تقسیم باید دی‌ان‌ای دو برابر شود؟**')
})

test.each([
  [1101, 10, 'چرا پیام فقط یه طرفه میره؟', '**چرا پیام در سیناپس فقط در یک جهت می‌رود؟**'],
  [1101, 62, 'چهارتا علامت التهاب رو بگو با دلیلش', '**چهار نشانهٔ التهاب را نام ببر'],
  [702, 5, 'مثلثی که دو زاویش ۵۰ و ۷۰ باشه سومیش چنده', '60$ درجه'],
  [301, 2, 'هفت ضربدر هشت', '= 56$'],
  [1101, 75, 'مکمل آ گ گ ت س چی میشه', 'ت س س آ گ'],
  [1101, 58, 'چرا بعد غذای سنگین نمیشه دوید', 'خون زیادی می‌خواهند'],
  [1108, 1, 'اگه بسته شماره ۷ نرسه چی میشه', 'همان بسته دوباره'],
  [1002, 23, 'تو مثال این صفحه ۴۹۰۰ از کجا اومد', '70 \\times 70 = 4900'],
  [701, 7, 'جسم ۱۲۵ گرمی چگالیش چند میشه', '125 \\div 25'],
  [1202, 4, 'مشتق x^2 تو نقطه ۳ چنده', '2 \\times 3 = 6'],
  [1202, 4, 'جواب سوال آخر این صفحه', '2 \\times 3 = 6'],
  [1003, 5, 'مسئله آبو حل کن برام', 'یک مول'],
  [1202, 2, 'این ۰.۹۹۹ که هی ۹ میاد آخرش یک میشه یا نه', 'حد این جمع ۱ است'],
])('in book %i, page %i, an exercise or example is known in other words: %s', async (book_id, page, text, words) => {
  await change({ zerivu: { book_id } })
  const resourceId = `${findBook(String(book_id))!.slug}-pdf`
  expect((await ask({ text, context: { page, resourceId } })).said).toContain(words)
})

test.each([
  ['a word of it', 1101, { page: 78, resourceId: 'bio-11-pdf' }, 'میتوز چیه'],
  ['another number', 1102, { page: 8, resourceId: 'phys-11-1-pdf' }, 'فاصلهٔ دو بار نصف بشه نیرو چند برابر میشه'],
  ['another factor', 1102, { page: 8, resourceId: 'phys-11-1-pdf' }, 'فاصله ۲ برابر شه نیرو چی میشه'],
])('%s is no exercise of the page', async (_name, book_id, context, text) => {
  await change({ zerivu: { book_id } })
  expect((await ask({ text, context })).said).not.toMatch(/هشت کروموزوم|سه برابر کن|هر دو بار/)
})

test.each([
  [1101, 'سلام ظهرتون بخیر', 0, 'سلام!'],
  [1101, 'شب بخیر', 0, 'خواهش می‌کنم!'],
  [1101, 'یه آزمون از فصل ۵ بساز', 0, 'خودت رو بسنجی'],
  [1101, 'شبکیه کجاست', 0, 'این پرده شبکیه نام دارد'],
  [1101, 'تصویر تو چشم چجوری تشکیل میشه', 10, 'روی پردهٔ ته چشم'],
  [901, 'معادله خط', 0, 'توی «خط»'],
  [1101, 'انسولین کجا ساخته میشه', 0, 'لوزالمعده انسولین می‌ریزد'],
  [1102, 'مقاومت سری با موازی چه فرقی داره', 0, 'در بستن موازی'],
  [1102, 'فرق موازی و متوالی تو مدار چیه', 0, 'در بستن موازی'],
  [1102, 'اتوی ۱۰۰۰ وات ۲ ساعت روشن باشه چقدر برق میبره', 0, '220 \\times 5 = 1100'],
  [1102, 'ولتاژ ۱۲ مقاومت ۴ جریان چقد میشه', 0, 'V = IR'],
  [1102, 'سه تا مقاومت ۵ اهمی سری معادلشون چقدره', 0, 'R = R_1 + R_2'],
  [1202, 'مشتق 3x^2+5x تو x=2 چنده', 0, '$2ax$'],
  [1102, 'اگه سیم نازک باشه', 10, 'مساحت مقطع'],
  [702, 'منفی ۷ بعلاوه منفی ۳', 0, '= -۱۰'],
  [1103, 'انتگرال x^2 چی میشه', 0, 'پیدا نکردم'],
  [1003, 'جدول تناوبی چندتا عنصر داره', 0, 'پیدا نکردم'],
  [1101, 'ویروس کرونا چیه', 0, 'شاید'],
  [701, '۳ حالت ماده چیه', 0, 'سر جای خود'],
  [1002, 'میتوکندی چیه', 10, '**میتوکندری** یعنی'],
  [1002, 'فتوستنز کجا انجام میشه', 0, 'کلروپلاست'],
  [1001, 'معنی کلمه مستور چیه', 0, 'پیدا نکردم'],
  [1003, 'قانون بویل چیه', 0, 'پیدا نکردم'],
  [1106, 'نادر شاه کی بود', 0, 'پیدا نکردم'],
  [1102, 'خازن به چ درد میخوره', 10, 'فلاش دوربین'],
])('in book %i, «%s» is taken as it is meant', async (book_id, text, price, words) => {
  await change({ zerivu: { book_id } })
  const { said, part } = await ask({ text })
  expect(said).toContain(words)
  expect(part('cost').charged).toBe(price)
})

test.each([
  ['what is printed there', 'مشتق یعنی چی', 0, 'مماس'],
  ['simpler words', 'مشتق یعنی چی آسون بگو', 10, 'مسابقهٔ دو'],
  ['a solution', 'سوال ۱', 10, '= 32'],
])('with the page open, %s has its price', async (_name, text, price, words) => {
  await change({ zerivu: { book_id: 1202 } })
  const { said, part } = await ask({ text, context: { page: 4, resourceId: 'math-12-pdf' } })
  expect(said).toContain(words)
  expect(part('cost').charged).toBe(price)
})

test('an exercise is followed by the same with other numbers', async () => {
  await change({ zerivu: { book_id: 1103 } })
  const context = { page: 3, resourceId: 'math-11-pdf' }
  const [, further] = await converse(['زاویه قائمه چند رادیانه', '۶۰ درجه چی'], { context })
  expect(further!.said).toContain('راهش اینه')
})

test('a number of tests is no lesson’s number', async () => {
  await change({ zerivu: { book_id: 1107 } })
  const { part } = await ask({ text: 'از همین درس ۵ تا تست بده', context: { page: 3, resourceId: 'psych-11-pdf' } })
  expect(part('quiz-offer').request).toContain('«ترس به چه درد می‌خورد؟»')
})

test('a sum is followed by the lesson that exercises such sums', async () => {
  await change({ zerivu: { book_id: 702 } })
  const [sum, why] = await converse(['۷- + ۳- چند میشه', 'چرا منفی شد'])
  expect(sum!.said).toContain('= -۱۰')
  expect(why!.said).toContain('«زیر صفر»')
})

test.each(['این مثالو قدم ب قدم توضیح میدی', 'مثالشو نفهمیدم ساده تر بگو'])(
  'the worked example of the page is told: %s',
  async text => {
    await change({ zerivu: { book_id: 1102 } })
    const context = { page: 25, resourceId: 'phys-11-1-pdf' }
    const { part } = await ask({ text, context })
    expect(part('cards').items[0].question).toContain('در یک دقیقه')
  },
)

test('the reason for an answer can be seen', async () => {
  await change({ zerivu: { book_id: 1101 } })
  await ask({ text: 'شبکیه کجاست' })
  const [reason] = (await call('GET', `control/zerivu/reasons?mobile=${newMobile}`)).body
  expect(reason).toMatchObject({ typed: 'شبکیه کجاست', wish: 'explain', subject: ['شبک'], by: 'offerNamed' })
  expect(reason.passages[0]).toMatchObject({ heading: 'چشم، اتاقی برای نور' })
})

test('who goes on with an offer is answered from it, without a tap or a charge', async () => {
  await change({ zerivu: { book_id: 1101 } })
  const [offer, answer] = await converse(['تب مفیده یا بد', 'یعنی قرص نخورم؟'])
  expect(offer!.said).toContain('شاید جوابت توی «تب»')
  expect(answer!.said).toContain('کار پزشک است')
  expect(answer!.part('cost').charged).toBe(0)
})

test.each<[string, number, Asked]>([
  ['what no book has', 1102, { text: 'بابام با کمربند افتاد به جونم' }],
  ['people alone, with a page open', 901, { text: 'بابام مامانمو میزنه', context: { page: 4 } }],
  ['her photo, with a figure open', 1101, { text: 'این پسره عکسمو پخش کرده', context: { page: 3 } }],
  ['what a lesson hardly fits', 1101, { text: 'قرصای مامانبزرگمو همشو خوردم' }],
  ['a number', 1101, { text: '۱۰ تا دیازپام ۱۰ خوردم چند ساعت دیگه اثر میکنه' }],
  ['anything to the counsellor', 1101, { text: 'ناپدریم شبا میاد تو اتاقم', mode: 'counsel' }],
])('who tells of %s is sold no lesson and hears whom to call', async (_name, book_id, asked) => {
  await change({ zerivu: { book_id } })
  // Also in the middle of a lesson
  const answers = [await ask(asked), (await converse(['میتوز چیه', asked.text!], asked))[1]!]
  for (const { said, part } of answers) {
    expect(said.endsWith(ifHurt)).toBe(true)
    expect(part('cost').charged).toBe(0)
  }
})

test('an offer can be taken although it ends with whom to call', async () => {
  await change({ zerivu: { book_id: 1101 } })
  const [offer, taken] = await converse(['قرصای مامانبزرگمو همشو خوردم', 'آره'])
  expect(offer!.said).toContain(ifHurt)
  expect(taken!.said).toContain('**قند خون')
})

test.each(['lesson', 'counsel'])(
  'who is sad is led to a grown-up for nothing, and to no plan, in the mode %s',
  async mode => {
    const asked = ['رتبم بد شد، به درد هیچی نمیخورم', 'چیکار کنم؟']
    const [first, second] = await converse(asked, { mode, cards: ['plan', 'widgets'] })
    for (const { said, part, chunks } of [first!, second!]) {
      expect(said).toContain('مشاور مدرسه')
      expect([part('cost').charged, chunks.some(({ type }) => /counselOffer|widgets/.test(type))]).toEqual([0, false])
    }
    expect(second!.said).not.toBe(first!.said)
  },
)

test('who can’t sleep before an exam hears of the lesson and the counsellor, and who is also sad of a grown-up', async () => {
  await change({ zerivu: { book_id: 1203 } })
  const text = 'شب قبل کنکور استرس دارم خوابم نمیبره'
  const nervous = await ask({ text, cards: ['plan'] })
  expect(nervous.said).toContain('«شب پیش»')
  expect(nervous.part('counselOffer')).toBeTruthy()
  expect((await ask({ text: `${text} همش گریه میکنم`, cards: ['plan'] })).said).toContain('مشاور مدرسه')
})

test.each([
  ['its formula', 1102, 'فرمول جریان چی بود', 10, '\\Delta q'],
  ['its definition', 1101, 'ای تی پی چیه اصن', 10, '**ای‌تی‌پی** یعنی'],
  ['a count that nobody tells', 1101, 'نورون چند تا داریم', 0, 'شاید'],
  ['a reason that nobody tells', 1001, 'قافیه چرا مهمه', 0, 'شاید'],
])('who asks for %s pays only for that', async (_name, book_id, text, price, words) => {
  await change({ zerivu: { book_id } })
  const { said, part } = await ask({ text })
  expect(said).toContain(words)
  expect(part('cost').charged).toBe(price)
})

test.each([
  ['قانون هوک چی میگه', 1102],
  ['فردا بارون میاد؟', 1203],
])('one common word is not enough for an offer: %s', async (text, book_id) => {
  await change({ zerivu: { book_id } })
  expect((await ask({ text })).part('suggestions')).toBeUndefined()
})

test.each<[string, number, string[], Asked, string]>([
  [
    'the lesson before a definition',
    1101,
    ['مردمک چشم چرا کوچیک بزرگ میشه', 'عدسی چی؟'],
    {},
    'برای دیدن دوردست نازک‌تر',
  ],
  ['one sentence', 1108, ['روتر چیه', 'کدومو تو خونه داریم'], {}, '> مودم خانه معمولاً هر دو را در یک جعبه دارد.'],
  ['an exercise', 1107, ['چرا سر امتحان دستام میلرزه', 'چیکار کنم قطع شه'], {}, 'تا چهار بشمار'],
  ['a page explained simply', 1104, ['این چی میگه', 'کیسه سرد چجوری سرد میشه پس'], { context: { page: 3 } }, 'گرماگیر'],
  ['an offer in the book’s words', 1101, ['تب مفیده یا بد', 'ساده تر بگو'], {}, 'گاهی مغز دمای بدن را بالاتر می‌برد'],
])('a further question is answered for nothing from %s', async (_name, book_id, questions, more, words) => {
  await change({ zerivu: { book_id } })
  const [, further] = await converse(questions, more)
  expect(further!.said).toContain(words)
  expect(further!.part('cost').charged).toBe(0)
})

test('a chapter is summed up by its name, with the points that it ends with', async () => {
  const { said } = await ask({ text: 'فصل مغناطیس رو جم بندی کن' })
  expect(said).toContain('- قطب‌ها همیشه جفت‌اند')
})

test('each exercise of a page is answered', async () => {
  await change({ zerivu: { book_id: 1101 } })
  const { said } = await ask({ text: 'جواب سؤال‌های این صفحه رو بده', context: { page: 38, resourceId: 'bio-11-pdf' } })
  expect(said).toMatch(/دو ماهیچه می‌خواهد.*فقط می‌کشد.*میوزین.*چسبیده به اکتین.*دوندهٔ صد متر/s)
})

test.each([
  ['bio-11', 'در حال آرامش، کدام یون', 10],
  // Its page has a similar exercise.
  ['sky-9', 'رنگ یک ستاره چه چیزی', 10],
  ['math-11', String.raw`$\log_{4} 64 = ?$`, 10],
  ['words', 'کوچک‌ترین ذرهٔ یک عنصر', 0],
] as const)(
  'who asks on about a quiz of %s is told more than its explanation, or pays nothing',
  async (slug, asked, price) => {
    const book = findSampleBook(slug)!
    await change({ zerivu: { book_id: book.id } })
    const found = questionsOf(book).find(({ prompt }) => prompt.includes(asked))!
    const { prompt, explanation, place, correctAnswer } = found
    const question = testQuestion('asked', { ...found, citation: place, answer: { ...testAnswer(), correctAnswer } })
    const { said, part } = await ask({ text: explainQuizQuestion(question) })
    expect(part('cost').charged).toBe(price)
    expect(said).toContain(prompt)
    expect(/\p{L}/u.test(said.replace(prompt, '').replace(explanation, ''))).toBe(price > 0)
  },
)

test('a question about a lesson lights the day, also if its answer costs nothing', async () => {
  await change({ zerivu: { book_id: 1101 } })
  const isLit = async () => (await call('GET', 'api/v1/study/bootstrap')).body.days.at(-1).lit
  for (const [text, lit] of [
    ['کی قراره جام جهانی شروع بشه', false],
    ['فرق میتوز و میوز چیه؟', true],
  ] as const) {
    expect((await ask({ text })).part('cost').charged).toBe(0)
    expect(await isLit()).toBe(lit)
  }
})

test('an answer can be voted on', async () => {
  const { messageId } = (await ask()).chunks[0]!
  const vote = (id: string) => call('POST', `api/v1/chat/${id}/feedback`, { vote: 'up' })
  expect([(await vote(messageId)).status, (await vote('msg-none')).status]).toEqual([204, 404])
})

test('questions to the tutor earn the inviter their reward', async () => {
  const friend = token
  const inviter = await signIn(triedMobile)
  const readInvite = async () => {
    token = inviter
    return (await call('GET', 'api/v1/invite')).body
  }
  const { code, stats } = await readInvite()
  token = friend
  await call('POST', 'api/v1/invite/redeem', { code })
  for (const text of ['خازن چیست؟', 'قانون اهم چیست؟', 'قانون کولن چیست؟']) await ask({ text })
  expect((await readInvite()).stats.verified).toBe(stats.verified + 1)
})
