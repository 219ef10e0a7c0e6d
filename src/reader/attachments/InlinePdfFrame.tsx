/*
 * Gives a PDF shown inside a note its header and its body. The same frame serves while the file
 * opens, after a failure and around the pages, so the title and the close button stay in place
 * throughout.
 */
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import { Spinner } from '@/ui/indicators/Spinner'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'

interface InlinePdfFrameProps {
  name: string
  subtitle?: string
  controls?: ReactNode
  /** It is shown in place of the pages. */
  failure?: string
  onClose: () => void
  /** The pages. Without them and without a failure, the frame says that the file is opening. */
  children?: ReactNode
}

/**
 * The subtitle falls back to a plain "PDF" for as long as the page count isn't known.
 */
export function InlinePdfFrame({ name, subtitle = 'PDF', controls, failure, onClose, children }: InlinePdfFrameProps) {
  // Children win over a failure if both are given. The body is marked so that Base UI's swipe
  // gestures leave drags over the pages alone. A failure has the alert role, which screen readers
  // announce at once, while the waiting text is a quieter status.
  return (
    <div dir="rtl" className="flex min-h-0 flex-1 flex-col">
      <SheetHeader
        title={
          <span className="flex items-center gap-2 text-[15px]">
            <span className="rounded-md bg-danger-quiet px-1.5 py-0.5 text-[10px] text-danger">PDF</span>
            <span dir="auto" className="truncate">
              {name}
            </span>
          </span>
        }
        subtitle={subtitle}
        aside={controls}
        closeLabel="بستن فایل"
        onClose={onClose}
      />
      <div data-base-ui-swipe-ignore className="relative min-h-0 flex-1 bg-sunk">
        {children ?? (
          <p
            role={failure ? 'alert' : 'status'}
            className="flex h-full flex-col items-center justify-center gap-3 px-8 text-center text-[13.5px] text-mut"
          >
            {failure ? <Icon name="warn" size={26} /> : <Spinner size={24} />}
            {failure ?? 'داره فایل باز می‌شه…'}
          </p>
        )}
      </div>
    </div>
  )
}
