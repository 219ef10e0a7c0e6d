import { useEffect, useLayoutEffect, useRef, useState } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import css from './backdropLayer.module.css'
import type { Picture } from './crossfade'

interface BackdropVideoLayerProps {
  picture: Picture
  visible: boolean
  /** Another picture lies over it, or is about to. */
  behind: boolean
  moving: boolean
  /** The student prefers reduced motion: the poster stands for the video. */
  still: boolean
  /** Called when there is something to see. */
  onUp: (src: string) => void
  onFail: (src: string) => void
}

export function BackdropVideoLayer(props: BackdropVideoLayerProps) {
  const { picture, visible, behind, moving, still, onUp, onFail } = props
  const { src, poster } = picture
  const layer = useRef<HTMLDivElement>(null)
  const [hasPoster, setHasPoster] = useState(false)
  const [hasVideo, setHasVideo] = useState(false)
  const isShown = hasPoster || hasVideo
  const scale = still ? 1 : !isShown ? 1.08 : behind || !visible ? 1.04 : 1

  // A poster may load before the first frame. Unless the browser has seen the layer transparent, it would not fade in.
  useLayoutEffect(() => void layer.current?.getBoundingClientRect(), [])

  return (
    <div
      ref={layer}
      data-backdrop={behind ? 'behind' : 'front'}
      className={mergeClassNames(css.layer, behind ? 'z-0' : 'z-1')}
      style={{ opacity: visible && isShown ? 1 : 0, transform: `scale(${scale})` }}
    >
      {poster && (
        <img
          src={poster}
          alt=""
          className={css.picture}
          onLoad={() => {
            setHasPoster(true)
            onUp(src)
          }}
        />
      )}
      {!(still && poster) && (
        <LoopingVideo
          picture={picture}
          moving={moving}
          shown={hasVideo}
          onShow={() => {
            setHasVideo(true)
            onUp(src)
          }}
          onFail={() => onFail(src)}
        />
      )}
      <div className={css.scrim} />
      <div className={css.veil} style={{ opacity: behind ? 0.45 : 0 }} />
    </div>
  )
}

interface LoopingVideoProps {
  picture: Picture
  moving: boolean
  shown: boolean
  onShow: () => void
  onFail: () => void
}

function LoopingVideo({ picture, moving, shown, onShow, onFail }: LoopingVideoProps) {
  const video = useRef<HTMLVideoElement>(null)

  useEffect(() => {
    // Some browsers let a video start by itself only if it was muted in all three ways.
    video.current!.defaultMuted = true
    video.current!.muted = true
    video.current!.setAttribute('muted', '')
  }, [])

  useEffect(() => {
    function follow() {
      // A refused start leaves the poster or the first frame.
      if (moving && !document.hidden) video.current?.play().catch(() => {})
      else video.current?.pause()
    }
    follow()
    document.addEventListener('visibilitychange', follow)
    return () => document.removeEventListener('visibilitychange', follow)
  }, [moving])

  return (
    <video
      ref={video}
      src={picture.src}
      poster={picture.poster ?? undefined}
      autoPlay={moving}
      loop
      muted
      playsInline
      disablePictureInPicture
      disableRemotePlayback
      preload="auto"
      tabIndex={-1}
      className={mergeClassNames(css.picture, css.video)}
      style={{ opacity: shown ? 1 : 0 }}
      onPlaying={onShow}
      onLoadedData={() => {
        if (!moving) onShow()
      }}
      onError={onFail}
    />
  )
}
