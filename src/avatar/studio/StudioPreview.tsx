import { type Ref, useDeferredValue } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FramedAvatarScene } from '../scene/FramedAvatarScene'
import { roomPalette } from '../scene/roomPalette'
import type { StudioView } from './studioRules'
import type { Studio } from './useStudio'

const views = [
  { value: 'desk', icon: 'timer', label: 'میز', name: 'میز تمرکز' },
  { value: 'room', icon: 'user', label: 'اتاق', name: 'اتاق پروفایل' },
] as const

/** As high as the desk's picture, so that nothing moves when the view changes. */
const wholeRoom = [0, -20, 360, 200] as const

interface StudioPreviewProps {
  ref: Ref<HTMLDivElement>
  studio: Studio
  /** The scene waits for the sheet to stand still. */
  isReady: boolean
}

/** The look as it is now, large and alive. */
export function StudioPreview({ ref, studio, isReady }: StudioPreviewProps) {
  // Turning to the other view draws a whole new scene, for which the tapped choice doesn't wait.
  const latest = useDeferredValue(studio)
  const { look, trying, celebrate, view } = latest.view === studio.view ? studio : latest
  const { wall } = roomPalette(look)
  const scene = { config: look, trying, celebrate, interactive: true }
  return (
    <div
      ref={ref}
      className="relative mx-4.5 aspect-[360/200] overflow-hidden rounded-3xl"
      style={{ background: `linear-gradient(${wall[0]}, ${wall[1]})` }}
    >
      {isReady &&
        (view === 'desk' ? (
          <FramedAvatarScene {...scene} wide radius={0} />
        ) : (
          <FramedAvatarScene {...scene} framing="room" crop={wholeRoom} />
        ))}
      <span className="pointer-events-none absolute inset-0 rounded-[inherit] inset-ring inset-ring-line" />
      <ViewSwitch view={studio.view} onChange={studio.setView} />
    </div>
  )
}

function ViewSwitch({ view, onChange }: { view: StudioView; onChange: (view: StudioView) => void }) {
  return (
    <div
      role="group"
      aria-label="پیش‌نمایش"
      // On the other side it would hide the clock and what hangs beside it.
      className="absolute top-2 right-2 flex gap-0.5 rounded-full bg-black/40 p-0.75"
    >
      {views.map(({ value, icon, label, name }) => (
        <button
          key={value}
          type="button"
          aria-label={name}
          aria-pressed={value === view}
          onClick={() => onChange(value)}
          className={mergeClassNames(
            'relative flex h-6.5 items-center gap-1 rounded-full px-2 font-extrabold text-[11px] transition-colors duration-200 after:absolute after:-inset-y-2 after:inset-x-0',
            value === view ? 'bg-white text-[#22243A]' : 'text-white/85',
          )}
        >
          <Icon name={icon} size={12} strokeWidth={2.6} />
          {label}
        </button>
      ))}
    </div>
  )
}
