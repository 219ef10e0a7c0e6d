import { useRef, useState } from 'react'
import { setTelemetryTag, trackEvent } from '@/core/telemetry/telemetry'
import type { WalletPillsHandle } from '@/economy/widgets/WalletPills'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { fasterPrice } from '../../actions/velmorOut/velmorOutRules'
import { findDataPart, lastUserMessage, messageText } from '../../chat/messages'
import type { TutorMode } from '../../chat/tutorTables'
import { useZerivuChat, type ZerivuSendInput } from '../../chat/useZerivuChat'
import { canSendBox, hasContent } from '../../composer/composerRules'
import { composerPlaceholder } from '../../composer/composerTexts'
import { useKeptDraft } from '../../composer/draft/useKeptDraft'
import { pageOnly, useComposerBox } from '../../composer/useComposerBox'
import type { ZerivuProps } from '../../entry/tutorProps'
import { setMode } from '../../settings/tutorSettings'
import type { ZerivuPanel } from '../panels/ZerivuPanels'
import { useTutorBook } from './book/useTutorBook'
import { useOpenTutor } from './opening/useOpenTutor'
import { useResume } from './opening/useResume'
import { useTutorAsks } from './opening/useTutorAsks'
import { useCounselStarts } from './useCounselStarts'
import { useFieldWriter } from './useFieldWriter'
import { useQueuedSend } from './useQueuedSend'
import { useTutorChoices } from './useTutorChoices'
import { useTutorPrices } from './useTutorPrices'

const panelEvents = {
  history: 'ai_history_open',
  book: 'ai_book_open',
  teacher: 'ai_tone_open',
  actions: 'ai_actions_open',
  goal: 'ai_goal_open',
}

/** Everything that the parts of the tutor's sheet share: its conversation, its composer and its choices. */
export function useTutor(props: ZerivuProps) {
  const { open, draft, quote, books } = props
  const choices = useTutorChoices()
  const { counsel, hasModes } = choices
  const book = useTutorBook({ books, areBooksKnown: props.areBooksKnown, counsel })
  const { needsBook } = book
  const prices = useTutorPrices(open)

  const field = useRef<HTMLTextAreaElement>(null)
  const pills = useRef<WalletPillsHandle>(null)
  const hasNewAnswer = useRef(false)
  const [panel, setPanel] = useState<ZerivuPanel>(null)
  const [notice, setNotice] = useState<string | null>(null)

  const box = useComposerBox({ ...props, field, bookId: book.id, onFileError: setNotice })
  useKeptDraft(box)
  const write = useFieldWriter(field, box.setText)
  const prepare = useFieldWriter(field, box.prepare)
  const chat = useZerivuChat({
    ...choices,
    box,
    bookLabel: book.label,
    needsBook,
    onNeedsBook: () => setPanel('book'),
    onCharged: amount => pills.current?.spend(amount),
    onAnswered() {
      if (open) hasNewAnswer.current = true
    },
  })
  const { messages, busy, threads } = chat
  const last = messages.at(-1)
  const { needed } = Object(last?.role === 'assistant' && findDataPart(last, 'velmor-out')) as { needed?: unknown }
  const isRefused = typeof needed === 'number'
  /** What the refused question costs with a fast answer. Null if there is no cheaper one. */
  const fastCost = isRefused && choices.speed ? fasterPrice(lastUserMessage(messages), needed, prices.costs) : null
  /** The last question could not be paid for, and still can't. */
  const blocked = isRefused && prices.available < (fastCost ?? needed)

  /** Sends a question that the student chose instead of writing it. What stands in the composer stays there. */
  const send = useLatestCallback((question: ZerivuSendInput) => {
    const written = question.reply || question.figure ? '' : box.text
    chat.send(question)
    if (written.trim()) box.setText(written)
  })
  const canSend = canSendBox(box, { blocked, needsBook })
  const queue = useQueuedSend({
    chat,
    isUnanswered: last?.role === 'user',
    threadId: threads.threadId,
    hasContent: hasContent(box),
    isReading: box.reading > 0,
    canSend,
    send: chosen => (chosen ? send(chosen) : chat.send({ text: box.text })),
  })
  /** While a question is being answered, a second tap on the button that has asked it asks nothing new. */
  const isBeingAnswered = (text: string) => {
    const asked = busy && lastUserMessage(messages)
    return asked ? messageText(asked) === text.trim() : false
  }
  /** A quiz can be used at any time, so its question may have to wait. */
  const askFromCard = useLatestCallback((question: ZerivuSendInput) => {
    if (blocked) setNotice(composerPlaceholder({ blocked, counsel, needsBook, modes: hasModes }))
    else if (!isBeingAnswered(question.text)) queue.submit(question)
  })
  const startNew = useLatestCallback(() => {
    threads.startNew()
    box.setScope(pageOnly)
    setPanel(null)
  })
  const openPanel = useLatestCallback((next: NonNullable<ZerivuPanel>) => {
    trackEvent(panelEvents[next])
    setPanel(next)
  })
  const switchMode = useLatestCallback((mode: TutorMode) => {
    if (mode === choices.mode) return
    trackEvent(`ai_mode_${mode}`)
    setTelemetryTag('ai_mode', mode)
    chat.stop()
    if (messages.length) threads.startNew()
    setMode(mode)
    setPanel(null)
    box.setScope({})
  })
  /** Opens the book where the chapter or the lesson begins. */
  const openTopic = useLatestCallback((topicId: string | undefined) => {
    const topic = props.topics.find(({ id }) => id === topicId)
    if (topic && topic.pageStart !== null) props.onOpenPrintedPage(topic.pageStart, topic.resourceId)
  })
  const counselStarts = useCounselStarts({
    goal: choices.goal,
    send: text => send({ text }),
    prepare,
    openGoals: () => openPanel('goal'),
  })
  const closePanel = useLatestCallback(() => {
    setPanel(null)
    counselStarts.drop()
  })

  useOpenTutor({
    open,
    needsBook,
    draft,
    quote,
    field,
    setPanel,
    takeAnswered() {
      const isNew = hasNewAnswer.current
      hasNewAnswer.current = false
      return isNew
    },
  })
  useResume({
    newChatKey: props.newChatKey,
    lessonKey: props.lessonKey,
    isReady: props.isBookSelected,
    bookLabel: book.label,
    modes: hasModes,
    busy,
    threads,
    startNew,
  })
  useTutorAsks({
    open,
    isReady: props.isBookSelected,
    ask: props.ask,
    onAskTaken: props.onAskTaken,
    modes: hasModes,
    busy,
    isBeingAnswered,
    needsBook,
    box,
    send,
    startNew,
  })

  return {
    ...{
      props,
      choices,
      book,
      prices,
      field,
      pills,
      box,
      write,
      prepare,
      chat,
      blocked,
      // A refused second answer leaves the first one in place, which a fast one would only repeat.
      fastCost: messages.at(-2)?.role === 'user' ? fastCost : null,
      canSend,
      send,
      askFromCard,
      queue,
    },
    ...{ startNew, switchMode, openTopic },
    ...{ panel, setPanel, openPanel, closePanel, notice, setNotice, counselStarts },
    lastAnswer: messages.findLast(({ role }) => role === 'assistant'),
  }
}

export type Tutor = ReturnType<typeof useTutor>
