import { type Ref, type SyntheticEvent, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import type { StudyRoutine, StudyTask } from '../../data/records/tasks'
import { isSame } from '../../data/records/unchanged'
import { deleteRoutine, saveRoutine, saveTask, storedRoutine } from '../../data/store/studyActions'
import { isStudyStored } from '../data/spareTasks'
import { type StartedForm, settleForm, useKeptForm, withLeftChanges } from '../data/unsavedForms'
import { SheetFooter, SwitchRow } from '../sheets/sheetParts'
import { DeferredFields } from './DeferredFields'
import { type EditorForm, type FormProps, newTaskDraft, openingForm, routineDraft, titleError } from './editorForm'
import { FooterAction } from './FooterAction'
import { BookField } from './fields/BookField'
import { DayField } from './fields/DayField'
import { ExamLinksField } from './fields/ExamLinksField'
import { GoalField } from './fields/GoalField'
import { RepeatField } from './fields/RepeatField'
import { StartTimeField } from './fields/StartTimeField'
import { SubjectColorField } from './fields/SubjectColorField'
import { TitleField } from './fields/TitleField'
import { useChosenBook } from './useChosenBook'

interface SubmittedFormProps extends FormProps {
  started: StartedForm<EditorForm>
  /** Without a routine the form makes a new task or routine. */
  routine?: StudyRoutine
  today: string
  titleInput: Ref<HTMLInputElement>
  onSaved?: (task: StudyTask) => void
  onClose: () => void
}

/** The editor for new items and for routines. Until it is submitted, only the form itself is kept. */
export function SubmittedForm(props: SubmittedFormProps) {
  const { started, form, onChange, routine, today, titleInput, onSaved, onClose } = props
  useKeptForm(started, form)
  const canClear = started.wasLeft && !isSame(form, started.opened)
  const book = useChosenBook(form.place)
  const [wasRefused, setRefused] = useState(false)
  // The flag stays set after a success, so that a second tap on the closing sheet can't save a copy.
  const [isBusy, setBusy] = useState(false)
  const error = titleError(form.title)
  const { repeat } = form

  function finish(write: Promise<unknown>) {
    setBusy(true)
    void settleForm(started.key, write, isStudyStored)
    write.then(onClose, () => setBusy(false))
  }

  function submit(event: SyntheticEvent) {
    event.preventDefault()
    const filled = { ...form, place: book.place }
    if (error) setRefused(true)
    else if (repeat === null) finish(saveTask({ ...newTaskDraft(filled), id: started.id }).then(onSaved))
    else {
      // Another device may have changed the routine while the form was open.
      const known = routine && (storedRoutine(routine.id) ?? routine)
      const now = known ? openingForm({ routine: known }, today) : filled
      const left = withLeftChanges(now, { opened: started.opened, left: filled })
      finish(saveRoutine({ ...routineDraft(left, left.repeat ?? repeat, today, known), id: known?.id ?? started.id }))
    }
  }

  const newText = repeat === null ? 'افزودن' : 'ساختن روتین'
  return (
    <form noValidate onSubmit={submit} className="flex min-h-0 flex-1 flex-col">
      <TitleField ref={titleInput} value={form.title} error={wasRefused ? error : undefined} onChange={onChange} />
      <ScrollColumn className="gap-2.5 px-4.5">
        <DeferredFields>
          <BookField book={book} onChange={onChange} />
          {repeat === null && <DayField value={form.day} today={today} onChange={onChange} />}
          <StartTimeField time={form.startTime} lead={form.reminderLead} onChange={onChange} />
          <RepeatField value={repeat} allowsOnce={!routine} onChange={onChange} />
          <GoalField rounds={form.rounds} goals={form.goals} onChange={onChange} />
          <SubjectColorField title={form.title} bookLabel={book.place.bookLabel} />
          {repeat === null && (
            <ExamLinksField bookId={book.place.bookId} day={form.day} linked={form.examLinks} onChange={onChange} />
          )}
          {routine && (
            <SwitchRow
              title="روتین فعاله"
              hint="خاموش که باشه، روزهای تازه‌اش دیده نمی‌شن؛ روزهای قبلی می‌مونن."
              checked={form.isActive}
              onChange={isActive => onChange({ isActive })}
            />
          )}
        </DeferredFields>
      </ScrollColumn>
      <SheetFooter>
        {routine && (
          <FooterAction
            icon="trash"
            label="حذف روتین"
            danger
            disabled={isBusy}
            onClick={() => finish(deleteRoutine(routine.id))}
          />
        )}
        {canClear && (
          <FooterAction
            icon={routine ? 'undo' : 'trash'}
            label={routine ? 'برگردون' : 'پاک کردن'}
            isFinal
            disabled={isBusy}
            onClick={() => onChange(started.opened)}
          />
        )}
        <Button type="submit" size="lg" className="flex-1" disabled={isBusy}>
          {routine ? 'ذخیره' : newText}
        </Button>
      </SheetFooter>
    </form>
  )
}
