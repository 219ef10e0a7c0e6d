import { type ReactNode, useEffect } from 'react'
import { replacePath } from '@/core/history/router'
import { useLoginFlowStore } from './loginFlow'
import { PageSpinner } from './session/PageSpinner'
import { useSafeReturnTo, withReturnTo } from './session/returnTo'

/** Wraps the sign-in pages after the first one. A reload loses the sign-in, which then begins anew. */
export function RequireLoginFlow({ children }: { children: ReactNode }) {
  const returnTo = useSafeReturnTo()
  const isLost = useLoginFlowStore(({ flowId, mobile }) => !flowId || !mobile)
  useEffect(() => {
    if (isLost) replacePath(withReturnTo('/auth/mobile', returnTo))
  }, [isLost, returnTo])
  return isLost ? <PageSpinner /> : children
}
