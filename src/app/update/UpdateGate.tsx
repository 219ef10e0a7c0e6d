import { Activity, type ReactNode, useState } from 'react'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'

const UpdateView = lateComponent(() => import('./UpdateView').then(file => file.UpdateView), { when: 'start' })

/** Draws the pages, unless an update takes their place. They are only hidden, so that nothing typed in them is lost. */
export function UpdateGate({ children }: { children: ReactNode }) {
  const [isBlocking, setBlocking] = useState(false)
  return (
    <>
      <Activity mode={isBlocking ? 'hidden' : 'visible'}>{children}</Activity>
      <ErrorBoundary place="update">
        <UpdateView onBlocking={setBlocking} />
      </ErrorBoundary>
    </>
  )
}
