/*
 * Draws the studio's tab bar and, while `hasPeek` is set, a small still preview of the look before
 * the tabs. It keeps no state: the parent owns the chosen tab and the scroll-dependent flags, and
 * hears of taps through `onTab` and `onPeek`. The `studio` object supplies the number on each tab
 * and the look and view that the preview draws.
 */
import { toPersianDigits } from '@/core/format/persian'
import { UnderlineTabs } from '@/ui/controls/UnderlineTabs'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { AnimatePresence, m } from '@/ui/motion/m'
import { springs } from '@/ui/motion/presets'
import { AvatarPortrait } from '../scene/AvatarPortrait'
import { FramedAvatarScene } from '../scene/FramedAvatarScene'
import type { StudioTab } from './studioRules'
import type { Studio } from './useStudio'

/**
 * Each `value` is also the key under which `studio.counts` is read, so a new tab needs a count
 * there as well. `as const` keeps the values as literals, which lets them index the counts and
 * match `StudioTab`.
 */
const tabs = [
  { value: 'me', label: 'خودم', icon: 'user' },
  { value: 'room', label: 'اتاقم', icon: 'home' },
  { value: 'widgets', label: 'ویجت‌ها', icon: 'gift' },
] as const

interface StudioBarProps {
  studio: Studio
  tab: StudioTab
  onTab: (tab: StudioTab) => void
  /** The figure's head is scrolled away, so a small preview stands in the bar. */
  hasPeek: boolean
  /**
   * Adds the shadow below the bar. It is separate from `hasPeek`, so either may be true without
   * the other.
   */
  isRaised: boolean
  onPeek: () => void
}

/** The tabs, which stay in sight while the choices are scrolled. */
export function StudioBar({ studio, tab, onTab, hasPeek, isRaised, onPeek }: StudioBarProps) {
  return (
    <div
      className={mergeClassNames(
        'sticky top-0 z-10 mt-2 flex items-center border-line border-b bg-(--study-bg-elev) px-4.5 transition-shadow',
        isRaised && 'shadow-[0_8px_18px_-14px_rgb(0_0_0/60%)]',
      )}
    >
      <AnimatePresence initial={false}>
        {hasPeek && <StudioPeek key="peek" studio={studio} tab={tab} onPeek={onPeek} />}
      </AnimatePresence>
      <UnderlineTabs
        aria-label="بخش‌ها"
        value={tab}
        onChange={onTab}
        className="flex-1 border-b-0 *:min-h-13 *:text-[13px]"
        tabs={tabs.map(({ value, label, icon }) => ({
          value,
          label: <StudioTabLabel label={label} icon={icon} count={studio.counts[value]} isChosen={value === tab} />,
        }))}
      />
    </div>
  )
}

interface StudioTabLabelProps {
  label: string
  icon: IconName
  /** Shown as a dot on the icon, above which the label has to leave room. */
  count: number
  isChosen: boolean
}

/**
 * A count of 0 draws no dot, so the zero never shows. The chosen tab gets a heavier icon stroke as
 * well as the brand colour, so it doesn't rest on colour alone.
 */
const StudioTabLabel = ({ label, icon, count, isChosen }: StudioTabLabelProps) => (
  <span className={mergeClassNames('flex items-center gap-1.5 py-2 ps-2', isChosen && 'text-brand-text')}>
    <span className="relative">
      <Icon name={icon} size={18} strokeWidth={isChosen ? 2.6 : 2} />
      {count > 0 && (
        <span className="absolute -top-2 -right-2 grid size-4 place-items-center rounded-full bg-gold font-black text-[10px] text-on-brand">
          {toPersianDigits(count)}
        </span>
      )}
    </span>
    <span className="truncate">{label}</span>
  </span>
)

/**
 * Pixel widths by view for a strip 36 pixels high. The desk's 65 is 36 × 360 / 200 = 64.8 rounded
 * up, the shape of the large preview.
 */
const peekWidths = { desk: 65, room: 81 }

function StudioPeek({ studio: { look, view }, tab, onPeek }: Pick<StudioBarProps, 'studio' | 'tab' | 'onPeek'>) {
  // The `me` tab shows a square portrait of 36, whatever the view. The width goes both to the
  // button's animation and to the span inside it, so the picture keeps its full size and is merely
  // clipped while the button grows from 0.
  const width = tab === 'me' ? 36 : peekWidths[view]
  return (
    <m.button
      type="button"
      aria-label="دیدن پیش‌نمایش بزرگ"
      onClick={onPeek}
      initial={{ opacity: 0, scale: 0.6, width: 0 }}
      animate={{ opacity: 1, scale: 1, width, transition: springs.snappy }}
      exit={{ opacity: 0, scale: 0.6, width: 0, transition: { duration: 0.12 } }}
      className="relative me-2 h-9 shrink-0 overflow-hidden rounded-vm-sm inset-ring inset-ring-line-strong"
    >
      <span className="block" style={{ width }}>
        {tab === 'me' ? (
          <AvatarPortrait config={look} size={36} animated={false} />
        ) : (
          <FramedAvatarScene framing={view} config={look} animated={false} wide radius={0} />
        )}
      </span>
    </m.button>
  )
}
