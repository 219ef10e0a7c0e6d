import { lateComponent } from '@/core/launch/lateComponent'
import { withKnownForms } from '../data/lateForm'

export const TaskEditorSheet = lateComponent(
  () => withKnownForms(import('./TaskEditorSheet')).then(file => file.TaskEditorSheet),
  { when: 'idle' },
)
