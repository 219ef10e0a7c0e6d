import { type ComponentProps, useEffect, useEffectEvent, useRef, useState } from 'react'
import { isImageDecoded, markImageDecoded } from '../media/decodedImages'
import { stableSignedUrl } from '../media/signedUrl'
import { mergeClassNames } from '../mergeClassNames'
import { Skeleton } from './Skeleton'

interface ShimmerImageProps extends Omit<ComponentProps<'img'>, 'src' | 'ref' | 'onError'> {
  src: string
  shimmer?: boolean
  shimmerClassName?: string
  onError?: () => void
}

/** A picture that fades in over a placeholder. The placeholder covers the positioned box around it. */
export function ShimmerImage({ src, ...rest }: ShimmerImageProps) {
  const address = stableSignedUrl(src)
  return <Picture key={address} src={address} {...rest} />
}

function Picture({
  src,
  shimmer = true,
  shimmerClassName,
  alt = '',
  className,
  onError,
  onLoad,
  ...rest
}: ShimmerImageProps) {
  const [warm] = useState(() => isImageDecoded(src))
  const [shown, setShown] = useState(warm)
  const [covered, setCovered] = useState(!warm)
  const picture = useRef<HTMLImageElement>(null)
  const settled = useRef(false)

  const settle = async () => {
    if (settled.current) return
    settled.current = true
    if (!picture.current?.naturalWidth) return onError?.()
    await picture.current.decode?.().catch(() => {})
    markImageDecoded(src)
    setShown(true)
  }

  // A picture from the browser's memory may be complete before anything listens.
  const settleIfComplete = useEffectEvent(() => {
    if (picture.current?.complete) settle()
  })
  useEffect(() => settleIfComplete(), [])

  useEffect(() => {
    if (!shown || !covered) return
    const faded = setTimeout(() => setCovered(false), 350)
    return () => clearTimeout(faded)
  }, [shown, covered])

  return (
    <>
      {shimmer && covered && (
        <Skeleton rounded="none" className={mergeClassNames('absolute inset-0', shimmerClassName)} />
      )}
      <img
        {...rest}
        ref={picture}
        src={src}
        alt={alt}
        decoding="async"
        onLoad={event => {
          onLoad?.(event)
          settle()
        }}
        onError={settle}
        className={mergeClassNames(
          'relative',
          !warm && 'transition-opacity duration-300 ease-out motion-reduce:transition-none',
          className,
          !shown && 'opacity-0',
        )}
      />
    </>
  )
}
