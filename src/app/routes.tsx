import { type ComponentType, useEffect } from 'react'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { replacePath, usePath } from '@/core/history/router'
import { lateComponent } from '@/core/launch/lateComponent'
import { runWhenIdle } from '@/core/time/idle'
import { TabFailure } from '@/shell/pages/TabFailure'
import { SheetHost } from '@/ui/sheet/SheetHost'
import type { AppPath } from './paths'

const screen = (fetchPage: () => Promise<ComponentType>, isFrame = false) =>
  lateComponent(fetchPage, { when: 'use', StandIn: PageSpinner, Failure: TabFailure, isFrame })

const rootScreen = screen(() => import('@/shell/RootScreen').then(file => file.RootPage), true)
const signIn = screen(() => import('@/auth/SignInPages').then(file => file.SignInPages))
const onboarding = screen(() => import('@/onboarding/OnboardingPages').then(file => file.OnboardingPages))

const screens: Record<Exclude<AppPath, `/dev/${string}`>, ReturnType<typeof screen>> = {
  '/': rootScreen,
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
  '/legal/privacy': screen(() => import('./rarePages').then(file => file.loadPrivacyPage())),
  '/legal/terms': screen(() => import('./rarePages').then(file => file.loadTermsPage())),
  '/profile/education': screen(() => import('./rarePages').then(file => file.loadEducationPage())),
  '/profile/security': screen(() => import('./rarePages').then(file => file.loadSecurityPage())),
  '/gift': screen(() => import('./rarePages').then(file => file.loadGiftPage())),
  '/jozve/connect': screen(() => import('./rarePages').then(file => file.loadHandoutConnectPage())),
}

const screenOf = (path: string): ReturnType<typeof screen> | undefined =>
  screens[(path.replace(/\/+$/, '') || '/') as keyof typeof screens]

/** Resolves when the first page's script has loaded, to false if it failed to. The splash waits for this. */
export const loadFirstPage = async () => (await (screenOf(location.pathname) ?? rootScreen).load()) !== null

// Without this it would be fetched only once React has rendered a spinner in its place.
void loadFirstPage()

/** Fetches the pages that sign-in and onboarding lead to, so that they open at once. */
function fetchNextPages() {
  void onboarding.load()
  void rootScreen.load()
}

/** Leads a mistyped or outdated address to the home screen. */
function UnknownPage() {
  useEffect(() => replacePath('/'), [])
  return null
}

export function CurrentPage() {
  const path = usePath()
  const isRoot = path === '/'
  useEffect(() => (isRoot ? undefined : runWhenIdle(fetchNextPages)), [isRoot])
  if (path.startsWith('/dev/')) return null
  const Page = screenOf(path)
  if (!Page) return <UnknownPage />
  // The root screen renders its own `SheetHost`.
  return isRoot ? (
    <Page />
  ) : (
    <SheetHost>
      <Page />
    </SheetHost>
  )
}
