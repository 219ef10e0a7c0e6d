import { Icon } from '../icons/Icon'
import type { IconName } from '../icons/iconArt'

/** An icon as toasts show it. */
export const ToastIcon = ({ name }: { name: IconName }) => <Icon name={name} size={20} strokeWidth={2.3} />
