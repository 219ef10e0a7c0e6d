import { useState } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { useIdleTask } from '@/core/time/idle'
import type { MusicSheetProps } from './MusicSheet'

const MusicSheet = lateComponent(() => import('./MusicSheet').then(file => file.MusicSheet), { when: 'use' })

/** The music sheet for a control that opens it. Its code is fetched when the page is idle, or with the first opening. */
export function LateMusicSheet(props: MusicSheetProps) {
  const [wasOpened, setWasOpened] = useState(props.open)
  if (props.open && !wasOpened) setWasOpened(true)
  useIdleTask(MusicSheet.loadAhead)
  return wasOpened && <MusicSheet {...props} />
}
