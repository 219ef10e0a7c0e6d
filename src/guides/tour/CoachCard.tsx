import type { FocusEventHandler, Ref } from 'react'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Logo } from '@/ui/brand/Logo'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Badge } from '@/ui/surfaces/Badge'
import type { TourStep } from '../guideRecords'
import { CoachCaptions } from '../voice/CoachCaptions'
import { CoachVoiceBar } from '../voice/CoachVoiceBar'
import { CoachVoiceTools } from '../voice/CoachVoiceTools'
import { type CoachNarration, useCoachVoice } from '../voice/coachVoice'
import { CoachHand } from './CoachHand'
import { CoachProgress } from './CoachProgress'
import css from './coachCard.module.css'
import type { CoachLabels } from './coachLabels'
import type { CardPlace } from './coachPlace'
import { isDoStep } from './stepTime'

interface CoachCardProps extends Pick<CardPlace, 'side' | 'arrow'> {
  step: TourStep
  tourTitle: string
  index: number
  total: number
  /** True if the step was added after the student saw the tour. */
  fresh: boolean
  labels: CoachLabels
  width: number
  voice: CoachNarration | null
  /** How long until the step advances automatically, or null if no countdown is running. */
  autoMs: number | null
  /** Afarin for seeing the tour to its end. */
  gift: number | null
  onFocus: FocusEventHandler
  onNext: () => void
  onBack: () => void
  onSkip: () => void
  ref?: Ref<HTMLDivElement>
}

const titleId = (step: TourStep) => `coach-title-${step.id}`
const bodyId = (step: TourStep) => `coach-body-${step.id}`

/** The card that explains a step. It is shown beside the step's target, or centred if there is none. */
export function CoachCard(props: CoachCardProps) {
  const { step, side, arrow, width, autoMs, onFocus, ref } = props
  return (
    <div
      ref={ref}
      role="dialog"
      // The card isn't modal when the step asks the student to do something on the page.
      aria-modal={!isDoStep(step)}
      aria-labelledby={titleId(step)}
      aria-describedby={bodyId(step)}
      tabIndex={-1}
      onFocus={onFocus}
      dir="rtl"
      className={css.card}
      data-side={side}
      style={{ width }}
    >
      {arrow !== null && <span className={css.arrow} style={{ left: arrow }} />}
      <div className={css.content}>{side === 'center' ? <CenterLayout {...props} /> : <SideLayout {...props} />}</div>
      {autoMs !== null && (
        <span className={css.timer}>
          <i style={{ animationDuration: `${autoMs}ms` }} />
        </span>
      )}
    </div>
  )
}

function SideLayout(props: CoachCardProps) {
  const { step, tourTitle, index, total, fresh, labels, voice, gift, onNext, onBack, onSkip } = props
  const isDo = isDoStep(step)
  const isLast = index === total - 1
  // A step that waits for something other than a tap, such as a drawn frame, says in its text what to do.
  const action = step.cta ?? (step.advance === 'tap' ? labels.tapHint : null)
  return (
    <>
      <header className={css.head}>
        <span className={css.tile}>
          {step.icon && step.art !== 'spark' ? (
            <Icon name={step.icon} size={17} strokeWidth={2.2} />
          ) : (
            <SparkIcon size={18} />
          )}
        </span>
        <span className="min-w-0 truncate">{labels.heading(tourTitle)}</span>
        {fresh && <Badge tone="brand">{labels.fresh}</Badge>}
        <span className="flex-1" />
        {voice && <CoachVoiceTools narration={voice} labels={labels} />}
        <button type="button" aria-label={labels.close} className={css.close} onClick={onSkip}>
          <Icon name="x" size={17} strokeWidth={2.4} />
        </button>
      </header>
      <StepText {...props} />
      {isDo && action && !(isLast && gift) && (
        <p role="status" className={css.action}>
          <span className={css.dot} />
          <CoachHand size={17} />
          {action}
        </p>
      )}
      <footer className={css.foot}>
        {total > 1 && <CoachProgress index={index} total={total} count={labels.count(index, total)} />}
        <span className="flex-1" />
        {isDo ? (
          <Button variant="ghost" size="sm" onClick={onNext}>
            {labels.pass}
          </Button>
        ) : (
          <>
            {index > 0 && (
              <Button variant="ghost" size="sm" onClick={onBack}>
                {labels.back}
              </Button>
            )}
            <Button size="sm" onClick={onNext} trailing={!isLast && <Icon name="fwd" size={15} strokeWidth={2.6} />}>
              {primaryLabel(props)}
            </Button>
          </>
        )}
      </footer>
    </>
  )
}

function CenterLayout(props: CoachCardProps) {
  const { step, index, total, fresh, labels, voice, onNext, onBack, onSkip } = props
  return (
    <div className={css.center}>
      {voice && <CoachVoiceTools narration={voice} labels={labels} corner />}
      {step.icon && step.art !== 'spark' ? (
        <span className={css.largeTile}>
          <Icon name={step.icon} size={34} />
        </span>
      ) : (
        <Logo size={84} alive label="" timing={{ first: 600, rest: 2600 }} />
      )}
      {fresh && <Badge tone="brand">{labels.fresh}</Badge>}
      <StepText {...props} />
      {total > 1 && <CoachProgress index={index} total={total} count={labels.count(index, total)} bare />}
      <Button block onClick={onNext}>
        {primaryLabel(props)}
      </Button>
      {total > 1 && (
        <Button block variant="ghost" onClick={index > 0 ? onBack : onSkip}>
          {index > 0 ? labels.back : labels.skip}
        </Button>
      )}
    </div>
  )
}

const primaryLabel = ({ step, index, total, labels }: CoachCardProps) =>
  step.cta ?? (index === total - 1 ? labels.finish : labels.next)

function StepText(props: CoachCardProps) {
  const { step, index, total, labels, voice, gift } = props
  const { muted, captions } = useCoachVoice()
  const narration = muted ? null : voice
  const isLast = index === total - 1
  const isTap = isLast && isDoStep(step)
  return (
    <>
      <h2 id={titleId(step)} className={css.title}>
        {step.title}
      </h2>
      <div className={css.body}>
        {narration && captions ? (
          <CoachCaptions narration={narration} id={bodyId(step)} />
        ) : (
          <p id={bodyId(step)}>{step.body}</p>
        )}
      </div>
      {narration && <CoachVoiceBar narration={narration} labels={labels} />}
      {gift ? (
        <p role="status" className={css.gift}>
          <AfarinCoin size={26} />
          <span>
            <b>{labels.gift(gift)}</b>
            <span>{labels.giftHint(isTap ? 'tap' : isLast ? 'end' : 'later', primaryLabel(props))}</span>
          </span>
          {isTap && <CoachHand size={18} />}
        </p>
      ) : null}
    </>
  )
}
