import type { QueryClient } from '@tanstack/react-query'
import { createStore } from 'zustand/vanilla'
import { apiBaseUrl } from '@/core/api/apiBase'
import { ApiError, offlineText } from '@/core/api/apiError'
import { authedFetch } from '@/core/api/apiFetch'
import { sendingMs } from '@/core/api/sendingTime'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { holdPageDuring } from '@/core/pageHold'
import { setTelemetryTag, trackEvent, trackImportantEvent } from '@/core/telemetry/telemetry'
import { nextFrame } from '@/core/time/nextFrame'
import { markLearned } from '@/guides/guideStore'
import { sendAllStudyEvents } from '@/study/data/sync/sendOutbox'
import { keepDraftUntil } from '../../composer/draft/keptDraft'
import { type AnswerDraft, applyChunk, isDataChunk, newAnswer, readChunks } from '../answerStream'
import { openPhotoQuestions, withQuestionLast } from '../lostQuestion'
import { type ChatMessage, findDataPart, lastUserMessage, newMessageId, newRequestId, photosOf } from '../messages'
import { canAskAgain, withPhotos } from '../photoQuestion'
import { threadsStorageKey } from '../recentThreads'
import type { AnswerSpeed } from '../tutorTables'
import {
  hasAnswered,
  hasEnded,
  hasRefused,
  holdsPossession,
  isTextOpen,
  isWhole,
  type RunningAnswer,
  settle,
} from './answerContent'
import { takeDataPart } from './answerEffects'
import { createAutomaticRetry, isConnectionLost } from './automaticRetry'
import { dropSparePhotos, keepPhotos, readKeptPhotos } from './keptPhotos'
import { changeQuestion, makeQuestion, type QuestionBox, repeatedContext, type ZerivuSendInput } from './questions'
import { type ChatTurn, chatRequestBody, type TutorSettings } from './requestBody'
import { withStallWatchdog } from './stallWatchdog'
import { createThreadList, threadFacts } from './threadList'

/** What the tutor's root gives the conversation. */
export interface ChatHost extends TutorSettings {
  box: QuestionBox
  /** The short title of the book that the tutor answers from. */
  bookLabel: string | null
  /** True until the student has chosen a book. */
  needsBook: boolean
  onNeedsBook: () => void
  /** Called with an amount above 0. */
  onCharged: (amount: number) => void
  onAnswered: () => void
}

type ChatStatus = 'ready' | 'submitted' | 'streaming' | 'error'

interface ChatState {
  messages: ChatMessage[]
  status: ChatStatus
  /** Why the last request failed, or null. */
  error: unknown
  /**
   * How the last answer ended, or null while one runs. An answer that only reports an error or too little velmor counts
   * as failed, because the next question would push away the button that asks again.
   */
  lastOutcome: 'answered' | 'failed' | 'stopped' | null
  /** The ids of the questions whose photos are being read from the device. */
  soughtPhotos: readonly string[]
}

/** A request and what has come of its answer. */
interface Run extends RunningAnswer {
  controller: AbortController
  answer: AnswerDraft
  refresh?: ReturnType<typeof setTimeout>
}

/** How often the list is drawn again while an answer streams. */
const refreshMs = 40

/**
 * The conversation with the tutor. It lives outside of React, so that an answer goes on arriving while nothing is
 * drawn. Each question costs the student velmor, which is why a request id is kept until its answer has fully arrived.
 */
export function createChatSession(cache: QueryClient, readHost: () => ChatHost) {
  const store = createStore<ChatState>(() => ({
    messages: [],
    status: 'ready',
    error: null,
    lastOutcome: null,
    soughtPhotos: [],
  }))
  const { getState: read, setState: change } = store
  let run: Run | null = null
  /** Set while a change has yet to be saved. */
  let waiting: Promise<void> | null = null

  const retry = createAutomaticRetry(again)
  const threads = createThreadList({ show, leave, isBusy: () => run !== null })
  threads.showCurrent()

  function show(messages: ChatMessage[], isOpened: boolean) {
    retry.offer(null)
    change({ messages, status: 'ready', error: null, lastOutcome: null })
    // The app was closed before the whole answer had come. It may have been paid for, so the student gets the button for it.
    const last = messages.at(-1)
    const isUnanswered = isOpened && lastUserMessage(messages)?.metadata?.unanswered
    const isLost = isUnanswered && (last!.role === 'user' || isTextOpen(last!))
    if (isLost) change({ status: 'error', error: new Error('The whole answer never came') })
    void bringPhotosBack(messages)
  }

  async function bringPhotosBack(shown: readonly ChatMessage[]) {
    const saved = openPhotoQuestions(shown).filter(({ metadata }) => metadata?.droppedPhotos)
    change({ soughtPhotos: saved.map(({ id }) => id) })
    for (const question of saved) {
      const photos = await readKeptPhotos(question.id)
      const lacksPhotos = ({ id, metadata }: ChatMessage) => id === question.id && metadata?.droppedPhotos
      const { messages, soughtPhotos } = read()
      change({
        messages: photos ? messages.map(one => (lacksPhotos(one) ? withPhotos(one, photos) : one)) : messages,
        soughtPhotos: soughtPhotos.filter(id => id !== question.id),
      })
    }
  }

  /** Saves the conversation as it would stand if the running answer ended now. */
  function record() {
    waiting = null
    const messages = run ? settle(read().messages, run) : read().messages
    const { mode, bookLabel } = readHost()
    threads.record(messages, threadFacts(messages, mode, bookLabel))
  }

  /** Saves once the student sees the change: a weak phone takes most of a second to write a long history. */
  function recordSoon() {
    // In the background there are no frames, and the page may be closed at any moment.
    if (document.hidden) return record()
    waiting ??= nextFrame().then(nextFrame).then(saveWaiting)
    return waiting
  }

  function saveWaiting() {
    if (waiting) record()
  }

  /** Changes the messages of the named conversation, whether or not it is still the one on the screen. */
  function changeMessages(threadId: string, update: (messages: ChatMessage[]) => ChatMessage[]) {
    if (threadId !== threads.store.getState().threadId) return threads.changeOther(threadId, update)
    if (run?.shownId) showAnswer(run)
    const messages = update(read().messages)
    change({ messages })
    if (!run?.shownId) return void recordSoon()
    // The student may have used a card of the answer that is still being written.
    const message = messages.findLast(({ id }) => id === run?.shownId)
    if (message) run.answer = { ...run.answer, message }
  }

  function send(input: ZerivuSendInput) {
    const host = readHost()
    if (host.needsBook && host.mode !== 'counsel') return host.onNeedsBook()
    if (run) return
    const question = makeQuestion(input, host)
    if (!question) return
    trackEvent(input.action === 'quiz' ? 'ai_ask_quiz' : 'ai_ask')
    if (!input.figure) markLearned('ask')
    const stored = start(question.turn, [...read().messages, question.message])
    if (input.reply || input.figure) return
    void keepDraftUntil(stored, question.message.id)
    host.box.clear()
  }

  /** Asks the last question again. If its answer never fully arrived, the server recognises it and doesn't charge. */
  function again() {
    const { messages } = read()
    const question = lastUserMessage(messages)
    if (run || !question || !canAskAgain(messages)) return
    trackEvent('ai_retry')
    const { metadata = {} } = question
    const last = messages.at(-1)!
    // A podcast was made from the answer's form. With the same id only the form would come again.
    const isOpen =
      findDataPart(last, 'podcast') === null &&
      (metadata.unanswered || last === question || findDataPart(last, 'error') !== null)
    const { speed } = readHost()
    repeat(question, (isOpen && metadata.requestId) || newRequestId(), speed && (metadata.speed ?? speed))
  }

  /** Asks an earlier question again, whose answer was lost. The id is that of the last message that belongs to it. */
  function askLost(endId: string) {
    const messages = withQuestionLast(read().messages, endId)
    if (run || !canAskAgain(messages)) return
    change({ messages })
    again()
  }

  /** Asks the last question again for a fuller answer. */
  const deeper = () => askAtSpeed('deep', 'ai_ask_deeper')

  /** Asks a question whose deep answer can't be paid for again, for the cheaper one. */
  const faster = () => askAtSpeed('fast', 'ai_retry')

  function askAtSpeed(speed: AnswerSpeed, event: string) {
    const { messages } = read()
    const question = lastUserMessage(messages)
    if (run || !readHost().speed || !question || !canAskAgain(messages)) return
    trackEvent(event)
    repeat(question, newRequestId(), speed)
  }

  function repeat(question: ChatMessage, requestId: string, wantedSpeed: AnswerSpeed | null) {
    const { metadata = {} } = question
    const { messages } = read()
    const last = messages.at(-1)!
    // A quiz that has arrived isn't bought a second time at once: the tutor first offers another one, with its price.
    const action = findDataPart(last, 'quiz') === null ? metadata.action : undefined
    // A quiz is neither fast nor deep. With a speed, a refused one would be offered for the price of a fast answer.
    const speed = action === 'quiz' ? null : wantedSpeed
    // What the student goes on using stays, and its question is asked below it. With an id that is used again, the same
    // answer comes once more, whole, and takes the place of what there is of it.
    const isKept = requestId !== metadata.requestId && holdsPossession(last)
    const replaced = last.role === 'assistant' && !isKept ? last : null
    const turn: ChatTurn = {
      trigger: isKept ? 'submit-message' : 'regenerate-message',
      action: action ?? 'chat',
      requestId,
      context: repeatedContext(metadata, readHost()),
      speed: speed ?? undefined,
      pick: metadata.pick,
    }
    const before = replaced ? messages.slice(0, -1) : messages
    const asked = isKept
      ? [...changeQuestion(messages, { unanswered: undefined }), { ...question, id: newMessageId() }]
      : before
    const marked = changeQuestion(asked, { requestId, action, ...(speed && { speed }) })
    start(turn, marked, replaced && hasAnswered(replaced) ? replaced : null)
  }

  /** Resolves when the question is stored. Only then it is sent, because it may be charged at once. */
  async function start(turn: ChatTurn, messages: ChatMessage[], replaced: ChatMessage | null = null) {
    const own: Run = { controller: new AbortController(), answer: newAnswer(), shownId: null, replaced }
    run = own
    retry.offer(null)
    const asked = changeQuestion(messages, { unanswered: true })
    change({ messages: asked, status: 'submitted', error: null, lastOutcome: null })
    // A large history keeps the device's storage busy for a second, so the photos go first. The counsellor plans with the
    // tasks that the server knows, so he would plan again whatever is still unsent.
    const isCounsel = readHost().mode === 'counsel'
    await Promise.all([keepPhotos(asked), recordSoon(), isCounsel && sendAllStudyEvents().catch(() => {})])
    if (run === own) void holdPageDuring(request(own, turn))
  }

  async function request(own: Run, turn: ChatTurn) {
    try {
      await withStallWatchdog(own.controller, heard => receive(own, turn, heard))
      if (run === own) finish(own)
    } catch (error) {
      // After a chunk that can't be read, the rest of the answer is of no use.
      own.controller.abort()
      if (run === own) fail(own, error)
    }
  }

  async function receive(own: Run, turn: ChatTurn, heard: (moreMs?: number) => void) {
    const asked = read().messages
    const question = asked.findLastIndex(({ role }) => role === 'user')
    const { threadId } = threads.store.getState()
    const body = JSON.stringify(chatRequestBody(turn, readHost(), asked.slice(0, question + 1), threadId))
    // On a slow line photos take minutes, and the server says nothing before it has them.
    heard(sendingMs(body.length))
    const response = await authedFetch(`${apiBaseUrl}/api/v1/chat`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body,
      signal: own.controller.signal,
    })
    heard()
    if (!response.ok) throw new Error(await response.text())
    if (!response.body) throw new Error('The answer has no body')
    const listen = new TransformStream<Uint8Array, Uint8Array>({
      transform(piece, output) {
        heard()
        output.enqueue(piece)
      },
    })
    for await (const chunk of readChunks(response.body.pipeThrough(listen))) {
      // The student has stopped this answer or opened another conversation.
      if (run !== own) return
      own.answer = applyChunk(own.answer, chunk)
      // The card of a refused question waits for the wallet, so the wallet is asked for before the card is drawn.
      if (isDataChunk(chunk)) takeDataPart(chunk, cache, readHost().onCharged)
      if (!own.shownId) showAnswer(own)
      else own.refresh ??= setTimeout(showAnswer, refreshMs, own)
    }
    const { message } = own.answer
    // A proxy that loses the server may end the answer as if it were complete.
    const isLost = !hasAnswered(message) || (isTextOpen(message) && !hasEnded(message))
    if (isLost && !hasRefused(message)) throw new ApiError(0, null, offlineText)
  }

  function showAnswer(own: Run) {
    clearTimeout(own.refresh)
    own.refresh = undefined
    const { message } = own.answer
    const { messages } = read()
    const index = messages.findLastIndex(({ id }) => id === own.shownId)
    own.shownId = message.id
    change({ messages: index < 0 ? [...messages, message] : messages.with(index, message), status: 'streaming' })
  }

  /** Ends the run. Its answer stays in the list as far as it has come. */
  function end(own: Run, unanswered: true | undefined, state: Partial<ChatState>) {
    if (own.shownId) showAnswer(own)
    const messages = settle(read().messages, own)
    run = null
    change({ messages: changeQuestion(messages, { unanswered }), ...state })
    // The card of a refused question asks again by itself, but only if its message ends the saved conversation.
    const saved = hasRefused(own.answer.message) ? record() : recordSoon()
    if (messages.some(message => photosOf(message).length)) Promise.resolve(saved).then(dropSparePhotos)
  }

  function finish(own: Run) {
    const { message } = own.answer
    const unanswered = findDataPart(message, 'error') !== null || undefined
    end(own, unanswered, { status: 'ready', lastOutcome: hasRefused(message) ? 'failed' : 'answered' })
    trackEvent('ai_answer_done')
    readHost().onAnswered()
  }

  function fail(own: Run, error: unknown) {
    notifyLocalChange('wallet')
    const isLineBroken = isConnectionLost(error)
    // The student has the whole answer, or was told why there is none, and needs no notice of a failure.
    if (hasRefused(own.answer.message) || (isLineBroken && isWhole(own.answer.message))) return finish(own)
    end(own, true, { status: 'error', error, lastOutcome: 'failed' })
    const { name, message } = Object(error) as Partial<Error>
    setTelemetryTag('ai_fail', `${name}: ${message}`.replace(/\s+/g, ' ').trim().slice(0, 80))
    trackImportantEvent('ai_error')
    if (isLineBroken && !hasEnded(own.answer.message)) {
      retry.offer(lastUserMessage(read().messages)?.metadata?.requestId)
    }
  }

  /** Ends the running answer, because another conversation takes its place. */
  function leave() {
    if (!run) return saveWaiting()
    const own = run
    // The server may keep the connection open for a while after the last word.
    if (isWhole(own.answer.message)) finish(own)
    else end(own, true, { status: 'ready', lastOutcome: 'stopped' })
    saveWaiting()
    own.controller.abort()
    // The question may have been charged, but its cost comes at the end of an answer.
    notifyLocalChange('wallet')
  }

  /** The student wants no more of the answer. With its text closed, it isn't reported as broken off later. */
  function stop() {
    if (run) run.answer = applyChunk(run.answer, { type: 'finish-step' })
    leave()
  }

  /** Follows the page, its network and the app's other windows. Returns its cleanup. */
  function watch() {
    // The page may be closed without another word, so what has arrived of an answer is saved now.
    const saveAnswer = () => {
      if (!run) return saveWaiting()
      if (run.shownId) showAnswer(run)
      record()
    }
    const saveIfHidden = () => document.hidden && saveAnswer()
    const adopt = ({ key }: StorageEvent) => {
      if (key !== threadsStorageKey) return
      saveWaiting()
      threads.adopt()
    }
    document.addEventListener('visibilitychange', saveIfHidden)
    window.addEventListener('pagehide', saveAnswer)
    window.addEventListener('storage', adopt)
    const stopRetries = retry.watch()
    return () => {
      document.removeEventListener('visibilitychange', saveIfHidden)
      window.removeEventListener('pagehide', saveAnswer)
      window.removeEventListener('storage', adopt)
      stopRetries()
      leave()
    }
  }

  return { store, threads, changeMessages, send, again, askLost, deeper, faster, stop, watch }
}
