import { type RefObject, useEffect } from 'react'

/** The files of one animated mark: the same loop in two encodings. */
export type VideoSources = {
  webm: string
  /** For Apple's engine, which plays it with its transparency. */
  hevc: string
  poster?: string
}

export const burningMarkVideo: VideoSources = {
  webm: '/brand/burning-mark.webm',
  hevc: '/brand/burning-mark.mov',
  poster: '/brand/burning-mark.webp',
}

export const sparkFlameVideo: VideoSources = {
  webm: '/brand/spark-flame.webm',
  hevc: '/brand/spark-flame.mov',
}

export function pickVideoSource({ webm, hevc }: VideoSources) {
  if (typeof document === 'undefined' || navigator.vendor !== 'Apple Computer, Inc.') return webm
  return document.createElement('video').canPlayType('video/mp4; codecs="hvc1"') ? hevc : webm
}

/** Gives a video that was drawn without a source the one that this browser plays best. */
export function useVideoSource(video: RefObject<HTMLVideoElement | null>, { webm, hevc }: Partial<VideoSources>) {
  useEffect(() => {
    if (!video.current || !webm || !hevc) return
    const source = pickVideoSource({ webm, hevc })
    if (video.current.getAttribute('src') !== source) video.current.src = source
  }, [video, webm, hevc])
}
