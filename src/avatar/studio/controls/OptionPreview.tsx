import { memo } from 'react'
import type { AvatarConfig } from '../../data/avatar'
import { AvatarPortrait } from '../../scene/AvatarPortrait'
import { FramedAvatarScene } from '../../scene/FramedAvatarScene'
import type { Bounds } from '../../scene/ScenePart'

export type PictureFraming = { framing: 'portrait' } | { framing: 'desk' | 'room'; crop: Bounds }

interface OptionPreviewProps {
  config: AvatarConfig
  framing: PictureFraming
}

/** The still picture of a choice. Drawing one is slow, so it is drawn anew only when something in it may differ. */
export const OptionPreview = memo(
  function OptionPreview({ config, framing }: OptionPreviewProps) {
    return (
      <span className="block aspect-square w-full overflow-hidden bg-sunk [content-visibility:auto]">
        {framing.framing === 'portrait' ? (
          <AvatarPortrait config={config} size={92} animated={false} className="rounded-[inherit]" />
        ) : (
          <FramedAvatarScene {...framing} config={config} widgets={noWidgets} animated={false} className="size-full" />
        )}
      </span>
    )
  },
  (one, other) => JSON.stringify(one) === JSON.stringify(other),
)

const noWidgets: [] = []
