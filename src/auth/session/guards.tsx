import { type ReactNode, useEffect, useState } from 'react'
import { replacePath } from '@/core/history/router'
import { isOpeningSignIn } from '@/core/session/logout'
import type { Session } from '@/core/session/records'
import { PageSpinner } from './PageSpinner'
import { safeReturnTo, withReturnTo } from './returnTo'
import { useSession } from './sessionQuery'

/** For pages of students who have finished onboarding. */
export function RequireSignIn({ children }: { children: ReactNode }) {
  const { data: session, isPending } = useSession()
  if (isPending) return <PageSpinner />
  if (!session) return <Redirect key="sign-in" to={() => withReturnTo('/auth/mobile', pageRoute())} />
  if (session.onboarding_required) {
    return <Redirect key="onboarding" to={() => withReturnTo('/onboarding/name', pageRoute())} />
  }
  return children
}

/** For the first page of sign-in. */
export function RequireGuest({ children }: { children: ReactNode }) {
  const { data: session, isPending } = useSession()
  if (isPending) return <PageSpinner />
  if (session) return <Redirect to={() => pageAfterSignIn(session)} />
  return children
}

/** For the steps of onboarding; the last one sets `allowDone`, or it would be thrown out as it finishes. */
export function RequireOnboarding({ children, allowDone = false }: { children: ReactNode; allowDone?: boolean }) {
  const { data: session, isPending } = useSession()
  if (isPending) return <PageSpinner />
  if (!session) return <Redirect key="sign-in" to={() => '/auth/mobile'} />
  if (!session.onboarding_required && !allowDone) return <Redirect key="home" to={() => '/'} />
  return children
}

/** The page may have been reloaded during a sign-in, so the stored return address still counts. */
function pageAfterSignIn(session: Session) {
  const returnTo = new URLSearchParams(location.search).get('returnTo')
  if (!session.onboarding_required) return safeReturnTo(returnTo)
  return returnTo ? withReturnTo('/onboarding/name', safeReturnTo(returnTo)) : '/onboarding/name'
}

const pageRoute = () => location.pathname + location.hash

function Redirect({ to }: { to: () => string }) {
  const [address] = useState(to)
  useEffect(() => {
    if (!isOpeningSignIn()) replacePath(address)
  }, [address])
  return <PageSpinner />
}
