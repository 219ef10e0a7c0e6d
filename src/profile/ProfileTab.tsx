import { useState } from 'react'
import { placedWidgets } from '@/avatar/data/roomWidgets'
import { LateAvatarStudio } from '@/avatar/studio/LateAvatarStudio'
import { useIdleTask } from '@/core/time/idle'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { PageBody } from '@/ui/surfaces/PageBody'
import { ProfileHeader } from './ProfileHeader'

export function ProfileTab() {
  const { widgets } = useStudyAvatar()
  const [studioTab, setStudioTab] = useState<'me' | 'widgets' | null>(null)
  useIdleTask(LateAvatarStudio.load)

  return (
    <PageBody className="mx-auto flex max-w-150 flex-col gap-6 px-4.5">
      <ProfileHeader onDecorate={() => setStudioTab(placedWidgets(widgets).length ? 'me' : 'widgets')} />
      {studioTab && <LateAvatarStudio layer={95} view="room" tab={studioTab} onClose={() => setStudioTab(null)} />}
    </PageBody>
  )
}
