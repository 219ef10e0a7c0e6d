import { createEmitter } from '@/core/emitter'

// A note is written whole. A window that went on from an old version, even only to move its pin, would overwrite what
// the student has written in another one. So the windows tell each other of their writes.

type Message = 'opened' | 'here' | { bookIds: string[] }

const writes = createEmitter<string>()
const channel = typeof BroadcastChannel === 'undefined' ? null : new BroadcastChannel('velmor-notes')
const post = (message: Message) => channel?.postMessage(message)
let hasHeardAnother = false

channel?.addEventListener('message', ({ data }: MessageEvent<Message>) => {
  hasHeardAnother = true
  if (data === 'opened') post('here')
  else if (data !== 'here') for (const bookId of data.bookIds) writes.emit(bookId)
})
post('opened')

export const tellOtherWindows = (bookIds: string[]) => post({ bookIds })

/** The listener gets the id of each book whose notes another window has written. Returns its cleanup. */
export const watchOtherWindows = writes.subscribe

/** Returns true if no other window has had notes open since this one loaded them. */
export const isOnlyWindow = () => !hasHeardAnother
