import { useEffect, useState } from 'react'
import { useScreenActive } from '@/ui/env/screenActive'
import { isDuelMusicOn, setDuelMusicMode, setDuelMusicOn, stopDuelMusic } from '../music/duelMusic'
import type { DuelMusicMode } from '../music/duelScore'

/** Plays the music while the turn is in sight. With null, what plays goes on. */
export function useDuelMusic(mode: DuelMusicMode | null) {
  const [isOn, setOn] = useState(isDuelMusicOn)
  const isActive = useScreenActive()

  useEffect(() => {
    if (mode && isOn && isActive) setDuelMusicMode(mode)
  }, [mode, isOn, isActive])
  useEffect(() => (isActive ? stopDuelMusic : undefined), [isActive])

  function toggle() {
    setDuelMusicOn(!isOn)
    setOn(!isOn)
  }
  return { isOn, toggle }
}
