import { loadSceneArt } from '@/avatar/scene/AvatarScene'
import { StudyRoom } from '@/study/room/screen/StudyRoom'
import type { PageProps } from './pageProps'

const StudyCrowdPage = ({ actions }: PageProps<'studyCrowd'>) => <StudyRoom {...actions} />

/** The room is full of desks, which would appear one by one if their drawing came after it. */
export async function loadStudyCrowdPage() {
  await loadSceneArt()
  return StudyCrowdPage
}
