import { useEffect } from 'react'
import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import { lateComponent } from '@/core/launch/lateComponent'
import { latePart } from '@/core/launch/latePart'
import type { TutorFrame } from '@/zerivu/entry/tutorProps'
import { tutor } from '../mounts'

const tutorModule = latePart(loadTutorModule, 'idle')

async function loadTutorModule() {
  // The tutor's own files are known only after a first answer, so that is asked for first.
  const [Zerivu, { TutorHost }] = await Promise.all([tutor.load(), import('./TutorHost')])
  return { TutorHost, Zerivu }
}

const TutorStandIn = lateComponent(() => import('./TutorStandIn').then(file => file.TutorStandIn), { when: 'start' })

/** Mounts the tutor as soon as its code has loaded, whether or not it is open. */
export function TutorPanel(frame: TutorFrame) {
  const module = tutorModule.usePart(frame.open)
  const trouble = tutorModule.useTrouble()
  useEffect(() => {
    if (frame.open) void TutorStandIn.load()
  }, [frame.open])
  if (!module) return <TutorStandIn {...frame} trouble={trouble} onRetry={tutorModule.retry} />
  return (
    <ErrorBoundary place="tutor" fallback={retry => <TutorStandIn {...frame} trouble="broken" onRetry={retry} />}>
      <module.TutorHost Zerivu={module.Zerivu} {...frame} />
    </ErrorBoundary>
  )
}
