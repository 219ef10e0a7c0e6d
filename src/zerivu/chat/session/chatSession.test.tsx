/*
 * Runs whole chat sessions against a fake server, from the sending of a question to what the log,
 * the wallet and the storage hold in the end. Every question that a session sends lands in
 * `requests`, where the test streams chunks, ends the stream or breaks it. The windows of one test
 * share `host`, `cache`, `isOffline` and localStorage, so a second openWindow stands for another
 * tab or for the app opened again. The clock is fake, so pauses and timeouts pass only when a test
 * advances it.
 */
import { QueryClient } from '@tanstack/react-query'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setSectionChangeHandler } from '@/core/bus/invalidationBus'
import { isPageHeld } from '@/core/pageHold'
import { walletSchema } from '@/economy/economyRecords'
import { walletQuery } from '@/economy/walletQuery'
import { bootstrapSchema } from '@/study/data/records/replies'
import { studyBootstrapQuery } from '@/study/data/sync/bootstrapQuery'
import { findDataPart, messageText, photosOf, replaceDataPart } from '../messages'
import { readThreads, saveThreads } from '../threads'
import { type ChatHost, createChatSession } from './chatSession'
import type { ChatRequestBody } from './requestBody'

/**
 * A question as the fake server received it, with the means to answer it. Each of the three
 * functions resolves after 50 ms of fake time, so the session's state can be read right after the
 * await.
 */
interface Request {
  body: ChatRequestBody
  signal: AbortSignal
  send: (...chunks: (object | string)[]) => Promise<void>
  end: () => Promise<void>
  /** Breaks the connection. */
  cut: () => Promise<void>
}

let requests: Request[]
/**
 * While true, the pulse check and new questions fail at once. A stream that is already open goes
 * on until the test cuts it.
 */
let isOffline: boolean
let host: ChatHost
let cache: QueryClient
let cleanups: (() => void)[]
const changed = vi.fn()

/**
 * Lets pending promises and short timers run, but stays far below the 1200 ms after which a lost
 * question is repeated by itself.
 */
const settle = () => vi.advanceTimersByTimeAsync(50)

/** Plays the server. Each request is answered by the test, chunk by chunk. */
function answerFetch(address: unknown, { body, signal }: RequestInit) {
  const lost = () => Promise.reject(new TypeError('Failed to fetch'))
  // Asked before a question is repeated by itself.
  if (`${address}`.endsWith('/me/pulse')) return isOffline ? lost() : Promise.resolve(new Response('{}'))
  let stream: ReadableStreamDefaultController<Uint8Array>
  // The stream calls `start` while it is being constructed, so `stream` is set before anything
  // below can use it.
  const source = new ReadableStream<Uint8Array>({ start: controller => void (stream = controller) })
  signal!.addEventListener('abort', () => stream.error(signal!.reason))
  const send: Request['send'] = async (...chunks) => {
    for (const chunk of chunks) {
      // A string goes out as it is, which lets a test send `[DONE]` or broken JSON.
      const data = typeof chunk === 'string' ? chunk : JSON.stringify(chunk)
      stream.enqueue(new TextEncoder().encode(`data: ${data}\n\n`))
    }
    await settle()
  }
  const finish = async (last: () => void) => {
    last()
    await settle()
  }
  // Recorded before the offline check below, so a question that never gets through still shows up
  // and its request id can be compared.
  requests.push({
    body: JSON.parse(`${body}`),
    signal: signal!,
    send,
    end: () => finish(() => stream.close()),
    cut: () => finish(() => stream.error(new TypeError('network error'))),
  })
  if (isOffline) return lost()
  return Promise.resolve({ ok: true, status: 200, body: source, headers: new Headers() })
}

/**
 * Opens a session on the shared storage and has it follow the window's events. Its cleanup is
 * queued for afterEach, since a session left listening would react to the events of later tests.
 * `read` takes the state anew on each call, and `texts` gives an empty string for a message that
 * has only a card.
 */
function openWindow() {
  const session = createChatSession(cache, () => host)
  cleanups.push(session.watch())
  const read = () => session.store.getState()
  return { ...session, read, texts: () => read().messages.map(messageText) }
}

const open = (id: string) => [
  { type: 'start', messageId: id },
  { type: 'text-start', id: 't' },
]
const say = (delta: string) => ({ type: 'text-delta', id: 't', delta })
const cost = (data: object) => ({ type: 'data-cost', data })
/**
 * A whole answer that costs 10, so the first one in a test takes the wallet from 60 to 50.
 */
const answer = (id: string, text: string) => [...open(id), say(text), cost({ charged: 10 }), { type: 'finish' }]
const available = () => cache.getQueryData(walletQuery.queryKey)!.available

/** Asks a question and has it answered. */
async function askAndAnswer(chat: ReturnType<typeof openWindow>, question: string, text: string) {
  chat.send({ text: question })
  // Gives the request time to reach answerFetch. Without it, the last entry of `requests` could
  // still be the question before.
  await settle()
  await requests.at(-1)!.send(...answer(`msg-${text}`, text))
  await requests.at(-1)!.end()
}

beforeEach(() => {
  vi.useFakeTimers()
  // The same day as in the wallet and in the study record of the flame test, which must describe
  // today to count as lit.
  vi.setSystemTime('2027-01-05T10:00:00Z')
  localStorage.clear()
  requests = []
  cleanups = []
  isOffline = false
  vi.stubGlobal('fetch', vi.fn(answerFetch))
  cache = new QueryClient()
  const wallet = { free: 60, available: 60, total: 60, server_time: '2027-01-05T10:00:00Z' }
  cache.setQueryData(walletQuery.queryKey, walletSchema.parse(wallet))
  cleanups.push(setSectionChangeHandler(changed))
  // This mock is made once for the whole file, unlike those in `host`, so calls from an earlier
  // test would be counted here.
  changed.mockClear()
  host = {
    box: { files: [], quote: null, scope: {}, clear: vi.fn() },
    bookLabel: 'فیزیک ۱۱',
    needsBook: false,
    speed: null,
    mode: null,
    widgets: false,
    goal: null,
    onNeedsBook: vi.fn(),
    onCharged: vi.fn(),
    onAnswered: vi.fn(),
  }
})
afterEach(() => {
  // Comes before the real timers return, because the sessions hold timers of the fake clock and
  // have to clear them there.
  for (const cleanup of cleanups) cleanup()
  cache.clear()
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('the first paid answer of a day lights the flame at once, and the others fetch nothing more', async () => {
  const chat = openWindow()
  const refetches = () => changed.mock.calls.filter(([sections]) => sections.has('study')).length
  await askAndAnswer(chat, 'اولی', 'یک')
  expect(refetches()).toBe(1)
  // Plays the reply to that refetch: today is lit now. The second answer is paid as well, but it
  // finds nothing left to light, so the count stays at 1.
  const days = [{ date: '2027-01-05', focus_seconds: 0, lit: true }]
  const record = { preferences: {}, today: {}, days, server_time: '2027-01-05T10:00:00Z' }
  cache.setQueryData(studyBootstrapQuery.queryKey, bootstrapSchema.parse(record))
  await askAndAnswer(chat, 'دومی', 'دو')
  expect(refetches()).toBe(1)
})

test('a question is answered, paid and saved', async () => {
  const chat = openWindow()
  host.box.scope = { chapter: { id: 'c1', label: 'الکتریسیته' }, page: 12 }
  chat.send({ text: ' بار چیست؟ ' })
  expect(chat.read()).toMatchObject({ status: 'submitted', lastOutcome: null })
  // The composer is emptied on sending, not when the answer comes.
  expect(host.box.clear).toHaveBeenCalledOnce()
  await settle()
  const [request] = requests
  expect(request!.body).toMatchObject({
    id: 'zerivu',
    trigger: 'submit-message',
    action: 'chat',
    context: { book: 'فیزیک ۱۱', chapter: 'الکتریسیته', chapterId: 'c1', page: 12 },
    conversationId: chat.threads.store.getState().threadId,
    cards: ['clarify', 'pick', 'problem', 'steps', 'lesson', 'walk'],
    messages: [{ role: 'user', parts: [{ type: 'text', text: 'بار چیست؟' }] }],
  })
  // The host's speed is null, and a speed that wasn't chosen is left out of the body rather than
  // sent as null.
  expect(request!.body).not.toHaveProperty('speed')

  await request!.send(...open('msg-1'), say('ویژگی'))
  expect(chat.read().status).toBe('streaming')
  await request!.send(say(' ماده'), cost({ charged: 12.6 }), '[DONE]')
  await request!.end()
  expect(chat.read()).toMatchObject({ status: 'ready', lastOutcome: 'answered' })
  expect(chat.texts()).toEqual(['بار چیست؟', 'ویژگی ماده'])
  // The charge of 12.6 is rounded to 13 before it is taken off, so 60 becomes 47 and the host
  // hears of 13.
  expect([available(), vi.mocked(host.onCharged).mock.calls]).toEqual([47, [[13]]])
  expect(host.onAnswered).toHaveBeenCalledOnce()
  expect(readThreads()).toMatchObject([{ title: 'بار چیست؟', scope: 'الکتریسیته', messages: [{}, { id: 'msg-1' }] }])
})

test.each([
  [{ charged: -5 }, 60, 0],
  [{}, 60, 0],
  [{ charged: 10, replay: true }, 60, 0],
  [{ charged: 10 }, 50, 1],
])('the cost %j leaves %d velmor', async (data, left, spends) => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  // A transient part has its effect on arrival but is not kept in the message, as the last check
  // shows. The stream is never ended here, so the wallet cannot be waiting for the end of the
  // answer.
  await requests[0]!.send({ ...cost(data), transient: true })
  await vi.advanceTimersByTimeAsync(2000)
  expect([available(), vi.mocked(host.onCharged).mock.calls.length]).toEqual([left, spends])
  // In every case the server is asked for the true balance.
  expect(changed).toHaveBeenCalledWith(new Set(['wallet']), 'local')
  expect(chat.read().messages.some(message => findDataPart(message, 'cost'))).toBe(false)
})

test('after a lost connection the question is repeated once by itself, always under the same request id', async () => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  await requests[0]!.send(...open('msg-1'), say('نصفه'))
  await requests[0]!.cut()
  expect(chat.read()).toMatchObject({ status: 'error', lastOutcome: 'failed' })
  expect(chat.texts()).toEqual(['س', 'نصفه'])

  // The shortest pause before a repeat. The cut has already used up 50 ms of it, which leaves room
  // for the pulse check that goes first.
  await vi.advanceTimersByTimeAsync(1200)
  expect(requests).toHaveLength(2)
  // The half answer stays on the screen but is not sent along: toMatchObject compares the length
  // of arrays, so the question is the only message.
  expect(requests[1]!.body).toMatchObject({ trigger: 'regenerate-message', messages: [{ role: 'user' }] })
  await requests[1]!.cut()
  await vi.advanceTimersByTimeAsync(10_000)
  // The automatic retry remembers the request ids it has tried. The second loss has the same id,
  // so from here on only the student can ask again.
  expect(requests).toHaveLength(2)
  // The repeat brought nothing, so the half answer that it was to replace has come back.
  expect(chat.texts()).toEqual(['س', 'نصفه'])

  chat.again()
  await settle()
  // All three requests carry one id, which the server charges once, no matter which of them is
  // answered in the end.
  expect(new Set(requests.map(({ body }) => body.requestId)).size).toBe(1)
  await requests[2]!.send(...answer('msg-1', 'کامل'))
  await requests[2]!.end()
  expect(chat.texts()).toEqual(['س', 'کامل'])

  // It is answered now, so asking again means another answer.
  chat.again()
  await settle()
  expect(requests[3]!.body.requestId).not.toBe(requests[0]!.body.requestId)
})

test.each<[string, Parameters<ReturnType<typeof openWindow>['send']>[0]]>([
  ['a quiz', { text: 'آزمونک ۵ سؤالی بساز', action: 'quiz', reply: true }],
  ['a question about an exam', { text: 'از کجاش شروع کنم؟', scope: { exam: { id: 's1', label: 'زیست' } } }],
])('%s that was lost on the way is asked for as it was, also after the app was closed', async (_name, question) => {
  host.speed = 'deep'
  openWindow().send(question)
  await settle()
  await requests[0]!.cut()
  await vi.advanceTimersByTimeAsync(1200)
  await requests[1]!.cut()
  // A new window knows the question only from the storage, so its action, speed and scope must
  // have been saved with it.
  openWindow().again()
  await settle()
  // The whole body is compared, request id and context included. The trigger is the one field that
  // may differ from the first request.
  const repeated = { ...requests[0]!.body, trigger: 'regenerate-message' }
  expect(requests.slice(1).map(({ body }) => body)).toEqual([repeated, repeated])
})

test('a paid quiz stays when its question is asked again, and another one is offered below before it is paid', async () => {
  const chat = openWindow()
  chat.send({ text: 'آزمونک', action: 'quiz' })
  await settle()
  await requests[0]!.send({ type: 'start', messageId: 'msg-1' }, { type: 'data-quiz', data: { questions: [1, 2] } })
  await requests[0]!.end()
  // The quiz is a whole answer that the student goes on using, so the question is asked anew below
  // it instead of taking its place.
  chat.again()
  await settle()
  await requests[1]!.cut()
  // Only 50 ms have passed since the cut, so this repeat is the student's and not the automatic
  // one.
  chat.again()
  await settle()
  // The action belongs to the first request alone. Both repeats go out as `chat`, and a quiz is
  // then offered before it is made.
  expect(requests.map(({ body }) => body.action)).toEqual(['quiz', 'chat', 'chat'])
  await requests[2]!.send({ type: 'start', messageId: 'msg-2' }, { type: 'data-quiz-offer', data: {} })
  await requests[2]!.end()
  const kinds = chat.read().messages.map(({ parts }) => parts.map(({ type }) => type).join())
  expect(kinds).toEqual(['text', 'data-quiz', 'text', 'data-quiz-offer'])
})

test('a podcast stays when its question is asked again, although the answer with its form was stopped', async () => {
  const chat = openWindow()
  chat.send({ text: 'پادکست' })
  await settle()
  await requests[0]!.send({ type: 'start', messageId: 'msg-1' }, { type: 'data-podcast-setup', data: {} })
  chat.stop()
  const { threadId } = chat.threads.store.getState()
  // The form's card becomes the podcast itself, as when the student fills it in. From now on the
  // stopped answer holds something of value.
  chat.changeMessages(threadId, messages => replaceDataPart(messages, 'msg-1', 'podcast-setup', 'podcast', {}))
  chat.again()
  await settle()
  // A stopped answer is otherwise continued under its old id. Here the podcast ends that question,
  // so asking again counts as a new one and is put below.
  expect(requests[1]!.body.requestId).not.toBe(requests[0]!.body.requestId)
  expect(chat.read().messages.map(({ parts }) => parts[0]!.type)).toEqual(['text', 'data-podcast', 'text'])
})

test('a question waits for a line that is away although the browser calls it online', async () => {
  openWindow().send({ text: 'س' })
  await settle()
  isOffline = true
  await requests[0]!.cut()
  // The pulse check fails each time, and each pause is half as long again as the last: 1.2, 1.8,
  // 2.7, 4.1 and 6.1 seconds make about 15.8, so the sixth pause is running when these 20 seconds
  // are over.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(requests).toHaveLength(1)
  isOffline = false
  // No pause is longer than 15 seconds, so a check is sure to fall within this time, and the first
  // one that succeeds sends the question.
  await vi.advanceTimersByTimeAsync(15_000)
  expect(requests.map(({ body }) => body.trigger)).toEqual(['submit-message', 'regenerate-message'])
})

test('a question that fails in a hidden app is repeated when the app is shown', async () => {
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  expect(isPageHeld()).toBe(false)
  openWindow().send({ text: 'س' })
  await settle()
  await requests[0]!.cut()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(requests).toHaveLength(1)
  // An update would load the page anew at the same moment, and leave the question to the student.
  expect(isPageHeld()).toBe(true)
  hidden.mockRestore()
  // Restoring the getter tells nobody, so the event is sent by hand. It starts the shortest pause
  // anew, and 1300 ms are enough for that and the pulse check.
  document.dispatchEvent(new Event('visibilitychange'))
  await vi.advanceTimersByTimeAsync(1300)
  expect(requests).toHaveLength(2)
})

test('only silence ends an answer, however long it takes', async () => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  await requests[0]!.send(...open('msg-1'))
  for (const part of ['یک', 'دو', 'سه']) {
    // Each gap stays just below the limit of 60 seconds. Together they come to almost three
    // minutes, so a limit on the whole answer would have ended it.
    await vi.advanceTimersByTimeAsync(59_000)
    await requests[0]!.send(say(part))
  }
  expect(chat.read().status).toBe('streaming')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(chat.read()).toMatchObject({ status: 'error', error: { name: 'TimeoutError', message: 'no answer' } })
})

test('a photo may take minutes to be sent', async () => {
  // 600,000 base64 letters hold 450,000 bytes, the size given for the file below.
  const url = `data:image/jpeg;base64,${'a'.repeat(600_000)}`
  const part = { type: 'file', mediaType: 'image/jpeg', filename: 'a.jpg', url } as const
  host.box.files = [{ part, bytes: 450_000, label: '' }]
  // This fetch never settles, as if the photo were still on its way. The 60 seconds of silence
  // that end a streaming answer must not count yet, so the status is still `submitted` after 200.
  vi.mocked(fetch).mockReturnValueOnce(new Promise(() => {}))
  const chat = openWindow()
  chat.send({ text: 'س' })
  await vi.advanceTimersByTimeAsync(200_000)
  expect(chat.read().status).toBe('submitted')
})

test.each<[string, object | string]>([
  ['an unknown chunk', { type: 'surprise' }],
  ['a text that was never begun', { type: 'text-delta', id: 'x', delta: 'a' }],
  ['broken JSON', '{'],
  ["the server's error", { type: 'error', errorText: 'مدل در دسترس نیست' }],
])('%s ends the request, and is not repeated', async (_name, chunk) => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  await requests[0]!.send({ type: 'start' }, chunk)
  expect(requests[0]!.signal.aborted).toBe(true)
  // Long enough for an automatic repeat, had there been one. The connection was fine in these
  // cases, and the same request would fail again.
  await vi.advanceTimersByTimeAsync(5000)
  expect([chat.read().status, requests.length]).toEqual(['error', 1])
  // With nothing but the question left, the log offers to ask again.
  expect(chat.texts()).toEqual(['س'])
})

test('a refusal counts although the connection breaks behind it', async () => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  await requests[0]!.send({ type: 'start' }, { type: 'data-error', data: { message: 'شلوغه' } })
  await requests[0]!.cut()
  // The refusal closes the answer, so the later break is no error and nothing is repeated by
  // itself. The outcome is still `failed`, because the student got no answer, and so the next try
  // keeps the request id.
  expect(chat.read()).toMatchObject({ status: 'ready', lastOutcome: 'failed' })
  chat.again()
  await settle()
  expect(requests[1]!.body.requestId).toBe(requests[0]!.body.requestId)
})

/**
 * A text that the server has closed, with neither a price nor a finish behind it. Without its last
 * chunk, as in the fourth case, the text is still open when the stream ends. It then counts as cut
 * off and is repeated, which makes two requests.
 */
const closed = [...open('msg-1'), say('متن'), { type: 'text-end', id: 't' }]

test.each<[string, object[], (request: Request) => Promise<unknown>, string, number]>([
  [
    'whole when the line breaks behind its price',
    [...closed, cost({ charged: 10 })],
    ({ cut }) => cut(),
    'answered',
    1,
  ],
  [
    'whole when the server forgets to end it',
    [...closed, cost({ charged: 10 })],
    () => vi.advanceTimersByTimeAsync(60_000),
    'answered',
    1,
  ],
  ['whole without a price', closed, ({ end }) => end(), 'answered', 1],
  ['broken when its stream ends within the text', closed.slice(0, -1), ({ end }) => end(), 'failed', 2],
])('an answer is %s', async (_name, chunks, finish, outcome, count) => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  await requests[0]!.send(...chunks)
  await finish(requests[0]!)
  expect([chat.read().lastOutcome, chat.read().status]).toEqual([outcome, outcome === 'answered' ? 'ready' : 'error'])
  // Gives an automatic repeat the time to go out, so that the count below would reveal one that
  // shouldn't happen.
  await vi.advanceTimersByTimeAsync(1300)
  expect(new Set(requests.map(({ body }) => body.requestId)).size).toBe(1)
  expect(requests).toHaveLength(count)
})

test('a stopped answer stays as far as it came, and is not charged again', async () => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  await requests[0]!.send(...open('msg-1'), say('نصفه'))
  chat.stop()
  await settle()
  expect(chat.read()).toMatchObject({ status: 'ready', error: null, lastOutcome: 'stopped' })
  expect(requests[0]!.signal.aborted).toBe(true)
  expect(readThreads()[0]!.messages.map(messageText)).toEqual(['س', 'نصفه'])
  expect(host.onAnswered).not.toHaveBeenCalled()
  // A stop is the student's own wish, so the conversation opens without an error. After a page
  // that closed in the middle of an answer, it opens with one.
  expect(openWindow().read().status).toBe('ready')
  chat.again()
  await settle()
  expect(requests[1]!.body.requestId).toBe(requests[0]!.body.requestId)
})

test('an answer never lands in another conversation', async () => {
  const chat = openWindow()
  await askAndAnswer(chat, 'اول', 'جواب اول')
  const first = chat.threads.store.getState().threadId
  chat.threads.startNew()
  chat.send({ text: 'دوم' })
  await settle()
  await requests[1]!.send(...open('msg-2'), say('نیمهٔ دوم'))
  const second = chat.threads.store.getState().threadId

  // Leaving a conversation aborts its request at once. The half answer is saved with the second
  // conversation and doesn't show up in the first.
  chat.threads.open(first)
  expect(requests[1]!.signal.aborted).toBe(true)
  await settle()
  expect(chat.texts()).toEqual(['اول', 'جواب اول'])
  expect(chat.read().status).toBe('ready')
  const saved = Object.fromEntries(readThreads().map(({ id, messages }) => [id, messages.map(messageText)]))
  expect(saved).toEqual({ [first]: ['اول', 'جواب اول'], [second]: ['دوم', 'نیمهٔ دوم'] })
})

test('asking again keeps the paid answer until another one comes', async () => {
  const chat = openWindow()
  await askAndAnswer(chat, 'س', 'قدیمی')
  isOffline = true
  chat.again()
  // The old answer leaves the screen as soon as it is asked again, but the storage keeps it. A
  // page closed at this moment would lose nothing.
  expect(chat.texts()).toEqual(['س'])
  expect(readThreads()[0]!.messages.map(messageText)).toEqual(['س', 'قدیمی'])
  await settle()
  expect(chat.texts()).toEqual(['س', 'قدیمی'])
  isOffline = false

  // The repeat may have been charged, so it goes on under its own id.
  await vi.advanceTimersByTimeAsync(1250)
  const [asked, lost, repeated] = requests.map(({ body }) => body.requestId)
  // The first question was answered, so asking again took a new id. The automatic repeat of that
  // lost request kept it.
  expect([lost === asked, repeated === lost]).toEqual([false, true])

  const out = { type: 'data-velmor-out', data: { needed: 10 } }
  await requests[2]!.send({ type: 'start', messageId: 'msg-out' }, out)
  // The card of a refused question asks again at once, if the velmor is there, and looks for its message in the storage.
  let savedLast: string | undefined
  // Reads the storage a microtask after the first change of the store and keeps only that first
  // result. A session that told its listeners before it saved would give the id of the old answer
  // here.
  const stop = chat.store.subscribe(() => queueMicrotask(() => (savedLast ??= readThreads()[0]!.messages.at(-1)!.id)))
  await requests[2]!.end()
  stop()
  expect(savedLast).toBe('msg-out')
  // The refusal says nothing by itself, so it stands below the paid answer instead of replacing
  // it. Its card has no text, hence the empty string.
  expect(chat.texts()).toEqual(['س', 'قدیمی', ''])
  expect(chat.read()).toMatchObject({ status: 'ready', lastOutcome: 'failed' })

  chat.again()
  await settle()
  // Neither the old answer nor the refusal goes to the server, only the question.
  expect(requests[3]!.body.messages.map(messageText)).toEqual(['س'])
  await requests[3]!.send(...answer('msg-3', 'تازه'))
  await requests[3]!.end()
  // The new answer takes the place of the refusal. The old one above it was paid for and stays.
  expect(chat.texts()).toEqual(['س', 'قدیمی', 'تازه'])
})

test('a page that closes in the middle of an answer keeps what came, and the rest is not charged again', async () => {
  const before = openWindow()
  before.send({ text: 'س' })
  await settle()
  window.dispatchEvent(new Event('pagehide'))
  expect(readThreads()[0]!.messages.map(messageText)).toEqual(['س'])
  const beforeAnswer = openWindow()
  // No chunk had come when the page closed, so the storage holds a question without an answer. The
  // new window shows that as an error, which invites the student to ask again.
  expect(beforeAnswer.read()).toMatchObject({ status: 'error', error: expect.any(Error) })

  await requests[0]!.send(...open('msg-1'), say('نصفه'))
  window.dispatchEvent(new Event('pagehide'))
  const after = openWindow()
  expect([after.texts(), after.read().status]).toEqual([['س', 'نصفه'], 'error'])
  after.again()
  await settle()
  expect(requests[1]!.body.requestId).toBe(requests[0]!.body.requestId)
})

const photo = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url: 'data:image/png;base64,AA==' }
/**
 * Counts the photos in all messages of a request, since a photo may belong to an earlier question
 * than the last.
 */
const photosIn = ({ body }: Request) => body.messages.flatMap(photosOf).length

test('a photo is kept until its questions are answered, also when the page is closed in between', async () => {
  host.box.files = [{ part: photo, bytes: 1, label: '' }]
  const chat = openWindow()
  chat.send({ text: '' })
  await settle()
  expect(requests[0]!.body.messages[0]!.parts).toEqual([photo, { type: 'text', text: '' }])

  const second = openWindow()
  // The saved conversation comes without its photos, and they are fetched separately. Until they
  // arrive, the state lists the photo as sought.
  expect(second.read().soughtPhotos).toHaveLength(1)
  await settle()
  expect(second.read()).toMatchObject({ messages: [{ parts: [photo, {}] }], soughtPhotos: [] })
  second.again()
  await settle()
  expect([photosIn(requests[1]!), requests[1]!.body.requestId]).toEqual([1, requests[0]!.body.requestId])
  // The pick card asks which question is meant. It has a cost but is no answer, so the photo must
  // outlast it and go along with the reply.
  await requests[1]!.send({ type: 'start', messageId: 'msg-1' }, { type: 'data-pick', data: {} }, cost({}))
  await requests[1]!.end()

  const third = openWindow()
  await settle()
  third.send({ text: 'سؤال ۱', reply: true, pick: ['1'] })
  await settle()
  expect(photosIn(requests[2]!)).toBe(1)
  await requests[2]!.send(...answer('msg-2', 'جواب'))
  await requests[2]!.end()

  // Without the photo, the server would answer something else and charge for it.
  const last = openWindow()
  await settle()
  // The answer has come, so the photo is no longer kept, and the saved question only tells that it
  // had one.
  expect(last.read().messages[0]).toMatchObject({ parts: [{ type: 'text' }], metadata: { droppedPhotos: 1 } })
  host.speed = 'fast'
  last.again()
  last.deeper()
  await settle()
  // Neither call sends anything: the last question is a pick from the photo, and the photo is
  // gone.
  expect(requests).toHaveLength(3)
})

test('a lost answer stays within reach after the next question, with all that its question is about', async () => {
  host.box.files = [{ part: photo, bytes: 1, label: '' }]
  const before = openWindow()
  before.send({ text: 'عکس' })
  await settle()
  await requests[0]!.send({ type: 'start', messageId: 'msg-1' }, { type: 'data-pick', data: {} }, cost({}))
  await requests[0]!.end()
  before.send({ text: 'سؤال ۱', reply: true, pick: ['1'] })
  await settle()
  await requests[1]!.send(...open('msg-2'), say('نصفه'))
  window.dispatchEvent(new Event('pagehide'))

  // Empties the composer's box, so that the photo counted below can only come from the first
  // question.
  host.box.files = []
  const between = openWindow()
  await settle()
  await askAndAnswer(between, 'بعدی', 'جواب')
  const after = openWindow()
  await settle()
  after.askLost('msg-2')
  await settle()
  const [, lost, , again] = requests
  // The lost question goes out under its old id, with the ticked question and the photo of the
  // message before it, although another exchange has followed since.
  expect([again!.body.requestId, again!.body.pick, photosIn(again!)]).toEqual([lost!.body.requestId, ['1'], 1])
  await again!.send(...answer('msg-2', 'کامل'))
  await again!.end()
  // Everything about the photo has moved to the end, below the later exchange. The empty string is
  // the pick card.
  expect(after.texts()).toEqual(['بعدی', 'جواب', 'عکس', '', 'سؤال ۱', 'کامل'])
})

test('two windows in one conversation lose nothing', async () => {
  const here = openWindow()
  await askAndAnswer(here, 'اول', 'یک')
  const there = openWindow()
  here.send({ text: 'از اینجا' })
  await settle()
  vi.advanceTimersByTime(1000)
  await askAndAnswer(there, 'از آنجا', 'دو')
  await requests[1]!.send(...answer('msg-3', 'سه'))
  await requests[1]!.end()
  // Each window went on from the same first exchange, so the conversation splits in two and
  // neither answer overwrites the other. Sorting makes the check independent of which was saved
  // last.
  expect(
    readThreads()
      .map(({ messages }) => messages.map(messageText).join())
      .sort(),
  ).toEqual(['اول,یک,از آنجا,دو', 'اول,یک,از اینجا,سه'])

  // A window that waits follows the other one. What happens in other conversations doesn't disturb it.
  const waiting = openWindow()
  const shown = waiting.read()
  // Browsers send this event only to other windows, so the test sends it by hand. Nothing was
  // saved before it, so the state must remain the very same object.
  window.dispatchEvent(new StorageEvent('storage', { key: 'study-ai-threads:v1' }))
  expect(waiting.read()).toBe(shown)
  const [thread] = readThreads()
  const more = { id: 'q', role: 'user' as const, parts: [{ type: 'text' as const, text: 'بعدی' }] }
  saveThreads([{ ...thread!, updatedAt: Date.now() + 1, messages: [...thread!.messages, more] }])
  window.dispatchEvent(new StorageEvent('storage', { key: 'study-ai-threads:v1' }))
  expect(waiting.texts().at(-1)).toBe('بعدی')
})

test("a card's late reply reaches its own conversation", async () => {
  const chat = openWindow()
  chat.send({ text: 'آزمونک', action: 'quiz' })
  await settle()
  expect(requests[0]!.body.action).toBe('quiz')
  await requests[0]!.send({ type: 'start', messageId: 'msg-1' }, { type: 'data-quiz', data: { questions: [1, 2] } })
  await requests[0]!.end()
  const { threadId } = chat.threads.store.getState()
  chat.threads.startNew()
  const graded = { questions: [1, 2], status: 'finished' }
  chat.changeMessages(threadId, messages => replaceDataPart(messages, 'msg-1', 'quiz', 'quiz', graded))
  // The change names the conversation it is meant for, so the empty one now on the screen stays as
  // it is.
  expect(chat.read().messages).toEqual([])
  const [thread] = readThreads()
  // Without a chapter, the conversation is labelled with the number of the quiz's questions, here
  // two.
  expect([thread!.scope, findDataPart(thread!.messages[1], 'quiz')]).toEqual(['۲ سؤال', graded])
})

test('a card that is used while its answer streams keeps its progress', async () => {
  const chat = openWindow()
  chat.send({ text: 'س' })
  await settle()
  await requests[0]!.send(...open('msg-1'), { type: 'data-cards', data: { items: [] } }, say('یک'))
  const { threadId } = chat.threads.store.getState()
  // Changes the card in the middle of the stream. The next chunk must build on this change,
  // because a session that went on from its own earlier copy would put the empty list back.
  chat.changeMessages(threadId, messages => replaceDataPart(messages, 'msg-1', 'cards', 'cards', { items: ['used'] }))
  await requests[0]!.send(say(' دو'))
  await requests[0]!.end()
  expect(chat.texts()).toEqual(['س', 'یک دو'])
  expect(findDataPart(chat.read().messages[1], 'cards')).toEqual({ items: ['used'] })
})
