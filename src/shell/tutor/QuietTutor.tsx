import { useNavStack } from '@/core/nav/navStack'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import type { TutorFrame } from '@/zerivu/entry/tutorProps'

/** Stands in the tutor's place until the tutor does. */
export function QuietTutor({ open, docked, layer }: TutorFrame) {
  if (!open) return null
  return (
    <aside
      aria-label="dazo"
      className="absolute inset-y-0 left-0 flex flex-col bg-bg"
      style={{
        zIndex: layer,
        right: 'var(--study-rail-w)',
        ...(docked && { left: 'auto', width: 'var(--study-dock-w)', borderLeft: '1px solid var(--vm-line)' }),
      }}
    >
      <header className="px-4 pt-(--study-safe-area-top)">
        <IconButton label="بستن" onClick={() => useNavStack.getState().closeAi()}>
          <Icon name="x" />
        </IconButton>
      </header>
      <div className="my-auto pb-20">
        <EmptyState
          visual={
            <span className="grid size-18 place-items-center rounded-full bg-grad-ember text-on-brand shadow-vm-ember">
              <SparkIcon size={34} />
            </span>
          }
          title="dazo داره خودش رو آماده می‌کنه"
          body="به‌زودی هر سؤالی از درس‌هات داشتی، همینجا ازش می‌پرسی."
        />
      </div>
    </aside>
  )
}
