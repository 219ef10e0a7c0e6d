import { useStrayTap } from '@/ui/activity/strayTaps'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { type MenuWrapperProps, useFloatingMenu } from './useFloatingMenu'

interface MarkDeleteButtonProps {
  wrapperProps: MenuWrapperProps
  /** The mark has a handle for turning it above its middle, which the button must not cover. */
  besideRotate: boolean
  onDelete: () => void
}

export function MarkDeleteButton({ wrapperProps, besideRotate, onDelete }: MarkDeleteButtonProps) {
  // At the top of the stage, the button lies over the mark and so under the finger that has selected it.
  const isStrayTap = useStrayTap()
  const menu = useFloatingMenu((_action, isPress) => {
    if (!isPress || !isStrayTap({ detail: 1 }, 'final')) onDelete()
  })
  return (
    <div {...wrapperProps} data-no-interaction="">
      <div
        ref={menu}
        className={`pointer-events-auto absolute -top-[51px] left-1/2 flex -translate-y-1/2 ${besideRotate ? 'ml-6' : '-translate-x-1/2'}`}
      >
        <IconButton round label="حذف" size={38} data-action="delete" className="text-danger shadow-vm-float">
          <Icon name="trash" size={18} />
        </IconButton>
      </div>
    </div>
  )
}
