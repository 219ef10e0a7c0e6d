import { toPersianDigits } from '@/core/format/persian'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import type { AnswerSpeed } from '../../chat/tutorTables'
import { velmorPrice } from '../../velmorPrice'
import { SpeedPicker } from '../pickers/SpeedPicker'

export interface CostInputs {
  /** The price of this question, in velmor. */
  cost?: number
  /** If false, prices are estimates. */
  costExact: boolean
  /** The choice of the answer's speed, with both prices. */
  speed?: { value: AnswerSpeed; onChange: (speed: AnswerSpeed) => void; fast: number; deep: number }
  disabled: boolean
  /** An answer is running. */
  busy: boolean
  /** The question waits for the running answer. */
  queued: boolean
  /** The box holds something that may be sent. */
  canSend: boolean
}

interface CostSlotProps extends CostInputs {
  isResting: boolean
  /** The price of any question, shown while the box rests. It is null if the tutor has only one mode. */
  restCost: number | null | undefined
}

/** What the question costs, or when it goes out. */
export function CostSlot({ cost, costExact, speed, disabled, busy, queued, canSend, ...rest }: CostSlotProps) {
  if (queued) return <QueuedNote />
  if (rest.isResting && rest.restCost !== null) {
    return rest.restCost !== undefined && <RestPrice cost={rest.restCost} exact={costExact} />
  }
  if (speed) return !rest.isResting && <SpeedPicker {...speed} exact={costExact} disabled={disabled} />
  if (cost === undefined || (busy && !canSend)) return null
  return <Price>{cost === 0 ? 'رایگان' : velmorPrice(cost, costExact)}</Price>
}

const QueuedNote = () => (
  <span className="flex min-w-0 items-center gap-1.5 px-1.5 font-bold text-[12px] text-brand-text">
    <Icon name="clock" size={14} strokeWidth={2.2} className="shrink-0" />
    <span className="truncate">بعد از این جواب می‌ره</span>
  </span>
)

/** Beside the resting field there is no room for the currency's name. */
function RestPrice({ cost, exact }: { cost: number; exact: boolean }) {
  const name = cost === 0 ? 'رایگان' : `هر سؤال ${toPersianDigits(cost)} ولمور`
  return (
    <span role="img" aria-label={name} title={name}>
      <Price>{cost === 0 ? 'رایگان' : `${exact ? '' : '≈ '}${toPersianDigits(cost)}`}</Price>
    </span>
  )
}

const Price = ({ children }: { children: string }) => (
  <span className="flex items-center gap-1 whitespace-nowrap px-1.5 font-bold text-[12px] text-mut">
    <VelmorIcon size={15} beside="box" />
    <span className="label-middle">{children}</span>
  </span>
)
