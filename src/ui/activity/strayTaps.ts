import { useLayoutEffect, useRef, useState } from 'react'
import { clamp } from '@/core/clamp'

// A stray tap was meant for what has lain under the finger before: it is the second half of a double tap, or a weak phone
// has handled it late. It must neither use nor undo what has come since.

/** Two taps that are further apart are meant for two things. */
const doubleTapMs = 400
const doubleTapPx = 30
/** Nobody taps again in the same place because of something that has been there for less than this. */
const noticeMs = 200
/** What can't be taken back has to be there for this long, so that it can have been read. */
export const readingMs = 700
/** Also on the weakest phone, who taps half a second after she has seen something means it. */
const mostLateMs = 300

let press = {
  timeStamp: 0,
  clientX: 0,
  clientY: 0,
  /** It was made in the same place as the one before, however long ago that was. */
  isRepeated: false,
  /** When the first of several quick presses in this place was made. */
  since: 0,
}

export type Place = Pick<PointerEvent, 'clientX' | 'clientY'>
export const isNear = (a: Place, b: Place) => Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY) < doubleTapPx

export const lastPress = () => press

const early = { capture: true }
// The event's own count of taps can't be used, because it is always 1 on iPhones.
window.addEventListener(
  'pointerdown',
  ({ timeStamp, clientX, clientY }) => {
    const isRepeated = isNear({ clientX, clientY }, press)
    const isQuick = isRepeated && timeStamp - press.timeStamp < doubleTapMs
    press = { timeStamp, clientX, clientY, isRepeated, since: isQuick ? press.since : timeStamp }
  },
  early,
)

export interface Arrival {
  /** When it was painted, which takes a weak phone up to half a second. Until then no tap is meant for it. */
  paintedAt: number
  /** From when on a second tap in the same place is meant for it, if it is a sheet or a row that has moved there. */
  noticedAt: number
}

export const longAgo: Arrival = { paintedAt: 0, noticedAt: 0 }
const never = Number.POSITIVE_INFINITY
let rendered: Arrival | null = null

/** Notes that something new has been rendered. A screen can have a hundred buttons, and all that come at once share this. */
export function arrive() {
  if (rendered) return rendered
  const arrival = { paintedAt: never, noticedAt: never }
  rendered = arrival
  queueMicrotask(() => {
    rendered = null
  })
  requestAnimationFrame(() => {
    arrival.paintedAt = performance.now()
  })
  return arrival
}

/** A quick phone shows a sheet within this time, and the student notices it all the sooner. */
const quickDrawingMs = 100
/** As long as its frames take longer, a phone is still drawing. */
const slowFrameMs = 50

/** A sheet is put below the screen first. It begins to slide with its third frame, or later on a weak phone. */
function whenSliding(note: (now: number) => void) {
  let count = 0
  let last = performance.now()
  function next() {
    const now = performance.now()
    const isSlow = now - last > slowFrameMs
    last = now
    count++
    if (count < 3 || (isSlow && count < 8)) requestAnimationFrame(next)
    else note(now)
  }
  requestAnimationFrame(next)
}

type Click = Pick<UIEvent, 'detail'>
type Stake = 'final' | 'sudden'

function isStray({ detail }: Click, { paintedAt, noticedAt }: Arrival, isSudden = false) {
  // Keys and screen readers press what has the focus, wherever it lies.
  if (detail === 0) return false
  if (press.since <= paintedAt && press.timeStamp - paintedAt < doubleTapMs) return true
  return (press.isRepeated || isSudden) && press.timeStamp < noticedAt
}

/** Returns a function that tells whether a click was made in the place of the last tap before the component was there. */
export function useOpeningTap() {
  const [opening] = useState(() => press)
  return ({ detail }: Click) => detail > 0 && isNear(press, opening)
}

/**
 * For something that comes, or changes its meaning, where the student may just have tapped. Returns a function that tells
 * whether a click on it is a stray tap. `what` changes whenever there is something new.
 *
 * What can't be taken back is `final`: it takes no second tap in the same place until it can have been read. If it also
 * comes by itself, it is `sudden`: it may meet a tap that was on its way to something else, so it takes none until then.
 */
export function useStrayTap(what?: unknown) {
  const last = useRef(longAgo)
  useLayoutEffect(() => {
    last.current = arrive()
  }, [what])
  return (click: Click, stake?: Stake) => {
    const { paintedAt } = last.current
    return isStray(click, { paintedAt, noticedAt: paintedAt + (stake ? readingMs : noticeMs) }, stake === 'sudden')
  }
}

/** When something has last come under the finger anywhere: a sheet has opened or closed, or a row has left its list. */
let lastMove = longAgo

/** Notes that something moves under the finger. If what comes there can't be taken back, the move is `final`. */
export function noteMove(stake?: 'final') {
  const move = arrive()
  lastMove = move
  const renderedAt = performance.now()
  whenSliding(now => {
    move.noticedAt = now + (stake ? readingMs : noticeMs) + clamp(now - renderedAt - quickDrawingMs, 0, mostLateMs)
  })
}

window.addEventListener(
  'click',
  event => {
    if (!isStray(event, lastMove)) return
    event.preventDefault()
    event.stopPropagation()
  },
  early,
)

/** For a sheet. Keeps stray taps from it when it opens, and from what lies below it when a tap has closed it. */
export function useSheetTaps(open: boolean) {
  useLayoutEffect(() => {
    if (!open) return
    const openedAt = performance.now()
    noteMove()
    return () => {
      // A sheet that Back has closed leaves nothing new, so the next tap is meant, however soon it comes.
      if (press.timeStamp > openedAt) noteMove()
      else lastMove = longAgo
    }
  }, [open])
}

/**
 * For a button that takes its own row out of a list at once. Whatever moves into its place, which may also lie outside the
 * list, doesn't get the second half of a double tap.
 */
export const takingRow = (take: () => void, stake?: 'final') => () => {
  noteMove(stake)
  take()
}
