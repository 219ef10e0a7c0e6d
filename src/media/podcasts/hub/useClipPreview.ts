import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { leaveSoundTurn, takeSoundTurn } from '../../soundTurn'

export const clipSeconds = 30

const silent = { playing: false, busy: false, share: 0 }

/**
 * Plays the first half minute of a podcast that the student doesn't have yet. A list that is fetched again brings another
 * link of the same sound, which is taken at the next start: at once, it would cut the sound off.
 */
export function useClipPreview(link: string | null) {
  const audio = useRef<HTMLAudioElement | null>(null)
  const [state, setState] = useState(silent)
  const change = (part: Partial<typeof silent>) => setState(before => ({ ...before, ...part }))

  function openAudio() {
    const element = new Audio()
    element.preload = 'auto'
    const on = (event: keyof HTMLMediaElementEventMap, react: () => void) =>
      element.addEventListener(event, () => audio.current === element && react())
    on('playing', () => change({ busy: false }))
    on('waiting', () => change({ busy: true }))
    on('pause', () => {
      leaveSoundTurn(element)
      change({ playing: false, busy: false })
    })
    on('ended', () => setState(silent))
    on('error', () => {
      leaveSoundTurn(element)
      change({ playing: false, busy: false })
    })
    on('timeupdate', () => {
      if (element.currentTime >= clipSeconds) stop()
      else if (!element.ended) change({ share: element.currentTime / clipSeconds })
    })
    audio.current = element
    return element
  }

  function stop() {
    if (audio.current) {
      audio.current.pause()
      audio.current.currentTime = 0
    }
    setState(silent)
  }

  function toggle() {
    if (!link) return
    if (state.playing) return stop()
    const element = audio.current ?? openAudio()
    // An element that has failed refuses to play until it is given a source again.
    if (element.error || element.src !== link) element.src = link
    takeSoundTurn(element)
    change({ playing: true, busy: true })
    element.play().catch(() => {
      leaveSoundTurn(element)
      if (audio.current === element) change({ playing: false, busy: false })
    })
  }

  const release = useEffectEvent(() => {
    const element = audio.current
    audio.current = null
    if (!element) return
    element.pause()
    leaveSoundTurn(element)
    element.removeAttribute('src')
    element.load()
    setState(silent)
  })
  const hasLink = link !== null
  useEffect(() => release, [hasLink])

  return { ...state, toggle, stop }
}
