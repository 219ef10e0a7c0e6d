import { useRef, useState } from 'react'
import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { MotionRoot } from '@/ui/motion/MotionRoot'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { useLastShown } from '@/ui/sheet/useLastShown'
import { useOpeningKey } from '@/ui/sheet/useOpeningKey'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { useTodayKey } from '../../data/days/today'
import type { StudyRoutine, StudyTask } from '../../data/records/tasks'
import { EditedTask } from './EditedTask'
import { type EditorForm, type EditorRequest, openingForm } from './editorForm'
import { SubmittedForm } from './SubmittedForm'
import { startEditor } from './startedEditor'

interface TaskEditorSheetProps {
  /** The sheet is open while there is a request. */
  request: EditorRequest | null
  onClose: () => void
  /** It is called for a new task only. */
  onSaved?: (task: StudyTask) => void
  /** The owner answers with a request for that routine. */
  onEditRoutine?: (routine: StudyRoutine) => void
}

/** The one sheet in which tasks and routines are made and changed. */
export function TaskEditorSheet({ request, ...actions }: TaskEditorSheetProps) {
  const shown = useLastShown(request)
  const opening = useOpeningKey(request !== null)
  if (!shown) return null
  // Only this key resets the form. The records themselves are replaced by every autosave and every sync.
  const formKey = `${opening} ${(shown.routine ?? shown.task)?.id}`
  return (
    <MotionRoot>
      <EditorDrawer open={request !== null} request={shown} formKey={formKey} {...actions} />
    </MotionRoot>
  )
}

function sheetTitle({ task, routine }: EditorRequest, form: EditorForm) {
  if (routine) return 'ویرایش روتین'
  if (task) return 'ویرایش کار'
  return form.repeat === null ? 'کار تازه' : 'روتین تازه'
}

function openEditor(formKey: string, request: EditorRequest, today: string) {
  // An edited task saves itself, so there is nothing to continue.
  const started = request.task ? null : startEditor(request, today)
  return { formKey, started, form: started?.form ?? openingForm(request, today) }
}

interface EditorDrawerProps extends TaskEditorSheetProps {
  open: boolean
  request: EditorRequest
  formKey: string
}

function EditorDrawer({ open, request, formKey, onClose, onSaved, onEditRoutine }: EditorDrawerProps) {
  const today = useTodayKey()
  const titleInput = useRef<HTMLInputElement>(null)
  const [state, setState] = useState(() => openEditor(formKey, request, today))
  if (state.formKey !== formKey) setState(openEditor(formKey, request, today))

  const { task, routine } = request
  const { form, started } = state
  const onChange = (change: Partial<EditorForm>) => setState(now => ({ ...now, form: { ...now.form, ...change } }))
  // A form closes the sheet when its write has finished. On a slow database the student may be typing in another by then.
  const closeForm = useLatestCallback((key: string) => key === formKey && onClose())
  const editor = { form, onChange, today, onClose: () => void closeForm(formKey) }
  const title = sheetTitle(request, form)
  return (
    <StudyDrawer
      open={open}
      onOpenChange={next => !next && onClose()}
      title={title}
      maxHeight="92%"
      layer={130}
      virtualKeyboardAware
      initialFocus={task ? undefined : titleInput}
    >
      <SheetHeader title={title} onClose={onClose} />
      {task && <EditedTask key={formKey} {...editor} task={task} open={open} onEditRoutine={onEditRoutine} />}
      {started && (
        <SubmittedForm
          key={formKey}
          {...editor}
          started={started}
          routine={routine}
          titleInput={titleInput}
          onSaved={onSaved}
        />
      )}
    </StudyDrawer>
  )
}
