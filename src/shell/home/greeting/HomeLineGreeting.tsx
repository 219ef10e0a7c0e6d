import type { ReactNode } from 'react'
import { useSession } from '@/auth/session/sessionQuery'
import { defaultStudyPreferences } from '@/study/data/records/preferences'
import { useStudyStore } from '@/study/data/store/studyStore'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { useSplashDone } from '@/ui/env/splashDone'
import type { HomeLineInput } from '@/zerivu/homeLine'
import { HomeGreeting } from './HomeGreeting'
import { useHomeLine } from './useHomeLine'

interface HomeLineGreetingProps {
  input: HomeLineInput
  /** True once the data in `input` has loaded. */
  isInputReady: boolean
  onAsk: (prompt: string) => void
  children: ReactNode
}

/** The greeting with the tutor's line for this student. */
export function HomeLineGreeting({ input, isInputReady, onAsk, children }: HomeLineGreetingProps) {
  const name = useSession().data?.user.first_name?.trim()
  const avatar = useStudyAvatar()
  // On a new device the store starts with the default boy, who should not greet a girl. Where the device can't store
  // anything, no other look ever comes, and a placeholder would stay for good.
  const isLookComing = useStudyStore(study => study.storageAvailable) && avatar === defaultStudyPreferences.avatar
  const isSplashDone = useSplashDone()
  // This request takes seconds and the splash waits for running queries, so it starts only after the splash.
  const { data, failed, fromCache } = useHomeLine(input, isSplashDone && isInputReady)
  const prompt = data?.prompt
  return (
    <HomeGreeting
      name={name}
      avatar={isLookComing ? null : avatar}
      line={data?.line || (failed ? 'یه سؤال، یه dazo؛ بزن بریم' : '')}
      write={!fromCache}
      writeReady={isSplashDone}
      onAsk={prompt ? () => onAsk(prompt) : undefined}
    >
      {children}
    </HomeGreeting>
  )
}
