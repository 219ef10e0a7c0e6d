/*
 * Shows the list of remembered facts in a drawer whose open state belongs to the parent.
 */
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { MemoryFactsList } from '@/zerivu/memory/page/MemoryFactsList'

/** What the tutor remembers, for students who don't have its page. */
export function MemorySheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  // When the drawer reports false, the right side of || runs and onClose is called; a report of
  // true is ignored.
  return (
    <StudyDrawer open={open} onOpenChange={isOpen => isOpen || onClose()} title="حافظهٔ dazo" maxHeight="85%">
      <SheetHeader title="حافظهٔ dazo" subtitle="چیزهایی که dazo دربارهٔ تو یادش مونده" onClose={onClose} />
      <ScrollColumn>
        <MemoryFactsList />
      </ScrollColumn>
    </StudyDrawer>
  )
}
