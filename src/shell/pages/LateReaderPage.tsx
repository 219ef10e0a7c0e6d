import { lateComponent } from '@/core/launch/lateComponent'
import { PageFailure } from './PageFailure'

/** It has a file of its own, because the book page fetches it ahead of time. */
export const LateReaderPage = lateComponent(() => import('./ReaderPage').then(file => file.ReaderPage), {
  when: 'use',
  Failure: PageFailure,
})
