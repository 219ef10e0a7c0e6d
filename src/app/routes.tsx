import { type ComponentType, lazy, Suspense, useEffect, useState } from 'react'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { usePath } from '@/core/history/router'
import { runWhenIdle } from '@/core/time/idle'
import { QuietWelcome } from '@/shell/QuietWelcome'
import { SheetHost } from '@/ui/sheet/SheetHost'
import type { AppPath } from './paths'

const signIn = screen(() => import('@/auth/SignInPages').then(file => file.SignInPages))
const onboarding = screen(() => import('@/onboarding/OnboardingPages').then(file => file.OnboardingPages))

/** The screen of each path, a chunk of its own. A path without one shows the quiet welcome. */
const screens: Partial<Record<AppPath, Screen>> = {
  '/': screen(() => import('@/shell/RootScreen').then(file => file.RootPage)),
  '/auth/mobile': signIn,
  '/auth/password': signIn,
  '/auth/otp': signIn,
  '/onboarding/name': onboarding,
  '/onboarding/avatar': onboarding,
  '/onboarding/stage': onboarding,
  '/onboarding/track': onboarding,
  '/onboarding/field': onboarding,
  '/onboarding/group': onboarding,
  '/onboarding/major': onboarding,
  '/onboarding/grade': onboarding,
  '/onboarding/review': onboarding,
}

interface Screen {
  load: () => Promise<ComponentType>
  Page: ComponentType
}

function screen(fetchPage: Screen['load']): Screen {
  let Fetched: ComponentType | undefined
  const load = async () => (Fetched ??= await fetchPage())
  const Late = lazy(async () => ({ default: await load() }))
  // A lazy component blinks even when its script is there, so a page that has been fetched stands in for it.
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each page, where its file is named
  const Page = () => {
    const [Shown] = useState(() => Fetched ?? Late)
    return <Shown />
  }
  return { load, Page }
}

const screenOf = (path: string) => screens[(path.replace(/\/+$/, '') || '/') as AppPath]

/** Ends when the script of the page that opens first is there; the splash waits for it. */
export async function loadFirstPage() {
  await screenOf(location.pathname)?.load()
}

/** Where signing in and setting out lead; there at once when the student gets so far. */
const fetchNextPages = () => void Promise.allSettled([onboarding.load(), screens['/']?.load()])

export function CurrentPage() {
  const path = usePath()
  const isRoot = path === '/'
  useEffect(() => (isRoot ? undefined : runWhenIdle(fetchNextPages)), [isRoot])
  if (path.startsWith('/dev/')) return null
  const Page = screenOf(path)?.Page ?? QuietWelcome
  const page = (
    <Suspense fallback={<PageSpinner />}>
      <Page />
    </Suspense>
  )
  // The root screen has a frame of its own.
  return isRoot ? page : <SheetHost>{page}</SheetHost>
}
