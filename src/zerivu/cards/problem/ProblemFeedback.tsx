import { type ReactNode, useEffect, useRef } from 'react'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'
import { CardText } from '../CardText'
import teach from '../teach.module.css'
import type { Problem } from './useProblem'

const tones = {
  ok: { icon: 'check', box: 'bg-brand-quiet', lead: 'text-brand-text' },
  partial: { icon: 'minus', box: 'bg-gold-quiet', lead: 'text-gold-text' },
  no: { icon: 'x', box: 'bg-danger-quiet', lead: 'text-danger' },
} as const

/** What is said of an answer. */
export function Feedback({ tone, lead, children }: { tone: keyof typeof tones; lead: string; children: ReactNode }) {
  const { icon, box, lead: color } = tones[tone]
  return (
    <div
      role="status"
      data-tone={tone}
      className={mergeClassNames('flex gap-2.5 rounded-vm-lg px-3 py-2.5 text-[14px] leading-7', box)}
    >
      <Icon name={icon} size={17} strokeWidth={3} className={mergeClassNames('mt-1.5 shrink-0', color)} />
      <p className="min-w-0">
        <b className={mergeClassNames('font-extrabold', color)}>{lead}</b> {children}
      </p>
    </div>
  )
}

/** The answer is being judged, could not be judged, or was not right. */
export function ProblemFeedback({ problem }: { problem: Problem }) {
  const { attempts, judging, failed } = problem
  const box = useRef<HTMLDivElement>(null)
  const isOld = useRef(true)

  // What is new may stand behind the keyboard. A saved conversation stays where it is. The conversation corrects its
  // place when a card grows, which would end a scroll that has already begun.
  useEffect(() => {
    if (!isOld.current)
      return afterTwoFrames(() => box.current?.scrollIntoView({ block: 'nearest', behavior: 'smooth' }))
    isOld.current = false
  }, [attempts.length, judging, failed])

  return (
    <div
      ref={box}
      className="scroll-mb-[calc(var(--zerivu-bottom,0px)+8px)] in-data-math-keyboard:scroll-mb-4 empty:hidden"
    >
      <CurrentFeedback problem={problem} />
    </div>
  )
}

function CurrentFeedback({ problem }: { problem: Problem }) {
  const { judging, failed, last, deviceFeedback } = problem
  if (judging) {
    return (
      <p role="status" className="flex items-center gap-2.5 text-[13.5px] text-mut">
        <span className={mergeClassNames('size-2.5 rounded-full bg-brand-mark', teach.judgingDot)} />
        dazo داره جوابت رو می‌خونه…
      </p>
    )
  }
  if (failed) return <UnjudgedAnswer problem={problem} />
  if (!last || last.verdict === 'right') return null
  if (last.judge === 'ai') {
    const isPartial = last.verdict === 'partial'
    return (
      <Feedback tone={isPartial ? 'partial' : 'no'} lead={isPartial ? 'نصفش درسته.' : 'نه دقیقاً.'}>
        <CardText text={last.feedback ?? ''} inline />
      </Feedback>
    )
  }
  if (!deviceFeedback) return null
  if (deviceFeedback.verdict === 'unit') {
    return (
      <Feedback tone="no" lead="واحدش جور نیست.">
        عدد رو با یکای درست بنویس.
      </Feedback>
    )
  }
  return (
    <Feedback tone="no" lead="نه دقیقاً.">
      {deviceFeedback.trap ? (
        <CardText text={deviceFeedback.trap.why} inline />
      ) : (
        'یه اشاره بگیر، یا بزن «کجام اشتباهه؟».'
      )}
    </Feedback>
  )
}

const UnjudgedAnswer = ({ problem }: { problem: Problem }) => (
  <div role="status" className="flex flex-wrap items-center gap-2 rounded-vm-lg bg-ink/4 px-3 py-2.5">
    <span className="basis-full text-[13.5px] leading-6">الان نتونستم بررسیش کنم.</span>
    <Button
      isFinal
      size="sm"
      variant="secondary"
      icon={<Icon name="refresh" size={15} strokeWidth={2.3} />}
      onClick={problem.judgeAgain}
    >
      دوباره
    </Button>
    <Button isFinal size="sm" variant="ghost" disabled={!problem.canSend} onClick={problem.askInChat}>
      توی گفتگو بپرس
    </Button>
  </div>
)
