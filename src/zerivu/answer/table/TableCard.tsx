import { type ReactNode, useRef, useState } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { CopyTableButton } from './CopyTableButton'
import { TableViewer } from './TableViewer'
import css from './table.module.css'

/** A table of an answer, which can be copied and seen on the whole screen. */
export function TableCard({ children }: { children: ReactNode }) {
  const table = useRef<HTMLTableElement>(null)
  const expand = useRef<HTMLButtonElement>(null)
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div className={css.card}>
      <div className="flex items-center gap-1.5 border-line border-b py-1 ps-3.5 pe-1.5 text-mut">
        <Icon name="list" size={15} />
        <span className="label-middle me-auto font-bold text-[12.5px]">جدول</span>
        <CopyTableButton table={table} />
        <IconButton ref={expand} label="نمایش تمام‌صفحه" tone="plain" size={36} onClick={() => setIsOpen(true)}>
          <Icon name="expand" size={16} />
        </IconButton>
      </div>
      <div className={css.scroller}>
        <table ref={table}>{children}</table>
      </div>
      <TableViewer open={isOpen} onClose={() => setIsOpen(false)} returnFocus={expand}>
        {children}
      </TableViewer>
    </div>
  )
}
