import { memo, useEffect, useRef } from 'react'
import { useInView } from '../activity/visibility'
import { useReducedMotion } from '../env/signals'
import { mergeClassNames } from '../mergeClassNames'
import { silentLoop, usePlayableVideo, useVideoSource, type VideoSources } from './brandVideo'
import { SparkFlameArt } from './burn/SparkFlameArt'

interface SparkFlameProps {
  height?: number
  className?: string
  video?: VideoSources
}

/** The burning mark's flame on its own. It brings the outlines with it, so the first screen must not import it. */
export const SparkFlame = memo(function SparkFlame({ height = 24, className, video }: SparkFlameProps) {
  const sources = usePlayableVideo(video)
  if (!sources) return <SparkFlameArt height={height} className={className} />
  return (
    <span
      aria-hidden
      className={mergeClassNames('relative inline-block', className)}
      style={{ width: (48 * height) / 56, height }}
    >
      <FlameVideo scale={height / 40} sources={sources} />
    </span>
  )
})

/** Unlike the vector form, it plays on while a sheet or a page moves. It is larger than its box to hold the glow. */
function FlameVideo({ scale, sources }: { scale: number; sources: VideoSources }) {
  const video = useRef<HTMLVideoElement>(null)
  const { inView } = useInView(video)
  const reducedMotion = useReducedMotion()
  useVideoSource(video, sources)

  useEffect(() => {
    // The browser may refuse to start; the next change tries again.
    if (inView && !reducedMotion) video.current?.play()?.catch(() => {})
    else video.current?.pause()
  }, [inView, reducedMotion])

  return (
    <video
      ref={video}
      {...silentLoop}
      autoPlay={!reducedMotion}
      className="pointer-events-none absolute max-w-none"
      style={{ left: -14 * scale, top: 1.333 * scale, width: 52 * scale, height: 45.667 * scale }}
    />
  )
}
