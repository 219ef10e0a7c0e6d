import { Icon } from '../icons/Icon'
import type { IconName } from '../icons/iconArt'

/** An icon in the size and weight that toasts use. */
export const ToastIcon = ({ name }: { name: IconName }) => <Icon name={name} size={20} strokeWidth={2.3} />
