import { z } from 'zod'
import { withWebLock } from '@/core/lock/webLock'
import { readStored, writeStored } from '@/core/storage/localStore'
import { wait } from '@/core/time/wait'
import { readThreads } from '../../chat/threads'

// A question that the student couldn't pay for asks itself again when the velmor has come. That spends velmor without a
// tap, so it has to happen once, however many windows show the conversation.

const guardMs = 15_000
/** A window sees what another one has stored only a moment later. */
const otherWindowsMs = 60
const storageKey = 'study-ai-asked-again:v1'
const mostRemembered = 30

/** When a card of this page last asked by itself. */
let lastAutoAskAt = 0

/**
 * Returns true if the card of this message may ask by itself now. It may do so once, not within 15 s of another card,
 * and only while its message is the end of the saved conversation: another window may have gone on with it.
 */
export function claimAutoAsk(messageId: string): Promise<boolean> {
  const claim = async () => {
    const asked = readStored(storageKey, z.array(z.string())) ?? []
    const isEnd = readThreads().some(({ messages }) => messages.at(-1)?.id === messageId)
    if (Date.now() - lastAutoAskAt < guardMs || !isEnd || asked.includes(messageId)) return false
    // Without the mark a reload could ask again, so then it is left to the student.
    if (!writeStored(storageKey, [...asked, messageId].slice(-mostRemembered))) return false
    lastAutoAskAt = Date.now()
    await wait(otherWindowsMs)
    return true
  }
  return withWebLock('velmor.tutor.ask-again', claim, 5000)
}
