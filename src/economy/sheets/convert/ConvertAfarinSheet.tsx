import { useState } from 'react'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ConvertAfarinForm, type ConvertOffer } from './ConvertAfarinForm'

export function ConvertAfarinSheet({ open, onClose, ...offer }: ConvertOffer & { open: boolean; onClose: () => void }) {
  // Each opening gets a fresh form, also one that comes before the closing animation has ended.
  const [opening, setOpening] = useState({ open, count: 0 })
  if (opening.open !== open) setOpening({ open, count: opening.count + Number(open) })
  return (
    <StudyDrawer open={open} onOpenChange={next => next || onClose()} title="تبدیل آفرین به ولمور" layer={210}>
      <ConvertAfarinForm key={opening.count} {...offer} onDone={onClose} />
    </StudyDrawer>
  )
}
