import { useEffect } from 'react'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { useSession } from '@/auth/session/sessionQuery'
import { openPath, replacePath } from '@/core/history/router'
import { captureOccasionSource } from '../occasionSource'
import { OccasionPage } from '../page/OccasionPage'

/** The page that a shared gift link opens. A student who has finished onboarding is sent on to the root screen. */
export function GiftPage() {
  const { data: session, isPending } = useSession()
  const isDone = Boolean(session && !session.onboarding_required)
  // This has to come first, because the redirect drops the link's query.
  useEffect(() => void captureOccasionSource(), [])
  useEffect(() => {
    if (isDone) replacePath('/#/gift')
  }, [isDone])

  if (isPending || isDone) return <PageSpinner />
  const nextPath = session ? '/onboarding/name' : '/auth/mobile'
  return (
    <main className="h-full overflow-y-auto overflow-x-hidden">
      <OccasionPage signedIn={false} onBack={() => replacePath(nextPath)} onSignIn={() => openPath(nextPath)} />
    </main>
  )
}
