import { lateComponent } from '@/core/launch/lateComponent'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useDuelChallenge } from './duelChallenge'

const CreateDuelSheet = lateComponent(() => import('./CreateDuelSheet').then(file => file.CreateDuelSheet), {
  when: 'idle',
})

/** Lets a screen that leads to duels fetch the sheet before the first tap. */
export const loadDuelChallengeSheet = CreateDuelSheet.loadAhead

/** The sheet of `challengeToDuel`, above whatever screen the student is on. */
export function DuelChallengeSheet() {
  const wasOpened = useLastShown(useDuelChallenge()) !== null
  return wasOpened && <CreateDuelSheet />
}
