import { useEffect, useEffectEvent } from 'react'
import { registerDrawerHistory } from '@/core/history/drawerHistory'
import { useNavStack } from '@/core/nav/navStack'
import { useScreenActive } from '@/ui/env/screenActive'

/**
 * Makes Back end a mode of the reader, such as a tool in hand, instead of leaving the book. Returns whether Back does so
 * now.
 */
export function useBackOut(isOn: boolean, end: () => void): boolean {
  // The tutor lies over the reader without covering it, and has to be closed first. Beside the reader it is no screen.
  const isUnderTutor = useNavStack(({ stack }) => stack.at(-1)?.kind === 'ai')
  const takesBack = useScreenActive() && isOn && !isUnderTutor
  const endMode = useEffectEvent(end)
  useEffect(() => (takesBack ? registerDrawerHistory(() => endMode()) : undefined), [takesBack])
  return takesBack
}
