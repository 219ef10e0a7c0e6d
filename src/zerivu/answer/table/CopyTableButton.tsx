import type { RefObject } from 'react'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { useCopiedFlag } from '../useCopiedFlag'
import { tableToTsv } from './tableToTsv'

export function CopyTableButton({ table }: { table: RefObject<HTMLTableElement | null> }) {
  const [isCopied, copy] = useCopiedFlag()
  return (
    <IconButton
      label={isCopied ? 'کپی شد' : 'کپی جدول'}
      tone="plain"
      size={36}
      data-done={isCopied || undefined}
      className="data-done:text-brand-text"
      onClick={() => copy(tableToTsv(table.current!))}
    >
      <Icon name={isCopied ? 'check' : 'copy'} size={16} />
    </IconButton>
  )
}
