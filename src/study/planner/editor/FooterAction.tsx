import type { ComponentProps } from 'react'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'

interface FooterActionProps extends Pick<ComponentProps<typeof Button>, 'title' | 'disabled' | 'isFinal' | 'onClick'> {
  icon: IconName
  label: string
  danger?: boolean
}

export const FooterAction = ({ icon, label, danger, ...button }: FooterActionProps) => (
  <Button
    size="lg"
    variant={danger ? 'danger' : 'secondary'}
    aria-label={label}
    title={label}
    className="w-13 px-0"
    icon={<Icon name={icon} />}
    {...button}
  />
)
