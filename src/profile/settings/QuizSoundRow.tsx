/*
 * Draws the settings row that turns the quiz sounds on or off. The stored choice gives the first
 * state, and the subtitle follows the switch.
 */
import { useState } from 'react'
import { isQuizSoundOn, setQuizSoundOn } from '@/quiz/quizSounds'
import { Switch } from '@/ui/controls/Switch'
import { ListRow } from '@/ui/surfaces/ListRow'
import { ToneTile } from '../rows/ToneTile'
import { WholeText } from './WholeText'

const titleId = 'quiz-sound-row-title'

export function QuizSoundRow() {
  // The function itself is passed, so React calls it for the first render only.
  const [isOn, setIsOn] = useState(isQuizSoundOn)
  return (
    <ListRow
      leading={<ToneTile tone="brand" icon="volume" />}
      title={<span id={titleId}>صدای آزمونک</span>}
      subtitle={<WholeText>{isOn ? 'جواب درست و غلط هر کدوم صدای خودشون رو دارن' : 'بی‌صدا؛ فقط لرزش'}</WholeText>}
      trailing={
        <Switch
          checked={isOn}
          labelledBy={titleId}
          onChange={next => {
            setQuizSoundOn(next)
            setIsOn(next)
          }}
        />
      }
    />
  )
}
