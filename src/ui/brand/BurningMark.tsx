import { memo, useRef } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { useReducedMotion } from '../env/signals'
import { burningMarkVideo, silentLoop, usePlayableVideo, useVideoSource, type VideoSources } from './brandVideo'
import { usePauseWhenHidden } from './usePauseWhenHidden'

interface MarkProps {
  size: number
  label: string
}

/** The poster is the first frame of the vector form, so nothing jumps when the outlines arrive. */
const Poster = ({ size, label }: MarkProps) => (
  <img src={burningMarkVideo.poster} width={size} height={size} alt={label} draggable={false} />
)

const VectorMark = lateComponent(() => import('./burn/BurningMarkArt').then(file => file.BurningMarkArt), {
  when: 'use',
  StandIn: Poster,
})

/** The large emblem: the logo with a living flame for its spark, in its own colours in both themes. */
export const BurningMark = memo(function BurningMark({
  size = 150,
  label = 'ولمور',
  video,
}: Partial<MarkProps> & { video?: VideoSources }) {
  const sources = usePlayableVideo(video)
  const reducedMotion = useReducedMotion()
  if (!sources || reducedMotion) return <VectorMark size={size} label={label} />
  return <VideoMark size={size} label={label} sources={sources} />
})

function VideoMark({ size, label, sources }: MarkProps & { sources: VideoSources }) {
  const video = useRef<HTMLVideoElement>(null)
  useVideoSource(video, sources)
  usePauseWhenHidden(video)
  return (
    // A video can't be an image itself. What is inside of one isn't read out.
    <span role="img" aria-label={label}>
      <video
        ref={video}
        {...silentLoop}
        autoPlay
        poster={sources.poster}
        width={size}
        height={size}
        className="pointer-events-none block max-w-none"
      />
    </span>
  )
}
