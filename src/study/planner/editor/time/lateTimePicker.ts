import { lateComponent } from '@/core/launch/lateComponent'

export const TimePickerSheet = lateComponent(() => import('./TimePickerSheet').then(file => file.TimePickerSheet), {
  when: 'idle',
})
