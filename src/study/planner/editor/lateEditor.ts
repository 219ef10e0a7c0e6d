import { lateComponent } from '@/core/launch/lateComponent'

export const TaskEditorSheet = lateComponent(() => import('./TaskEditorSheet').then(file => file.TaskEditorSheet), {
  when: 'idle',
})
