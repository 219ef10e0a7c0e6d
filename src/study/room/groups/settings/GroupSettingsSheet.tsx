import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import type { GroupReply } from '../../data/groups'
import { GroupSettingsBody, type GroupSettingsBodyProps } from './GroupSettingsBody'

interface GroupSettingsSheetProps extends Omit<GroupSettingsBodyProps, 'detail'> {
  open: boolean
  detail: GroupReply | null
}

/** The group's code and members, and for its owner everything that can be changed. */
export function GroupSettingsSheet({ open, detail, ...rest }: GroupSettingsSheetProps) {
  const group = detail?.group
  return (
    <StudyDrawer
      open={open && detail !== null}
      onOpenChange={isOpen => isOpen || rest.onClose()}
      title={group ? `${group.emoji} ${group.name}` : 'گروه'}
      topOffset={38}
      virtualKeyboardAware
    >
      {/* After a rename the name field and the last step to leaving start from the new values. */}
      {detail && group && (
        <GroupSettingsBody key={`${group.id} ${group.emoji} ${group.name}`} detail={detail} {...rest} />
      )}
    </StudyDrawer>
  )
}
