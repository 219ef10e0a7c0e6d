/*
 * A bottom sheet that lists the grades under their stages and reports the one tapped. Whether it
 * is open is up to the parent: the sheet only asks to be closed through onClose, and a pick goes
 * out through onPick. Each line is a GradeRow, built by one helper for the stages and for the
 * group of other books.
 */
import { pickerRowLook } from '@/books/picker/pickerLook'
import { gradeName } from '@/books/store/bookLookup'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { Badge } from '@/ui/surfaces/Badge'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { countsLine } from '../libraryRules'
import type { GradeKey } from '../libraryTab'
import { type GradeInfo, gradeKeyLabel, stagesWithGrades } from './grades'

interface GradePickerSheetProps {
  open: boolean
  grades: readonly GradeInfo[]
  current: GradeKey
  /**
   * A pick doesn't close the sheet by itself; the parent has to set open to false.
   */
  onPick: (grade: GradeKey) => void
  onClose: () => void
}

/**
 * Serves both as the title of the drawer and as the visible heading, so that the two stay the
 * same.
 */
const title = 'کدوم پایه رو ببینی؟'

export function GradePickerSheet({ open, grades, current, onPick, onClose }: GradePickerSheetProps) {
  // Has no number to be named by, so it is taken out here and drawn last, beneath a line of its
  // own. Without such books the section is left out.
  const other = grades.find(info => info.key === 'other')
  const row = (info: GradeInfo) => (
    <GradeRow key={info.key} info={info} current={info.key === current} onPick={() => onPick(info.key)} />
  )
  // The drawer reports both directions of change; only closing is passed on, since opening belongs
  // to the parent.
  return (
    <StudyDrawer open={open} onOpenChange={next => !next && onClose()} title={title} maxHeight="85%">
      <SheetHeader title={title} subtitle="کتاب‌ها و جزوه‌های همهٔ پایه‌ها اینجاست" onClose={onClose} />
      <ScrollColumn className="gap-3 px-3">
        {stagesWithGrades(grades).map(stage => (
          <section key={stage.key}>
            <h3 className="flex items-baseline gap-2 px-3 pb-1 font-extrabold text-[12.5px] text-mut">
              {stage.label}
              <span className="font-medium text-[11px] text-faint">{stage.range}</span>
            </h3>
            {stage.grades.map(row)}
          </section>
        ))}
        {other && <section className="border-line border-t pt-3">{row(other)}</section>}
      </ScrollColumn>
    </StudyDrawer>
  )
}

/**
 * The check and the pressed state follow current, the badge follows info.mine. They are
 * independent: a student who looks at another grade sees the badge on one row and the check on
 * another.
 */
function GradeRow({ info, current, onPick }: { info: GradeInfo; current: boolean; onPick: () => void }) {
  return (
    <button
      type="button"
      aria-pressed={current}
      onClick={onPick}
      className={mergeClassNames(
        'press-98 flex h-12 w-full items-center gap-2 rounded-vm-md px-3',
        pickerRowLook(current),
      )}
    >
      <span className="font-extrabold text-[14px] text-ink">
        {info.key === 'other' ? gradeKeyLabel(info.key) : gradeName(info.key)}
      </span>
      {info.mine && <Badge tone="brand">پایهٔ تو</Badge>}
      <span className="ms-auto text-[11.5px] text-faint">{countsLine(info.books, info.handouts)}</span>
      {current && <Icon name="check" size={16} strokeWidth={2.8} className="text-brand-text" />}
    </button>
  )
}
