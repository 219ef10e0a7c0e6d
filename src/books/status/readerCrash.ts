import { useEffect } from 'react'
import { z } from 'zod'
import { create } from 'zustand'
import { readStored, readText, removeStored, writeStored, writeText } from '@/core/storage/localStore'
import { minuteMs } from '@/core/time/durations'

// A phone with little memory may end the app while a book is open. A mark on the device tells so at the next start:
// it exists only while a book is open and seen. Books are then opened in a lighter form from there on.

const markKey = 'velmor.reader-open:v1'
const lightKey = 'velmor.reader-light:v1'
/** Held by every window with an open book. It goes with the window, however that ends. */
const lockName = 'velmor-reader-open'
const markLifeMs = 30 * minuteMs
const refreshMs = 60_000

const markSchema = z.object({ bookId: z.string(), at: z.number(), light: z.unknown() })

interface ReaderCrash {
  bookId: string
  /** The book was open in its light form already. */
  light: boolean
}

interface ReaderLightStore {
  light: boolean
  notice: ReaderCrash | null
  showNotice: (crash: ReaderCrash) => void
  closeNotice: () => void
}

export const useReaderLightStore = create<ReaderLightStore>()(set => ({
  light: readText(lightKey) === '1',
  notice: null,
  showNotice: notice => set({ notice }),
  closeNotice: () => set({ notice: null }),
}))

let lastCrash: Promise<ReaderCrash | null> | undefined

/** Looks once per page load, before this page leaves a mark of its own. */
const readReaderCrash = () => (lastCrash ??= findCrash(Date.now()))

async function findCrash(now: number): Promise<ReaderCrash | null> {
  const mark = readStored(markKey, markSchema)
  // A mark beside an open book is that book's: another window is reading.
  if (await isBookOpenElsewhere()) return null
  removeStored(markKey)
  if (!mark || mark.at > now || now - mark.at > markLifeMs) return null
  return { bookId: mark.bookId, light: mark.light === true }
}

async function isBookOpenElsewhere() {
  const locks = await navigator.locks?.query().catch(() => null)
  return Boolean(locks?.held?.some(lock => lock.name === lockName))
}

/** The crash that ended the app last time, told once: the student gets a notice, and books open light from now on. */
export async function takeReaderCrash(): Promise<ReaderCrash | null> {
  const crash = await readReaderCrash()
  if (!crash) return null
  lastCrash = Promise.resolve(null)
  writeText(lightKey, '1')
  useReaderLightStore.setState({ light: true, notice: crash })
  return crash
}

/** Run by the reader while a book is open. */
export function useReaderOpenGuard(bookId: string | null, light: boolean) {
  useEffect(() => {
    if (!bookId) return
    let stop = () => {}
    let closed = false
    readReaderCrash().then(() => {
      if (!closed) stop = markReaderOpen(bookId, light)
    })
    return () => {
      closed = true
      stop()
    }
  }, [bookId, light])
}

function markReaderOpen(bookId: string, light: boolean) {
  const unmark = () => removeStored(markKey)
  const mark = () => {
    if (!document.hidden) writeStored(markKey, { bookId, at: Date.now(), light })
  }
  const follow = () => (document.hidden ? unmark() : mark())

  let release = () => {}
  const closed = new Promise<void>(resolve => {
    release = resolve
  })
  navigator.locks?.request(lockName, { mode: 'shared' }, () => closed).catch(() => {})
  mark()
  const timer = setInterval(mark, refreshMs)
  document.addEventListener('visibilitychange', follow)
  window.addEventListener('pagehide', unmark)
  return () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', follow)
    window.removeEventListener('pagehide', unmark)
    unmark()
    release()
  }
}
