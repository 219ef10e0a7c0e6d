import type { ComponentType } from 'react'
import type { NavKind } from '@/core/nav/navEntry'
import type { ProfileScreenProps } from '@/profile/profileProps'
import { withKnownForms } from '@/study/planner/data/lateForm'
import type { PageProps } from './pageProps'

type LatePage = Exclude<NavKind, 'tab' | 'ai' | 'book'>

// The build writes beside each import the names of all files that it needs. For large screens these lists are too long for
// the first screen's script. So they stand in this file, which is fetched before the first of these screens.

export const pageFiles: { [Kind in LatePage]: () => Promise<ComponentType<PageProps<Kind>>> } = {
  bookSection: () => import('../books/SectionEntryPage').then(file => file.SectionEntryPage),
  duel: () => import('./DuelPage').then(file => file.DuelPage),
  duels: () => import('./DuelsPage').then(file => file.DuelsPage),
  focus: () => import('./FocusPage').then(file => file.FocusPage),
  memory: () => import('./MemoryEntryPage').then(file => file.MemoryEntryPage),
  occasion: () => import('../routes/OccasionEntryPage').then(file => file.OccasionEntryPage),
  reader: () => import('./ReaderPage').then(file => file.ReaderPage),
  studyCrowd: () => import('./StudyCrowdPage').then(file => file.loadStudyCrowdPage()),
}

export const loadStudyPage = () => import('@/study/timer/StudyPage').then(file => file.StudyPage)
export const loadLibraryScreen = () => import('@/library/LibraryScreen').then(file => file.LibraryScreen)
export const loadProfileTab = (): Promise<ComponentType<ProfileScreenProps>> =>
  import('@/profile/ProfileTab').then(file => file.ProfileTab)
/** The tutor's cards have fields, which continue what was typed before the page was closed. */
export const loadTutor = () => withKnownForms(import('@/zerivu/Zerivu')).then(file => file.Zerivu)
