/*
 * Gives the shared icon button a fixed size, round shape and plain tone. These come after the
 * spread props, so a caller can't override them, while its classes are merged with the muted
 * colour.
 */
import type { ComponentProps } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface BoxButtonProps extends Omit<ComponentProps<typeof IconButton>, 'children'> {
  icon: IconName
}

/** A small round button in the composer's foot. */
export const BoxButton = ({ icon, className, ...rest }: BoxButtonProps) => (
  <IconButton {...rest} size={36} round tone="plain" className={mergeClassNames('text-mut', className)}>
    <Icon name={icon} size={20} />
  </IconButton>
)
