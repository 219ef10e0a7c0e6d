import { useEffect, useId, useLayoutEffect, useRef, useState } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import type { AnswerSteps } from '../answerParts'
import { glideUp } from './glideUp'
import { StepMark } from './StepMark'
import css from './steps.module.css'

/** For how long the finished steps stay open. */
const openAfterDoneMs = 1600

/** What the tutor does, or did, before it answered. The panel opens while it works. */
export function ThinkingSteps({ steps, live }: { steps: AnswerSteps; live: boolean }) {
  const isWorking = live && !steps.done
  const isHalted = !live && !steps.done
  const [isOpen, setIsOpen] = useState(isWorking)
  const [hasWorked, setHasWorked] = useState(isWorking)
  if (isWorking && !hasWorked) {
    setHasWorked(true)
    setIsOpen(true)
  }
  const mayClose = hasWorked && steps.done
  useEffect(() => {
    if (!mayClose) return
    const timer = setTimeout(() => setIsOpen(false), openAfterDoneMs)
    return () => clearTimeout(timer)
  }, [mayClose])

  const listId = useId()
  const { panel, body } = useCollapse(isOpen)
  const seconds = useWorkingSeconds(steps.startedAt, isWorking)
  const title = isWorking ? steps.title || 'دارم فکر می‌کنم' : isHalted ? 'نیمه‌کاره ماند' : 'فکر کردم'
  return (
    <section ref={panel} className={css.panel} data-open={isOpen || undefined} data-working={isWorking || undefined}>
      <button
        type="button"
        aria-expanded={isOpen}
        aria-controls={listId}
        onClick={() => setIsOpen(!isOpen)}
        className="flex min-h-10 max-w-full items-center gap-2 text-[13.5px] text-mut"
      >
        <span className="truncate font-bold">{title}</span>
        {live && <span className="shrink-0 text-faint tabular-nums">{toPersianDigits(seconds)} ثانیه</span>}
        <Icon name="chev" size={15} className={css.chevron} />
      </button>
      <div ref={body} className={css.body} inert={!isOpen}>
        <ol id={listId} className={css.list}>
          {steps.steps.map(({ id, label, status }) => {
            const shown = isHalted && status === 'active' ? 'halted' : status
            return (
              <li key={id} data-status={shown}>
                <StepMark status={shown} data-spark-step={isWorking && status === 'active' ? 'active' : undefined} />
                <span>{label}</span>
              </li>
            )
          })}
        </ol>
      </div>
    </section>
  )
}

function useWorkingSeconds(startedAt: number, isWorking: boolean) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (!isWorking) return
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isWorking])
  return Math.max(1, Math.round((now - startedAt) / 1000))
}

/** Lets what stands below glide up when the panel closes. */
function useCollapse(isOpen: boolean) {
  const panel = useRef<HTMLElement>(null)
  const body = useRef<HTMLDivElement>(null)
  const openHeight = useRef(0)
  useEffect(() => {
    if (!isOpen) return
    const observer = new ResizeObserver(() => {
      openHeight.current = body.current?.offsetHeight ?? 0
    })
    observer.observe(body.current!)
    return () => observer.disconnect()
  }, [isOpen])
  useLayoutEffect(() => {
    if (!isOpen && openHeight.current > 0) glideUp(panel.current!, body.current!, openHeight.current)
  }, [isOpen])
  return { panel, body }
}
