import { isAmbientRest } from '../env/signals'

/** In the order in which they are played; each as long as its animations in Logo.module.css. */
const moments = [
  { name: 'wave', lengthMs: 1400 },
  { name: 'flow', lengthMs: 1600 },
  { name: 'orbit', lengthMs: 1900 },
  { name: 'drop', lengthMs: 1800 },
  { name: 'ignite', lengthMs: 1400 },
] as const

export type LogoMoment = (typeof moments)[number]['name']

export type LogoTiming = {
  /** Where the counting begins: the first moment is the one after it. */
  start: number
  /** Delay before the first moment, in ms. */
  first: number
  /** Pause after each moment, in ms. */
  rest: number
}

/** Plays a moment from time to time while the logo can be seen, and one at each tap. */
export function playLogoMoments(logo: Element, timing: LogoTiming, show: (moment: LogoMoment | null) => void) {
  let count = timing.start
  let timer: ReturnType<typeof setTimeout>
  let playing = false
  let queued = false

  const attemptIn = (delayMs: number, forced = false) => {
    clearTimeout(timer)
    timer = setTimeout(() => attempt(forced), delayMs)
  }

  const attempt = (forced: boolean) => {
    if (!forced && !canBeSeen(logo)) return attemptIn(timing.rest)
    count += 1
    const moment = moments[count % moments.length]!
    playing = true
    show(moment.name)
    timer = setTimeout(() => {
      playing = false
      show(null)
      if (queued) attemptIn(60, true)
      else attemptIn(timing.rest)
      queued = false
    }, moment.lengthMs)
  }

  attemptIn(timing.first)
  return {
    tap() {
      if (playing) queued = true
      else attemptIn(0, true)
    },
    stop() {
      clearTimeout(timer)
      show(null)
    },
  }
}

function canBeSeen(logo: Element) {
  if (document.hidden || isAmbientRest()) return false
  const { left, top, width, height } = logo.getBoundingClientRect()
  return logo.contains(document.elementFromPoint(left + width / 2, top + height / 2))
}
