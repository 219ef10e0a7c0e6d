/*
 * Draws the tutor's sheet from one shared tutor object. useTutor builds that object from the
 * props, and the head, log, foot and panels all receive the same one, so they work on one
 * conversation. The slash state made from it goes to the foot, and the panels can open its topic
 * menu.
 */
import { useEffect } from 'react'
import { useSession } from '@/auth/session/sessionQuery'
import { claimMistakes } from './cards/mistakes'
import type { ZerivuProps } from './entry/tutorProps'
import { SparkFlight } from './sheet/flight/SparkFlight'
import { ZerivuSheetHost } from './sheet/frame/ZerivuSheetHost'
import { TutorFoot } from './sheet/root/TutorFoot'
import { TutorHead } from './sheet/root/TutorHead'
import { TutorLog } from './sheet/root/TutorLog'
import { TutorPanels } from './sheet/root/TutorPanels'
import { useTutor } from './sheet/root/useTutor'
import { useTutorSlash } from './sheet/root/useTutorSlash'

/** The tutor. It stays mounted while it is closed, so that its conversation goes on. */
export function Zerivu(props: ZerivuProps) {
  const { open, docked, layer, onClose } = props
  const tutor = useTutor(props)
  const slash = useTutorSlash(tutor)
  const userId = useSession().data?.user.id
  // The session may have no user yet, so this waits for an id and runs again when the id changes.
  useEffect(() => {
    if (userId) claimMistakes(userId)
  }, [userId])
  return (
    <ZerivuSheetHost open={open} docked={docked} layer={layer} onClose={onClose}>
      <div className="relative min-h-0 flex-1">
        <TutorHead tutor={tutor} />
        <TutorLog tutor={tutor} />
        <TutorFoot tutor={tutor} slash={slash} />
        <TutorPanels tutor={tutor} openTopicMenu={() => slash.open(true)} />
      </div>
      <SparkFlight busy={tutor.chat.busy} open={open} />
    </ZerivuSheetHost>
  )
}
