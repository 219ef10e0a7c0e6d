import { lateComponent } from '@/core/launch/lateComponent'
import type { AvatarStudioProps } from './AvatarStudio'

/** The studio, fetched when it is first opened. Mount it to open it. */
export const LateAvatarStudio = lateComponent<AvatarStudioProps>(
  () => import('./AvatarStudio').then(file => file.AvatarStudio),
  { when: 'use' },
)
