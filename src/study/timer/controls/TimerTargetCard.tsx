import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'

export type TargetKind = 'task' | 'book' | 'free'

interface TimerTargetCardProps {
  /** Null: nothing is chosen yet. */
  title: string | null
  subtitle: string | null
  cover: ReactNode
  kind: TargetKind | null
  /** During a break: what comes after it. */
  resting?: boolean
  onChange: () => void
}

const kindIcons: Record<TargetKind, IconName> = { task: 'checks', book: 'book', free: 'timer' }

/** What the round is for. */
export function TimerTargetCard({ title, subtitle, cover, kind, resting = false, onChange }: TimerTargetCardProps) {
  const isChosen = title !== null
  const caption = resting ? 'بعد از استراحت، ادامهٔ' : isChosen ? 'روی این کار' : 'این دور برای چیه؟'
  // A task that the plan has suggested begins with the word that the caption ends with.
  const name = resting ? title?.replace(/^ادامهٔ /, '') : title
  const note = isChosen ? subtitle : 'یه کار از برنامه، یه کتاب، یا مطالعهٔ آزاد'
  return (
    <button
      type="button"
      onClick={onChange}
      className={mergeClassNames(
        'press-98 flex w-full items-center gap-3 rounded-vm-xl p-3 text-start',
        isChosen
          ? 'bg-surf shadow-vm-card'
          : 'border-[1.5px] border-brand-mark/55 border-dashed bg-brand-mark/4 p-[10.5px]',
      )}
    >
      {isChosen && cover ? (
        <span className="grid w-10.5 shrink-0 place-items-center">{cover}</span>
      ) : (
        <span
          className={mergeClassNames(
            'grid size-10.5 shrink-0 place-items-center rounded-vm-md',
            !isChosen && 'border-[1.5px] border-brand-mark/55 border-dashed text-brand-text',
            isChosen && (resting ? 'bg-info-quiet text-info' : 'bg-brand-quiet text-brand-text'),
          )}
        >
          <Icon name={isChosen ? kindIcons[kind ?? 'book'] : 'plus'} size={19} strokeWidth={2.2} />
        </span>
      )}
      <span className="min-w-0 flex-1">
        <span className="block truncate font-bold text-[11px] text-mut">{caption}</span>
        <span className="block truncate font-extrabold text-[14.5px] text-ink">{name ?? 'کارت رو انتخاب کن'}</span>
        {note && <span className="block truncate text-[11.5px] text-mut [@media(height<=760px)]:hidden">{note}</span>}
      </span>
      <span
        className={mergeClassNames(
          'shrink-0 rounded-full px-3 py-1.5 font-extrabold text-[12px]',
          isChosen ? 'text-mut inset-ring inset-ring-line-strong' : 'bg-grad-brand text-on-brand shadow-vm-brand',
        )}
      >
        <span className="label-middle">{isChosen ? 'تغییر' : 'انتخاب'}</span>
      </span>
    </button>
  )
}
