import type { LateTrouble } from '@/core/launch/latePart'
import { useNavStack } from '@/core/nav/navStack'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { SheetVeil } from '@/ui/sheet/SheetVeil'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import type { TutorFrame } from '@/zerivu/entry/tutorProps'

interface TutorStandInProps extends TutorFrame {
  /** Why the tutor can't be shown, or null while its code is still on the way. */
  trouble: LateTrouble | null
  onRetry: () => unknown
}

const { closeAi } = useNavStack.getState()

/** Takes the tutor's place: it dims the screen until the tutor is there, or shows a plain panel that says why it isn't. */
export function TutorStandIn({ open, docked, layer, trouble, onRetry }: TutorStandInProps) {
  if (!open) return null
  if (!trouble) return !docked && <SheetVeil isNeeded layer={layer} onPress={closeAi} />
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
        <IconButton label="بستن" onClick={closeAi}>
          <Icon name="x" />
        </IconButton>
      </header>
      <div className="my-auto">
        <ScreenFailure trouble={trouble} onRetry={onRetry} />
      </div>
    </aside>
  )
}
