import { useEffect, useEffectEvent, useRef } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { drawLiveLevels, edgeFadeMask } from './waveformDrawing'

interface LiveWaveformProps {
  onStreamReady: (stream: MediaStream) => void
  onError: (error: unknown) => void
  className?: string
}

// It is async so that a page without `mediaDevices` fails like one whose request was refused.
const openMicrophone = async () =>
  navigator.mediaDevices.getUserMedia({
    audio: { echoCancellation: true, noiseSuppression: true, autoGainControl: true },
  })

function closeMicrophone(stream: MediaStream) {
  for (const track of stream.getTracks()) track.stop()
}

/** Holds the microphone for as long as it is mounted, and shows its level. */
export function LiveWaveform({ onStreamReady, onError, className }: LiveWaveformProps) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const reportStream = useEffectEvent(onStreamReady)
  const reportError = useEffectEvent(onError)

  useEffect(() => {
    let isWanted = true
    let stopDrawing: (() => void) | undefined
    const opening = openMicrophone()
    opening
      .then(stream => {
        if (!isWanted) return
        reportStream(stream)
        stopDrawing = drawLiveLevels(canvas.current!, stream)
      })
      .catch(error => isWanted && reportError(error))
    return () => {
      isWanted = false
      stopDrawing?.()
      // The student may grant the permission after the recorder has closed.
      opening.then(closeMicrophone, () => {})
    }
  }, [])

  return (
    <canvas
      ref={canvas}
      role="img"
      aria-label="Live audio waveform"
      className={mergeClassNames('h-14 w-full', className)}
      style={{ maskImage: edgeFadeMask, WebkitMaskImage: edgeFadeMask }}
    />
  )
}
