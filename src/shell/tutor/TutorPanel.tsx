import { ErrorBoundary } from '@/core/launch/ErrorBoundary'
import type { FailureProps } from '@/core/launch/lateComponent'
import { latePart } from '@/core/launch/latePart'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import type { TutorFrame } from '@/zerivu/entry/tutorProps'
import { tutor } from '../mounts'
import { PlainTutorFrame } from './PlainTutorFrame'

const tutorModule = latePart(loadTutorModule, 'idle')

async function loadTutorModule() {
  const [{ TutorHost }, Zerivu] = await Promise.all([import('./TutorHost'), tutor.load()])
  return { TutorHost, Zerivu }
}

/** Mounts the tutor as soon as its code has loaded, whether or not it is open. */
export function TutorPanel(frame: TutorFrame) {
  const module = tutorModule.usePart(frame.open)
  const trouble = tutorModule.useTrouble()
  if (!module) return trouble && <TutorFailure {...frame} trouble={trouble} onRetry={tutorModule.retry} />
  return (
    <ErrorBoundary place="tutor" fallback={retry => <TutorFailure {...frame} trouble="broken" onRetry={retry} />}>
      <module.TutorHost Zerivu={module.Zerivu} {...frame} />
    </ErrorBoundary>
  )
}

function TutorFailure({ trouble, onRetry, ...frame }: TutorFrame & FailureProps) {
  return (
    <PlainTutorFrame {...frame}>
      <ScreenFailure trouble={trouble} onRetry={onRetry} />
    </PlainTutorFrame>
  )
}
