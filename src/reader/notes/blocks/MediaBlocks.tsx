import { takeElementTurn } from '@/media/soundTurn'
import { Skeleton } from '@/ui/indicators/Skeleton'
import type { BlockAttributes, BlockViewProps } from './blockAttributes'
import { ScaledBlock } from './ScaledBlock'
import { useAssetUrl } from './useAssetUrl'

/** A picture is not enlarged, and is only as wide as fits its greatest height. */
function naturalWidthCss(width: number, height: number) {
  if (!width) return undefined
  return height ? `min(100%, ${width}px, 46vh * ${(width / height).toFixed(4)})` : `min(100%, ${width}px)`
}

export function ImageBlock(view: BlockViewProps) {
  const { assetId, width, height, caption } = view.node.attrs as BlockAttributes<'image'>
  const url = useAssetUrl(assetId)
  return (
    <ScaledBlock kind="image" view={view} naturalWidthCss={naturalWidthCss(width, height)}>
      <div
        className="flex max-h-[46vh] w-full overflow-hidden rounded-t-vm-lg"
        style={{ aspectRatio: width && height ? `${width} / ${height}` : undefined, minHeight: url ? undefined : 140 }}
      >
        {url ? (
          <img
            src={url}
            alt={caption || 'تصویر یادداشت'}
            loading="lazy"
            draggable={false}
            className="w-full object-contain"
          />
        ) : (
          <Skeleton rounded="none" className="flex-1" />
        )}
      </div>
    </ScaledBlock>
  )
}

export function VideoBlock(view: BlockViewProps) {
  const url = useAssetUrl((view.node.attrs as BlockAttributes<'video'>).assetId)
  return (
    <ScaledBlock kind="video" view={view}>
      {url ? (
        // biome-ignore lint/a11y/useMediaCaption: the student's own video has no subtitles
        <video
          src={url}
          controls
          playsInline
          preload="metadata"
          onPlay={takeElementTurn}
          className="max-h-[46vh] w-full rounded-t-vm-lg bg-black"
        />
      ) : (
        <Skeleton rounded="none" className="h-35 rounded-t-vm-lg" />
      )}
    </ScaledBlock>
  )
}
