import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'

export const PasswordVisibilityToggle = ({ visible, onToggle }: { visible: boolean; onToggle: () => void }) => (
  <IconButton
    label={visible ? 'پنهان کردن رمز' : 'نمایش رمز'}
    tone="plain"
    className={visible ? 'text-brand-text' : 'opacity-60'}
    // The field keeps its focus, so that a phone's keyboard stays open.
    onMouseDown={event => event.preventDefault()}
    onClick={onToggle}
  >
    <Icon name="eye" />
  </IconButton>
)
