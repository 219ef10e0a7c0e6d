import { useState } from 'react'
import { splitWords, wordAt, wordTimes } from './captionTimes'
import { type CoachNarration, coachVoicePositionMs, useCoachVoiceStatus } from './coachVoice'
import { useWhileLive } from './useWhileLive'
import css from './voice.module.css'

/** Shows the narration's text and highlights the word that is being spoken. */
export function CoachCaptions({ narration, id }: { narration: CoachNarration; id: string }) {
  const { status, live } = useCoachVoiceStatus(narration)
  const words = splitWords(narration.text)
  const times = wordTimes(words, narration.audio)
  const [current, setCurrent] = useState(-1)
  useWhileLive(status, () => {
    if (status === 'ended') setCurrent(words.length)
    else setCurrent(status === 'idle' ? -1 : wordAt(times, coachVoicePositionMs()))
  })
  return (
    <p id={id} className={css.captions} data-following={live || status === 'paused' || undefined}>
      {words.map((word, index) => (
        <span key={index}>
          <span data-word={index === current ? 'now' : index > current ? 'next' : undefined}>{word}</span>{' '}
        </span>
      ))}
    </p>
  )
}
