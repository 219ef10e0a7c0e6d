import { type RefObject, useEffect, useSyncExternalStore } from 'react'

/** The files of one animated mark. scripts/assets/brandVideos.ts renders them from the vector art. */
export type VideoSources = {
  webm: string
  /**
   * For Apple's engine, which plays WebM without its transparency. Only Apple's own encoder writes HEVC with
   * transparency, so the app ships none and draws the vector form there.
   */
  hevc?: string
  poster?: string
}

export const burningMarkVideo: VideoSources = {
  webm: '/brand/burning-mark.webm',
  poster: '/brand/burning-mark.webp',
}

export const sparkFlameVideo: VideoSources = { webm: '/brand/spark-flame.webm' }

/** What makes a video element behave like a moving picture. */
export const silentLoop = {
  muted: true,
  loop: true,
  playsInline: true,
  disablePictureInPicture: true,
  disableRemotePlayback: true,
  preload: 'auto',
  tabIndex: -1,
}

/** Returns the file for this browser, or undefined if it needs an encoding that the mark doesn't have. */
export function pickVideoSource({ webm, hevc }: VideoSources) {
  if (typeof document === 'undefined' || navigator.vendor !== 'Apple Computer, Inc.') return webm
  return document.createElement('video').canPlayType('video/mp4; codecs="hvc1"') ? hevc : webm
}

const subscribeToNothing = () => () => {}

/** Returns the sources if this browser has a file among them. A static page assumes so, and is hydrated that way. */
export function usePlayableVideo(sources: VideoSources | undefined) {
  return useSyncExternalStore(
    subscribeToNothing,
    () => (sources && pickVideoSource(sources) ? sources : undefined),
    () => sources,
  )
}

/** Gives a video its source after it is mounted, so that a static page doesn't fetch it alongside its scripts. */
export function useVideoSource(video: RefObject<HTMLVideoElement | null>, sources: VideoSources) {
  useEffect(() => {
    const source = pickVideoSource(sources)
    if (source && video.current?.getAttribute('src') !== source) video.current?.setAttribute('src', source)
  }, [video, sources])
}
