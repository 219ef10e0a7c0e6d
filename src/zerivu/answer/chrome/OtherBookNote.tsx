import { Icon } from '@/ui/icons/Icon'
import type { OtherBook } from '../sources'

/** Says that the student's own book didn't have the answer. */
export function OtherBookNote({ book }: { book: OtherBook }) {
  return (
    <div className="flex items-start gap-2.5 rounded-vm-md bg-info-quiet px-3.5 py-3 text-[13px] leading-6">
      <Icon name="book" size={17} className="mt-0.75 shrink-0 text-info" />
      <div>
        <strong className="font-extrabold text-ink">از «{book.title}» جواب دادم</strong>
        <p className="text-mut">
          {book.higherGrade
            ? 'توی کتاب خودت نبود؛ این مطلب مال پایهٔ بالاتره و شاید جزو امتحانت نباشه.'
            : 'توی کتاب خودت نبود.'}
        </p>
      </div>
    </div>
  )
}
