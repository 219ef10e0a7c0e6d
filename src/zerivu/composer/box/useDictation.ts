/*
 * Wraps the browser's speech recognition in a hook that hands final transcripts to its caller. The
 * `running` ref names the one recogniser whose events count, and handlers of any other return
 * early. `listening` follows that ref for rendering, and also switches on the effect that aborts
 * when the page is hidden, the screen turns inactive or the component unmounts.
 */
import { useEffect, useRef, useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { useScreenActive } from '@/ui/env/screenActive'

// TypeScript doesn't know the browser's speech recognition, which has no standard yet.

interface SpeechResult {
  isFinal: boolean
  0: { transcript: string }
}

interface Recogniser {
  lang: string
  interimResults: boolean
  continuous: boolean
  onresult: (event: { resultIndex: number; results: ArrayLike<SpeechResult> }) => void
  onend: () => void
  onerror: () => void
  start: () => void
  stop: () => void
  abort: () => void
}

type SpeechWindow = Window & Partial<Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => Recogniser>>

const findRecogniser = () => {
  const { SpeechRecognition, webkitSpeechRecognition } = window as SpeechWindow
  return SpeechRecognition ?? webkitSpeechRecognition
}

/** Writes down what the student says, one utterance at a time. */
export function useDictation(onTranscript: (transcript: string) => void) {
  const [supported] = useState(() => findRecogniser() !== undefined)
  const [listening, setListening] = useState(false)
  const running = useRef<Recogniser>(undefined)
  const isActive = useScreenActive()
  const hear = useLatestCallback(onTranscript)

  const abort = useLatestCallback(() => {
    const recogniser = running.current
    // Cleared before `abort()`, so that events which the aborting itself causes no longer match
    // `running` and are ignored.
    running.current = undefined
    setListening(false)
    recogniser?.abort()
  })

  // The tutor stays mounted when it is closed, and a microphone that nobody sees must not stay open.
  useEffect(() => {
    if (!listening || !isActive) return
    const onHide = () => document.hidden && abort()
    document.addEventListener('visibilitychange', onHide)
    return () => {
      document.removeEventListener('visibilitychange', onHide)
      // After a normal end this runs too, but `running` is already undefined then and nothing is
      // aborted.
      abort()
    }
  }, [listening, isActive, abort])

  const start = () => {
    const Recogniser = findRecogniser()
    // A second start while one recogniser runs is ignored.
    if (!Recogniser || running.current) return
    const recogniser = new Recogniser()
    const end = () => {
      if (running.current !== recogniser) return
      running.current = undefined
      setListening(false)
    }
    recogniser.lang = 'fa-IR'
    recogniser.interimResults = false
    recogniser.continuous = false
    recogniser.onresult = ({ resultIndex, results }) => {
      if (running.current !== recogniser) return
      // Takes only what is new in this event: with `resultIndex` 1 and two results, the first one
      // is skipped and isn't passed on twice.
      const heard = Array.from(results)
        .slice(resultIndex)
        .filter(result => result.isFinal)
        .map(result => result[0].transcript)
      const transcript = heard.join('').trim()
      if (transcript) hear(transcript)
    }
    recogniser.onend = end
    recogniser.onerror = end
    running.current = recogniser
    setListening(true)
    try {
      recogniser.start()
    } catch {
      // `start()` can throw, and without this the hook would keep listening and refuse each later
      // start.
      end()
    }
  }

  // Unlike `abort`, this leaves `running` set, so a last result still reaches `hear` before
  // `onend` resets the state.
  return { supported, listening, start, stop: () => running.current?.stop() }
}
