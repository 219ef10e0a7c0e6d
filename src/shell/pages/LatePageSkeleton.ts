import { lateComponent } from '@/core/launch/lateComponent'

// No page is open on the first screen, so even this skeleton is fetched after it.
export const LatePageSkeleton = lateComponent<object>(() => import('./PageSkeleton').then(file => file.PageSkeleton), {
  when: 'start',
})
