import type { CSSProperties, ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { FigureUnavailable } from './FigureUnavailable'
import type { FigureRef } from './figureRecords'
import { figureAltText } from './figureTexts'
import { useFigureSource } from './useFigureSource'

const insets = { sm: 'inset-1', md: 'inset-2.5', lg: 'inset-4' }

interface FigureImageProps {
  figure: FigureRef
  /** The caller gives the frame its size, so that nothing moves when the picture arrives. */
  className?: string
  style?: CSSProperties
  /** The space between the frame and the picture. */
  inset?: keyof typeof insets
  /** Loads at once instead of near the screen. */
  eager?: boolean
  compact?: boolean | 'thumb'
  /** Drawn on top of the picture. */
  children?: ReactNode
}

/** The picture of a figure on white paper, in both themes. */
export function FigureImage({
  figure,
  className,
  style,
  inset = 'md',
  eager,
  compact = false,
  children,
}: FigureImageProps) {
  const { src, status, onLoad, onError } = useFigureSource(figure)
  const isThumb = compact === 'thumb'
  const hasFailed = status === 'failed'
  return (
    <span
      className={mergeClassNames('relative block overflow-hidden', hasFailed ? 'bg-sunk' : 'bg-paper', className)}
      style={style}
    >
      {status === 'loading' && <Skeleton rounded="none" className="absolute inset-0" />}
      {src !== null && (
        <span className={mergeClassNames('absolute', insets[inset])}>
          <img
            key={src}
            src={src}
            alt={isThumb ? '' : figureAltText(figure)}
            loading={eager ? 'eager' : 'lazy'}
            decoding="async"
            draggable={false}
            onLoad={() => onLoad(src)}
            onError={() => onError(src)}
            className={mergeClassNames(
              'size-full object-contain transition-opacity duration-300 ease-out motion-reduce:transition-none',
              status !== 'ready' && 'opacity-0',
            )}
          />
        </span>
      )}
      {hasFailed &&
        (isThumb ? (
          <span className="grid size-full place-items-center text-faint">
            <Icon name="image" size={16} />
          </span>
        ) : (
          <FigureUnavailable compact={compact !== false} />
        ))}
      <span className="pointer-events-none absolute inset-0 rounded-[inherit] inset-ring inset-ring-(--vm-paper-edge)" />
      {children}
    </span>
  )
}
