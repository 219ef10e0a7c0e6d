import { useEffect, useState } from 'react'
import { runWhenIdle } from '@/core/time/idle'
import type { TutorFrame } from '@/zerivu/entry/tutorProps'
import { tutor } from '../mounts'
import { QuietTutor } from './QuietTutor'

export function TutorPanel(frame: TutorFrame) {
  const module = useTutorModule(frame.open)
  if (!tutor.load) return <QuietTutor {...frame} />
  return module && <module.TutorHost Zerivu={module.Zerivu} {...frame} />
}

async function loadTutorModule() {
  if (!tutor.load) return null
  const [{ TutorHost }, Zerivu] = await Promise.all([import('./TutorHost'), tutor.load()])
  return { TutorHost, Zerivu }
}

/** The tutor's code comes when the app is idle, or when it is opened; after a failure, with the next opening. */
function useTutorModule(open: boolean) {
  const [module, setModule] = useState<Awaited<ReturnType<typeof loadTutorModule>>>(null)
  useEffect(() => {
    if (module) return
    const load = () => void loadTutorModule().then(setModule, () => {})
    return open ? load() : runWhenIdle(load)
  }, [module, open])
  return module
}
