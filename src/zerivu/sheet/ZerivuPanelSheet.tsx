import type { ReactNode } from 'react'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'

interface ZerivuPanelSheetProps {
  open: boolean
  onClose: () => void
  layer: number
  title: string
  description?: string
  children: ReactNode
  footer?: ReactNode
}

/** A bottom sheet over the tutor, in which something is chosen. */
export function ZerivuPanelSheet({
  open,
  onClose,
  layer,
  title,
  description,
  children,
  footer,
}: ZerivuPanelSheetProps) {
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} layer={layer} maxHeight="86%">
      <SheetHeader title={title} subtitle={description} onClose={onClose} />
      {children}
      {footer && <PanelFooter>{footer}</PanelFooter>}
    </StudyDrawer>
  )
}

/** What a panel ends with. It stays in place while the panel's content scrolls. */
export const PanelFooter = ({ children }: { children: ReactNode }) => (
  <footer className="shrink-0 px-4.5 pt-3 pb-[max(16px,var(--study-safe-area-bottom))]">{children}</footer>
)
