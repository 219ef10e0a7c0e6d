import type { ReactNode } from 'react'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'

/** The one thing to do on a card that offers questions. */
export const CardActionButton = ({ children, onClick }: { children: ReactNode; onClick: () => void }) => (
  <Button block size="lg" icon={<Icon name="quiz" size={19} />} onClick={onClick}>
    {children}
  </Button>
)
