import { type SyntheticEvent, useEffect, useState } from 'react'
import { Logo } from '@/ui/brand/Logo'
import { isImageDecoded, markImageDecoded } from '@/ui/media/decodedImages'
import { coverUrlForWidth, withQuery } from './coverUrl'
import { useCoverImage } from './useCoverImage'

const retryDelaysMs = [1200, 2400]

interface CoverImageProps {
  address: string
  title: string
  w: number
  h: number
}

/** The catalogue's picture of a cover; asked for again when it fails, and in the end replaced by a quiet mark. */
export function CoverImage({ address, title, w, h }: CoverImageProps) {
  const [tries, setTries] = useState(0)
  const [failed, setFailed] = useState<string>()
  const sized = coverUrlForWidth(address, w)
  const src = useCoverImage(tries ? withQuery(sized, `try=${tries}`) : sized)
  const hasFailed = src !== undefined && src === failed
  const delayMs = retryDelaysMs[tries]

  useEffect(() => {
    if (!hasFailed || delayMs === undefined) return
    const timer = setTimeout(() => setTries(tries + 1), delayMs)
    return () => clearTimeout(timer)
  }, [hasFailed, delayMs, tries])

  if (!src) return null
  if (hasFailed) {
    if (delayMs !== undefined) return null
    return (
      <span className="flex h-full items-center justify-center opacity-16">
        <Logo mono="white" size={Math.round(0.78 * w)} label={title} />
      </span>
    )
  }
  return (
    <img
      src={src}
      alt={title}
      width={w}
      height={h}
      // A cover that was seen before must not blink when its list comes back.
      decoding={isImageDecoded(src) ? 'sync' : 'async'}
      onLoad={decodeOnce}
      onError={() => setFailed(src)}
      draggable={false}
      className="size-full object-cover"
    />
  )
}

function decodeOnce({ currentTarget: image }: SyntheticEvent<HTMLImageElement>) {
  if (isImageDecoded(image.src)) return
  image.decode().then(
    () => markImageDecoded(image.src),
    () => {},
  )
}
