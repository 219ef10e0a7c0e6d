import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { appVersion } from '@/core/appVersion'
import { brandInfo } from '@/core/brand'
import { toPersianDigits } from '@/core/format/persian'
import { BurningMark } from '@/ui/brand/BurningMark'
import { burningMarkVideo } from '@/ui/brand/brandVideo'
import { markSplashDone } from '@/ui/env/splashDone'
import { moveMs, nextShown, rollPercent, slideFill } from './splashMotion'

const percents = Array.from({ length: 101 }, (_, percent) => `${toPersianDigits(percent)}٪`)

const tickMs = 150
const leastMoveGapMs = 450
const fullMs = 320
const leastShownMs = 1200
const leaveMs = 560
const longestWaitMs = 120_000

const phaseClasses = {
  playing: 'study-splash',
  full: 'study-splash is-full',
  leaving: 'study-splash is-full is-leaving',
}

interface LaunchSplashProps {
  readProgress: () => number
  label: string
  ready: boolean
}

/**
 * The build renders this splash into every static page, so it shows before any script runs. Its styles are in
 * splash.css, which is inlined in the page too.
 */
export function LaunchSplash({ readProgress, label, ready }: LaunchSplashProps) {
  const [phase, setPhase] = useState<keyof typeof phaseClasses | 'gone'>('playing')
  const bar = useRef<HTMLDivElement>(null)
  const fill = useRef<HTMLDivElement>(null)
  const digits = useRef<HTMLDivElement>(null)
  const tickNow = useRef<() => void>(undefined)
  const isReady = useEffectEvent(() => ready)
  const progress = useEffectEvent(readProgress)

  useEffect(() => {
    // The device may set its clock during the start, which must not keep the splash up.
    const start = performance.now()
    let shown = 0
    let movedAt = Number.NEGATIVE_INFINITY
    let fullAt = Number.POSITIVE_INFINITY

    const move = (now: number, forced: boolean) => {
      if (!forced && now - movedAt < leastMoveGapMs) return
      const next = forced ? 1 : nextShown(shown, progress())
      if (next === shown) return
      const percent = Math.round(next * 100)
      slideFill(fill.current!, next)
      if (percent !== Math.round(shown * 100)) {
        rollPercent(digits.current!, percent)
        bar.current!.setAttribute('aria-valuenow', String(percent))
      }
      shown = next
      movedAt = now
      if (shown === 1) fullAt = now + moveMs
    }

    let timer: ReturnType<typeof setTimeout> | undefined
    const tick = () => {
      clearTimeout(timer)
      const now = performance.now()
      move(now, isReady() || now - start > longestWaitMs)
      const leaveAt = Math.max(fullAt + fullMs, start + leastShownMs)
      if (now >= fullAt) setPhase('full')
      if (now >= leaveAt) {
        setPhase('leaving')
        markSplashDone()
        tickNow.current = undefined
        timer = setTimeout(() => setPhase('gone'), leaveMs)
        return
      }
      // Once the bar fills, nothing else moves, and the student only waits for the next of these two moments.
      const due = now < fullAt ? fullAt : leaveAt
      timer = setTimeout(tick, Number.isFinite(due) ? due - now : tickMs)
    }
    tickNow.current = tick
    tick()
    return () => clearTimeout(timer)
  }, [])

  // A student who waits for the app gains the rest of a tick.
  useEffect(() => {
    if (ready) tickNow.current?.()
  }, [ready])

  if (phase === 'gone') return null
  return (
    <div className={phaseClasses[phase]} dir="rtl" aria-busy={!ready}>
      <div className="splash-center">
        <BurningMark size={150} video={burningMarkVideo} />
        <div className="splash-name">ولمور</div>
      </div>
      <div className="splash-bottom">
        <div className="splash-status" role="status" aria-live="polite">
          <span className="splash-label" key={label}>
            {label}
          </span>
        </div>
        <div
          className="splash-bar"
          ref={bar}
          dir="ltr"
          role="progressbar"
          aria-label="بارگذاری ولمور"
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={0}
        >
          <div className="splash-track" />
          <div className="splash-fill" ref={fill}>
            <div className="splash-paint">
              <div className="splash-shine" />
            </div>
            <div className="splash-spark" />
          </div>
        </div>
        <div className="splash-percent" aria-hidden>
          <div className="splash-digits" ref={digits} dir="rtl">
            {percents.map(percent => (
              <span key={percent}>{percent}</span>
            ))}
          </div>
        </div>
        <div className="splash-meta">
          <a className="splash-link" href={brandInfo.website} target="_blank" rel="noopener noreferrer" dir="ltr">
            {new URL(brandInfo.website).host}
          </a>
          <span>•</span>
          <span>نسخهٔ {toPersianDigits(appVersion)}</span>
        </div>
      </div>
    </div>
  )
}
