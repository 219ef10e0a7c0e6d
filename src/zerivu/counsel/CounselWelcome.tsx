import { toPersianDigits } from '@/core/format/persian'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Icon } from '@/ui/icons/Icon'
import { counselHorizons, counselStarters } from '../chat/tutorTables'
import type { CounselGoal } from '../settings/tutorSettings'
import { CounselCalendarArt } from './CounselCalendarArt'
import { CounselGoalSection } from './CounselGoalSection'
import { CounselWeekSection } from './CounselWeekSection'
import css from './counselWelcome.module.css'

export interface CounselWelcomeProps {
  /** May be empty. */
  studentName: string
  /** Nothing can be asked at the moment. */
  disabled: boolean
  /** Gets the id of a starter or a horizon with "counsel-" before it. */
  onStart: (id: string) => void
  goal: CounselGoal | null
  onGoal: (goal: CounselGoal) => void
  onOpenGoal: () => void
  /** The price of a message, in velmor. */
  cost: number
  photoCost: number
  /** False shows the prices as approximate. */
  exact: boolean
  onAskText: (text: string) => void
  layer: number
}

const [plan, ...otherStarters] = counselStarters

/** Begins a conversation with the counsellor: the student's week, the goal, and what to ask for. */
export function CounselWelcome(props: CounselWelcomeProps) {
  const { studentName, disabled, onStart, cost, photoCost, exact } = props
  const start = (id: string) => onStart(`counsel-${id}`)
  return (
    <div className={css.welcome}>
      <header className={css.hero}>
        <span className="grid size-14 shrink-0 place-items-center rounded-vm-lg bg-ember-quiet">
          <CounselCalendarArt size={44} />
        </span>
        <span className="min-w-0">
          <span className="block font-extrabold text-[12px] text-ember-text">مشاور تحصیلی تو</span>
          <h3 className="truncate font-black text-[18px] text-ink">{studentName && `${studentName}، `}من مشاورتم</h3>
        </span>
      </header>
      <CounselWeekSection disabled={disabled} onStartToday={() => start('today')} />
      <CounselGoalSection {...props} />
      <button type="button" data-final disabled={disabled} onClick={() => start(plan.id)} className={css.lead}>
        <Icon name={plan.icon} size={22} />
        <span className="min-w-0 flex-1">
          <span className="block font-black text-[15px]">{plan.label}</span>
          <span className="block text-[12px] opacity-75">{plan.hint}</span>
        </span>
        <Icon name="fwd" size={18} />
      </button>
      <div data-final className="flex flex-wrap items-center gap-2">
        <span className="font-bold text-[12px] text-faint">بازهٔ بلندتر:</span>
        {counselHorizons.map(({ id, label }) => (
          <button key={id} type="button" disabled={disabled} onClick={() => start(id)} className={css.horizon}>
            {label}
          </button>
        ))}
      </div>
      <div className="grid grid-cols-3 gap-2">
        {otherStarters.map(({ id, icon, label, hint }) => (
          <button
            key={id}
            type="button"
            aria-label={`${label}: ${hint}`}
            // The report card isn't sent before its photo is added.
            data-final={id !== 'report' || undefined}
            disabled={disabled}
            onClick={() => start(id)}
            className={css.starter}
          >
            <Icon name={icon} size={18} className="text-ember-text" />
            {label}
          </button>
        ))}
      </div>
      <p className={css.cost}>
        <VelmorIcon size={12} />
        هر پیام {!exact && 'حدود '}
        {toPersianDigits(cost)} ولمور، با عکس {toPersianDigits(photoCost)}
      </p>
    </div>
  )
}
