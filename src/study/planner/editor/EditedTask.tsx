import { useEffect, useEffectEvent, useState } from 'react'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { weekdayMaskLabel } from '../../data/days/calendar'
import type { StudyRoutine, StudyTask } from '../../data/records/tasks'
import { archiveTask, deleteTask, moveTaskToDay, skipTask } from '../../data/store/studyActions'
import { useStudyStore } from '../../data/store/studyStore'
import { SheetFooter } from '../sheets/sheetParts'
import { DeferredFields } from './DeferredFields'
import { DoneControl } from './DoneControl'
import { type FormProps, titleError } from './editorForm'
import { FooterAction } from './FooterAction'
import { BookField } from './fields/BookField'
import { DayField } from './fields/DayField'
import { ExamLinksField } from './fields/ExamLinksField'
import { GoalField } from './fields/GoalField'
import { StartTimeField } from './fields/StartTimeField'
import { SubjectColorField } from './fields/SubjectColorField'
import { TitleField } from './fields/TitleField'
import { TaskStatusCard } from './TaskStatusCard'
import { useAutosave } from './useAutosave'
import { useChosenBook } from './useChosenBook'

interface EditedTaskProps extends FormProps {
  /** The task as it was when the editor opened. A routine's occurrence may not be stored yet. */
  task: StudyTask
  today: string
  open: boolean
  onEditRoutine?: (routine: StudyRoutine) => void
  onClose: () => void
}

/** The editor for an existing task. It has no submit button, because it saves itself. */
export function EditedTask({ task, form, onChange, today, open, onEditRoutine, onClose }: EditedTaskProps) {
  const found = useStudyStore(state => state.tasks.find(({ id }) => id === task.id))
  const stored = found ?? task
  // The task can be deleted on another device. Further edits would then be shown as saved, but go nowhere.
  const isDeleted = open && !found && !task.routine_id
  const closeDeleted = useEffectEvent(onClose)
  useEffect(() => {
    if (isDeleted) closeDeleted()
  }, [isDeleted])
  const autosave = useAutosave(task, form, open)
  const book = useChosenBook(form.place)
  const [isLeaving, setLeaving] = useState(false)

  // The store writes in order, so an edit that is flushed first is stored before the action reads the task.
  function leave(settleEdit: () => void, action: () => Promise<unknown>) {
    settleEdit()
    setLeaving(true)
    action().then(onClose, () => setLeaving(false))
  }

  function restore() {
    onChange({ day: today })
    void moveTaskToDay(stored, today)
  }

  return (
    <>
      <TitleField value={form.title} error={titleError(form.title)} onChange={onChange} />
      <ScrollColumn className="gap-2.5 px-4.5">
        <TaskStatusCard task={stored} today={today} saving={autosave.isSaving} />
        <DeferredFields>
          <BookField book={book} onChange={onChange} />
          {task.routine_id ? (
            <OccurrenceNote routineId={task.routine_id} onEditRoutine={onEditRoutine} />
          ) : (
            <DayField value={form.day} today={today} onChange={onChange} />
          )}
          <StartTimeField time={form.startTime} lead={form.reminderLead} onChange={onChange} />
          <GoalField rounds={form.rounds} goals={form.goals} onChange={onChange} />
          <SubjectColorField title={form.title} bookLabel={book.place.bookLabel} />
          <ExamLinksField
            bookId={book.place.bookId}
            day={form.day}
            mainSection={task.exam_section_id}
            linked={form.examLinks}
            onChange={onChange}
          />
        </DeferredFields>
      </ScrollColumn>
      <SheetFooter>
        <fieldset data-final disabled={isLeaving} className="contents">
          {task.routine_id ? (
            <FooterAction
              icon="skip"
              label="این روز رو رد کن"
              danger
              onClick={() => leave(autosave.flush, () => skipTask(stored))}
            />
          ) : (
            <>
              <FooterAction
                icon="trash"
                label="حذف کار"
                danger
                onClick={() => leave(autosave.cancel, () => deleteTask(task.id))}
              />
              <FooterAction
                icon="archive"
                label="بایگانی"
                title="بایگانی: از برنامه بره کنار"
                onClick={() => leave(autosave.flush, () => archiveTask(stored))}
              />
            </>
          )}
          <DoneControl task={stored} onRestore={restore} onCheered={onClose} />
        </fieldset>
      </SheetFooter>
    </>
  )
}

function OccurrenceNote({ routineId, onEditRoutine }: { routineId: string } & Pick<EditedTaskProps, 'onEditRoutine'>) {
  const routine = useStudyStore(state => state.routines.find(({ id }) => id === routineId))
  const name = routine ? ` «${routine.title}» (${weekdayMaskLabel(routine.weekdays)})` : ''
  return (
    <div className="flex items-center gap-2.5 rounded-vm-lg bg-violet/10 p-3">
      <Icon name="repeat" size={17} className="shrink-0 text-violet" />
      <p className="wrap-anywhere flex-1 text-[12px] text-mut">{`یکی از روزهای روتین${name}. تغییرها فقط برای همین روزه.`}</p>
      {routine && onEditRoutine && (
        <Button size="sm" variant="secondary" className="px-2.5 text-[12px]" onClick={() => onEditRoutine(routine)}>
          ویرایش روتین
        </Button>
      )}
    </div>
  )
}
