/*
 * Offers every study type in a drawer and saves the chosen one through the memory settings. A tap
 * sends the type's id straight away, with no separate save button, and the drawer closes when the
 * request succeeds. If the student had picked a type, a last button clears that pick. The open
 * state belongs to the parent, and the current type is read from the info it passes in.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import type { MemorySettingsPatch } from '../data/memoryApi'
import { useMemorySettings } from '../data/memoryQueries'
import type { StudyTypeInfo } from '../data/memoryRecords'
import { StudyTypeIcon } from './StudyTypeIcon'

/**
 * The parent must set open to false in onClose, which is called both when the drawer is dismissed
 * and after a successful save.
 */
interface StudyTypePickerProps {
  open: boolean
  info: StudyTypeInfo
  onClose: () => void
}

/** Lets the student choose a study type, or leave the choice to the tutor. */
export function StudyTypePicker({ open, info, onClose }: StudyTypePickerProps) {
  // One mutation serves the types and the clear button, so while it is pending none of them can be
  // pressed.
  const settings = useMemorySettings()
  // Closing hangs on success alone: after a failure the list stays open and the student can choose
  // again. The patch is either a persona id or clear_persona, not both.
  const save = (patch: MemorySettingsPatch) => settings.mutate(patch, { onSuccess: onClose })
  // The drawer reports opening and closing through the same callback; only closing is passed on,
  // as opening is the parent's decision.
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title="تیپ درسی" maxHeight="88%">
      <SheetHeader
        title="کدوم بیشتر شبیه توئه؟"
        subtitle="dazo برنامه و حرفاش رو با همین تنظیم می‌کنه"
        onClose={onClose}
      />
      <div
        dir="rtl"
        className="flex min-h-0 flex-1 flex-col gap-2 overflow-y-auto px-4.5 pt-1 pb-[calc(20px+var(--study-safe-area-bottom))]"
      >
        {info.all.map(type => {
          // Without a persona the right side is undefined, so no type is marked. The mark also
          // covers a type that was worked out rather than picked.
          const isCurrent = type.id === info.persona?.id
          // The current type is not disabled either: tapping it sends its id like any other. The
          // pressed state tells screen readers what the colour and the check mark show.
          return (
            <button
              key={type.id}
              type="button"
              aria-pressed={isCurrent}
              disabled={settings.isPending}
              onClick={() => save({ persona: type.id })}
              className={mergeClassNames(
                'flex shrink-0 items-center gap-3 rounded-2xl p-3 text-start disabled:opacity-50',
                isCurrent ? 'bg-brand-quiet' : 'bg-surf inset-ring inset-ring-line',
              )}
            >
              <StudyTypeIcon type={type} size={40} />
              <span className="min-w-0 flex-1">
                <span className="block font-extrabold text-[14px] text-ink">{type.name}</span>
                <span className="block text-[12px] text-mut leading-5">{type.tagline}</span>
              </span>
              {isCurrent && <Icon name="check" size={17} strokeWidth={3} className="shrink-0 text-brand-text" />}
            </button>
          )
        })}
        {info.picked && (
          <Button
            block
            variant="outline"
            disabled={settings.isPending}
            className="mt-1"
            onClick={() => save({ clear_persona: true })}
          >
            خود dazo از جواب‌هام حدس بزنه
          </Button>
        )}
      </div>
    </StudyDrawer>
  )
}
