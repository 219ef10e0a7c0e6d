import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { leaveSoundTurn, takeSoundTurn } from '../../soundTurn'

export const sampleSeconds = 20

/** Plays a track's sample, for twenty seconds at most. The music pauses for it, and stays paused. */
export function useTrackSample(url: string | null) {
  const audio = useRef<HTMLAudioElement | null>(null)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [playing, setPlaying] = useState(false)

  function stop() {
    clearTimeout(timer.current)
    const sample = audio.current
    audio.current = null
    sample?.pause()
    if (sample) leaveSoundTurn(sample)
    setPlaying(false)
  }

  async function start() {
    if (!url) return
    stop()
    const sample = new Audio(url)
    audio.current = sample
    takeSoundTurn(sample)
    sample.addEventListener('ended', stop)
    // Another player may have taken its turn.
    sample.addEventListener('pause', () => audio.current === sample && stop())
    try {
      await sample.play()
    } catch {
      if (audio.current === sample) stop()
      return
    }
    // It may have been stopped before it began.
    if (audio.current !== sample) return sample.pause()
    setPlaying(true)
    timer.current = setTimeout(stop, sampleSeconds * 1000)
  }

  const stopOnLeave = useEffectEvent(stop)
  useEffect(() => () => stopOnLeave(), [])
  return { playing, start, stop }
}
