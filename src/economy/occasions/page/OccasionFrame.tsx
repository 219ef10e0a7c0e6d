import { clamp } from '@/core/clamp'
import { useElementHeight } from '@/ui/activity/useElementWidth'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { OccasionScene } from '../scene/OccasionScene'
import { type OccasionTheme, occasionBackground } from '../scene/occasionThemes'
import css from '../scene/scene.module.css'

interface OccasionFrameProps {
  theme: OccasionTheme
  open: boolean
  shaking: boolean
  onBack: () => void
}

/** The top of the occasion page. It takes the height that the text leaves, and sizes the chest to fit. */
export function OccasionFrame({ theme, open, shaking, onBack }: OccasionFrameProps) {
  const [frame, height] = useElementHeight()
  const size = height ? Math.round(clamp(0.66 * height, 150, 290)) : 230
  return (
    <div
      ref={frame}
      className="relative min-h-60 flex-1 overflow-clip"
      style={{ background: occasionBackground(theme, 'page') }}
    >
      {theme.Decor && <theme.Decor dense />}
      <div className={css.fade} />
      <IconButton
        label="برگشت"
        tone="plain"
        round
        className="absolute inset-ring inset-ring-white/16 start-4 top-[max(14px,var(--study-safe-area-top))] bg-white/10 hover:bg-white/18"
        style={{ color: theme.ink }}
        onClick={onBack}
      >
        <Icon name="back" />
      </IconButton>
      <div className="pointer-events-none absolute inset-x-0 bottom-4.5 flex justify-center">
        <OccasionScene theme={theme} size={size} open={open} shaking={shaking} halo={!theme.backdrop} />
      </div>
    </div>
  )
}
