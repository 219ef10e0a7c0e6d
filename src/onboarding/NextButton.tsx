import type { ComponentProps } from 'react'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

/** Leads on to the next step. */
export const NextButton = (props: ComponentProps<typeof Button>) => (
  <Button size="xl" block trailing={<Icon name="fwd" size={20} strokeWidth={2.6} />} {...props} />
)
