/*
 * Lets a student fill in an exam of their own, from its kind and title down to sittings and their
 * sections, and save or delete it. One `exam` state holds the whole form: the cards and sheets
 * report partial changes, which are merged in here by key, and each render derives the refusal and
 * the finished exam from it. startExam supplies the opening content, and useKeptForm is handed the
 * current content with the tries of saving. A save and a deletion are then reported under the key
 * of that same form.
 */
import { type ReactNode, useState } from 'react'
import { BookPickerSheet } from '@/books/picker/BookPickerSheet'
import { bookShortTitle } from '@/books/store/bookLookup'
import { toPersianDigits } from '@/core/format/persian'
import { trackEvent } from '@/core/telemetry/telemetry'
import { toBookRecords } from '@/library/data/bookRecords'
import { useLibraryBooks } from '@/library/data/libraryQueries'
import { isSame } from '@/study/data/records/unchanged'
import { dropForm, settleForm, useKeptForm } from '@/study/planner/data/unsavedForms'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { normaliseCustomExam, validateCustomExam } from '../customExam'
import { deleteCustomExam } from '../data/examApi'
import { useMyExams, useMyExamsMutation } from '../data/examQueries'
import type { CustomExam } from '../data/examRecords'
import { useSaveCustomExam } from '../data/useSaveCustomExam'
import { ExamFormFooter } from '../form/ExamFormFooter'
import { TargetButtons } from '../form/TargetButtons'
import { CustomSittingCard } from './CustomSittingCard'
import { ExamDayPickerSheet } from './ExamDayPickerSheet'
import { ExamKindSwitch } from './ExamKindSwitch'
import { type EditedSection, type EditedSitting, editExam, finishEdit, newSitting } from './editedExam'
import { changedExam } from './examChanges'
import { startExam } from './startedExam'

/**
 * The Record type makes a kind that is added to the schema fail to compile until it has an example
 * here.
 */
const titleExamples: Record<CustomExam['kind'], string> = {
  school: 'مثلاً «امتحان شیمی مدرسه»',
  final: 'مثلاً «نهایی‌های خرداد»',
  konkur: 'مثلاً «کنکور تیر»',
  other: 'مثلاً «المپیاد زیست»',
}
const targets = [null, 50, 70, 90]

interface CustomExamEditorProps {
  /** A form that was left before it was saved is continued under the same name. */
  name: string
  /** It is copied once, when the editor is mounted. */
  initial: CustomExam
  /** True if `initial` is the exam as the server has it, and not a new one or a proposal. */
  isStored: boolean
  /** The days of the exam as the server has it. */
  storedDays?: (string | null)[]
  today: string
  /**
   * Goes to both picker sheets, which open from within this form.
   */
  layer?: number
  /** Called with the exam's programme id, or with null if it can't be told from the answer. */
  onSaved: (id: string | null) => void
  /**
   * Deletion is offered only if this is given and the exam has an id.
   */
  onDeleted?: () => void
}

/** The form of an exam that the student enters. */
export function CustomExamEditor(props: CustomExamEditorProps) {
  const { name, initial, isStored, storedDays, today, layer, onSaved, onDeleted } = props
  const mine = useMyExams().data
  // The initializer runs on mounting, so exams that arrive in `mine` later don't change what the
  // form started from.
  const [started] = useState(() => startExam(name, initial, mine))
  const [exam, setExam] = useState(() => {
    // The tries belong to saving and aren't a field of the form, so they are split off here and
    // joined to it again when it is kept.
    const { tries: _tries, ...left } = started.form
    return editExam(left)
  })
  // Not reset once it is set, so the refusal stays hidden until the first attempt to save and then
  // follows each later change.
  const [isTried, setTried] = useState(false)
  // The sitting as it was when its day was tapped. The picked day is merged into the current exam
  // by the sitting's key, not written to this copy.
  const [daySitting, pickDayOf] = useState<EditedSitting | null>(null)
  const [bookSection, pickBookOf] = useState<EditedSection | null>(null)
  // A new exam or a proposal carries on with the tries its form was left with. A stored exam
  // passes null, and a function that hands changedExam the server's exam together with the opened,
  // sent and left ones.
  const saving = useSaveCustomExam(
    // The form of a stored exam opens with what the server has by then, so the tries before that are settled.
    isStored ? null : started.form.tries,
    isStored ? (stored, left, sent) => changedExam(stored, { opened: started.opened, sent, left }) : undefined,
  )
  const deleting = useMyExamsMutation(deleteCustomExam)
  const books = toBookRecords(useLibraryBooks().books)
  const refusal = validateCustomExam(exam, today, storedDays)
  const { id, sittings } = exam
  const finished = finishEdit(exam)
  // The tries are kept with the content because the next mounting reads them from `started.form`
  // and hands them to saving.
  useKeptForm(started, { ...finished, tries: saving.tries })

  // Spreads the `exam` of this render, so a second change in the same event would overwrite the
  // first. Fields that belong together must come in one `change`, as book_id and book_name do
  // below.
  const changeSitting = (key: number, change: Partial<EditedSitting>) =>
    setExam({ ...exam, sittings: sittings.map(other => (other.key === key ? { ...other, ...change } : other)) })

  // Takes no sitting key and looks through the sections of every sitting, so a section key must be
  // unique in the whole exam. If one day has sections 1 and 2 and the next has 1 again, a change
  // for 1 would reach both days.
  function changeSection(key: number, change: Partial<EditedSection>) {
    const changeIn = (sections: EditedSection[]) =>
      sections.map(other => (other.key === key ? { ...other, ...change } : other))
    setExam({ ...exam, sittings: sittings.map(other => ({ ...other, sections: changeIn(other.sections) })) })
  }

  function save() {
    // Comes before the check, because a refused attempt is what makes the reason reach the footer.
    setTried(true)
    if (refusal) return
    trackEvent(id ? 'exam_custom_edit' : 'exam_custom_add')
    // The answer counts even if the sheet was closed meanwhile. Otherwise the exam might be saved a second time.
    const answer = saving.save(normaliseCustomExam(finished))
    // Gets the promise and not its result, so the form can be settled under its key without this
    // component waiting for the answer.
    void settleForm(started.key, answer)
    // The empty handler keeps a failed save from becoming an unhandled rejection. onSaved isn't
    // called then, and the footer has `saving` to tell the state from.
    answer.then(onSaved, () => {})
  }

  function clear() {
    // Goes back to `initial` and not to `started.form`, which may hold the very content that is
    // being cleared.
    setExam(editExam(initial))
    // Whatever is entered next is another exam, but a proposal stays the same one.
    if (!initial.title) saving.forgetTries()
  }

  function remove() {
    trackEvent('exam_custom_remove')
    // The id is there because the footer gets this action only for an exam that has one.
    deleting.mutate(id!, {
      onSuccess() {
        // Waits for success, so a failed deletion leaves the kept form as it was.
        dropForm(started.key)
        onDeleted?.()
      },
    })
  }

  // Clearing is offered only for a form that was continued and differs from `initial`. A card gets
  // no onRemove while it is the only one, so removing can't leave the exam without a day.
  return (
    <>
      <ScrollColumn className="gap-5 px-4.5">
        <CustomEditorBlock label="چه امتحانی؟">
          <ExamKindSwitch value={exam.kind} onChange={kind => setExam({ ...exam, kind })} />
          <input
            value={exam.title}
            maxLength={120}
            autoComplete="off"
            enterKeyHint="done"
            aria-label="اسم امتحان"
            placeholder={titleExamples[exam.kind]}
            onChange={event => setExam({ ...exam, title: event.target.value })}
            onKeyDown={event => event.key === 'Enter' && event.currentTarget.blur()}
            className="h-12 w-full rounded-vm-lg bg-field px-4 font-bold text-[15px] text-ink inset-ring inset-ring-line-strong placeholder:font-normal placeholder:text-[13.5px] placeholder:text-faint"
          />
        </CustomEditorBlock>

        <CustomEditorBlock
          label={sittings.length === 1 ? 'روز امتحان' : `روزهای امتحان (${toPersianDigits(sittings.length)})`}
        >
          {sittings.map((sitting, index) => (
            <CustomSittingCard
              key={sitting.key}
              sitting={sitting}
              books={books}
              today={today}
              place={sittings.length > 1 ? index + 1 : null}
              onChange={change => changeSitting(sitting.key, change)}
              onChangeSection={changeSection}
              onRemove={
                sittings.length > 1 ? () => setExam({ ...exam, sittings: sittings.toSpliced(index, 1) }) : undefined
              }
              onPickDay={() => pickDayOf(sitting)}
              onPickBook={pickBookOf}
            />
          ))}
          <Button
            variant="outline"
            block
            className="text-[13px]"
            icon={<Icon name="plus" size={15} strokeWidth={2.4} />}
            onClick={() => setExam({ ...exam, sittings: [...sittings, newSitting(sittings, today)] })}
          >
            یه روز امتحان دیگه (مثلاً درس بعدی)
          </Button>
        </CustomEditorBlock>

        <CustomEditorBlock label="هدفت" note="چند درصد از سؤال‌ها رو می‌خوای درست جواب بدی؟ بعداً هم می‌شه گذاشت.">
          <TargetButtons
            targets={targets}
            value={exam.target_percent}
            onPick={target_percent => setExam({ ...exam, target_percent })}
          />
        </CustomEditorBlock>
      </ScrollColumn>
      <ExamFormFooter
        isNew={!id}
        refusal={isTried ? refusal : null}
        saving={saving}
        onSave={save}
        onClear={started.wasLeft && !isSame(finished, initial) ? clear : undefined}
        removal={id && onDeleted ? { ...deleting, label: 'حذف این امتحان', onRemove: remove } : undefined}
      />
      <ExamDayPickerSheet
        open={daySitting !== null}
        value={daySitting?.day ?? null}
        today={today}
        layer={layer}
        onPick={day => daySitting && changeSitting(daySitting.key, { day })}
        onClose={() => pickDayOf(null)}
      />
      <BookPickerSheet
        open={bookSection !== null}
        books={books}
        currentBookId={books.find(book => book.entityId === bookSection?.book_id)?.id}
        title="کتاب این امتحان"
        layer={layer}
        onSelect={book =>
          bookSection &&
          changeSection(bookSection.key, { book_id: book.entityId ?? null, book_name: bookShortTitle(book) })
        }
        onClose={() => pickBookOf(null)}
      />
    </>
  )
}

/**
 * The label is both the visible heading and the accessible name of the section, so the one that
 * counts the days changes in both places.
 */
const CustomEditorBlock = ({ label, note, children }: { label: string; note?: string; children: ReactNode }) => (
  <section aria-label={label} className="flex flex-col gap-2.5">
    <header>
      <h3 className="font-extrabold text-[14px] text-ink">{label}</h3>
      {note && <p className="text-[11.5px] text-faint leading-relaxed">{note}</p>}
    </header>
    {children}
  </section>
)
