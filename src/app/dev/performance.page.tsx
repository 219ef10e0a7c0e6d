/*
 * Fills the conversation log with generated messages and lets a button append a question whose
 * answer grows in steps, to load rendering in the way a streamed reply would. The message list and
 * the growing flag are the page's state; the log's remaining props are fixed values or empty
 * callbacks.
 */
import { useState } from 'react'
import { wait } from '@/core/time/wait'
import { Button } from '@/ui/controls/Button'
import type { ChatMessage } from '@/zerivu/chat/messages'
import { ConversationLog } from '@/zerivu/log/ConversationLog'

const sentence = 'این یک پاسخ آزمایشی با طول متغیر برای سنجش رندر پیام‌هاست. '
const growSteps = 18
const growMs = 90

const question = (id: string, text: string): ChatMessage => ({ id, role: 'user', parts: [{ type: 'text', text }] })
const answer = (id: string, text: string): ChatMessage => ({ id, role: 'assistant', parts: [{ type: 'text', text }] })

/**
 * Even indexes are questions and odd ones answers. An answer repeats the sentence 2 to 10 times
 * depending on its index: index 1 gives 3 repeats, index 17 gives 10.
 */
const performanceFixtureMessages = Array.from({ length: 200 }, (_, index) =>
  index % 2
    ? answer(`fixture-${index}`, `پاسخ ${index}: ${sentence.repeat(2 + (index % 9))}`)
    : question(`fixture-${index}`, `سؤال آزمایشی ${index}`),
)

const nothing = () => {}
const never = () => false
const noCards = () => null

/** A long conversation to measure the tutor's log with. ?count= says how many of the 200 messages it begins with. */
export default function PerformancePage() {
  // A missing parameter gives 200, and a larger number still yields 200 because slice stops at the
  // end. Text that is not a number becomes NaN, which slice treats as 0, so the log starts empty.
  const count = Number(new URLSearchParams(location.search).get('count') ?? 200)
  const [messages, setMessages] = useState(performanceFixtureMessages.slice(0, count))
  const [isGrowing, setIsGrowing] = useState(false)

  async function addAnswer() {
    // A run adds two messages, so the length differs at the next press and the ids stay distinct:
    // added-200 first, then added-202.
    const id = `added-${messages.length}`
    // The loop builds on this fixed list and not on the state, so each step replaces the growing
    // answer under the same id instead of adding another.
    const asked = [...messages, question(`${id}-question`, 'سؤال آزمایشی تازه')]
    setIsGrowing(true)
    setMessages(asked)
    // Eighteen steps of 90 ms take at least 1620 ms. Until the first one lands the last message is
    // the question, which is what makes waiting true.
    for (let step = 1; step <= growSteps; step++) {
      await wait(growMs)
      setMessages([...asked, answer(id, sentence.repeat(step))])
    }
    setIsGrowing(false)
  }

  return (
    <div className="relative h-dvh overflow-clip bg-bg">
      <ConversationLog
        messages={messages}
        busy={isGrowing}
        waiting={isGrowing && messages.at(-1)?.role === 'user'}
        lost={false}
        lostError={null}
        freeNote={false}
        needsBook={false}
        welcome={null}
        studentName="سارا"
        deeper={null}
        cardsFor={noCards}
        canOpenSource={never}
        onOpenSource={nothing}
      />
      <Button className="absolute inset-x-4 bottom-4" disabled={isGrowing} onClick={addAnswer}>
        افزودن پاسخ آزمایشی
      </Button>
    </div>
  )
}
