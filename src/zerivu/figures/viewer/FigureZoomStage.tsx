import { type KeyboardEvent, useState } from 'react'
import { useElementHeight, useElementWidth } from '@/ui/activity/useElementWidth'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FigureUnavailable } from '../FigureUnavailable'
import type { FigureRef } from '../figureRecords'
import { figureAltText, figureAspect } from '../figureTexts'
import { useFigureSource } from '../useFigureSource'
import { useZoomPan } from './useZoomPan'
import type { ZoomOptions } from './zoomGestures'
import { boxOf, fitInto, type Size } from './zoomTransform'

interface FigureZoomStageProps extends Omit<ZoomOptions, 'content'> {
  figure: FigureRef
}

const keyZooms = new Map([
  ['+', 1.5],
  ['=', 1.5],
  ['-', 1 / 1.5],
  ['_', 1 / 1.5],
])

/** The picture of the viewer, as large as its place allows, which can be zoomed and moved. */
export function FigureZoomStage({ figure, ...gestures }: FigureZoomStageProps) {
  const source = useFigureSource(figure)
  const { src, status } = source
  const [widthRef, width] = useElementWidth()
  const [heightRef, height] = useElementHeight()
  const [natural, setNatural] = useState<Size | null>(null)
  const box = boxOf({ width, height })
  const content = fitInto(box, natural ?? { width: figureAspect(figure.aspect), height: 1 })
  const { stageRef, targetRef, zoomed, reset, zoomBy } = useZoomPan({ ...gestures, content })
  const hasFailed = status === 'failed'

  function zoomByKey(event: KeyboardEvent) {
    const factor = keyZooms.get(event.key)
    // With Ctrl these keys zoom the whole page.
    if (event.ctrlKey || event.metaKey || !(factor || event.key === '0')) return
    event.preventDefault()
    event.stopPropagation()
    if (factor) zoomBy(factor)
    else reset()
  }

  return (
    <div
      ref={element => {
        stageRef(element)
        widthRef(element)
        heightRef(element)
      }}
      role="group"
      aria-label="شکل؛ با دو بار زدن یا دو انگشت بزرگ می‌شود"
      // biome-ignore lint/a11y/noNoninteractiveTabindex: its keys zoom
      tabIndex={0}
      className="absolute inset-0 touch-none select-none overflow-hidden focus-visible:outline-offset-[-2px]"
      onKeyDown={zoomByKey}
    >
      <div ref={targetRef} className="absolute inset-0 grid place-items-center">
        <div
          className={mergeClassNames('relative overflow-hidden', hasFailed ? 'bg-sunk' : 'bg-paper')}
          style={hasFailed ? { width: Math.min(box.width, 280), height: 200 } : { ...content }}
        >
          {status === 'loading' && <Skeleton rounded="none" className="absolute inset-0" />}
          {src !== null && (
            <img
              key={src}
              src={src}
              alt={figureAltText(figure)}
              decoding="async"
              draggable={false}
              onLoad={({ currentTarget: { naturalWidth, naturalHeight } }) => {
                if (naturalWidth && naturalHeight) setNatural({ width: naturalWidth, height: naturalHeight })
                source.onLoad(src)
              }}
              onError={() => source.onError(src)}
              className={mergeClassNames(
                'absolute inset-0 size-full object-contain transition-opacity duration-300 ease-out motion-reduce:transition-none',
                status !== 'ready' && 'opacity-0',
              )}
            />
          )}
          {hasFailed && <FigureUnavailable onRetry={source.retry} />}
          <span className="pointer-events-none absolute inset-0 inset-ring inset-ring-(--vm-paper-edge)" />
        </div>
      </div>
      {status === 'ready' && (
        <p
          className={mergeClassNames(
            'pointer-events-none absolute inset-x-0 bottom-2 text-center text-[11px] text-paper/55 transition-opacity duration-200',
            zoomed ? 'opacity-0' : 'opacity-[calc(1-var(--pulled,0))]',
          )}
        >
          {gestures.onSwipe ? 'برای بزرگ‌نمایی دو بار بزن؛ برای شکل بعدی بکش' : 'برای بزرگ‌نمایی دو بار بزن'}
        </p>
      )}
      {zoomed && (
        <button
          type="button"
          className="press-96 absolute bottom-3 left-1/2 h-8 -translate-x-1/2 rounded-full bg-(--vm-coach-scrim) px-4 font-semibold text-[11.5px] text-paper"
          onClick={reset}
        >
          <span className="label-middle">اندازهٔ اصلی</span>
        </button>
      )}
    </div>
  )
}
