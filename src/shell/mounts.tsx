import type { ComponentType } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import { latePart } from '@/core/launch/latePart'
import type { NavKind, TabId } from '@/core/nav/navEntry'
import type { LibraryScreenProps } from '@/library/LibraryScreen'
import type { ProfileScreenProps } from '@/profile/profileProps'
import type { StudyPageProps } from '@/study/timer/StudyPage'
import { StudyPageSkeleton } from '@/study/timer/StudyPageSkeleton'
import type { ZerivuProps } from '@/zerivu/entry/tutorProps'
import { LateSectionPage } from './books/LateSectionPage'
import { HomeSkeleton } from './home/HomeSkeleton'
import type { HomeScreenProps } from './home/homeProps'
import { LatePageSkeleton } from './pages/LatePageSkeleton'
import { LateReaderPage } from './pages/LateReaderPage'
import { PageFailure } from './pages/PageFailure'
import type { pageFiles } from './pages/pageFiles'
import type { PageProps } from './pages/pageProps'
import { TabFailure } from './pages/TabFailure'

// A tap on a tab or on the tutor would have to wait for this file before it can ask for the screen.
latePart(() => import('./pages/pageFiles'), 'start')

// The app seldom starts on the library, so even its skeleton stays out of the first screen.
const LibrarySkeleton = lateComponent<object>(
  () => import('@/library/LibrarySkeleton').then(file => file.LibrarySkeleton),
  { when: 'start' },
)

const ProfileSkeleton = lateComponent<object>(
  () => import('@/profile/ProfileSkeleton').then(file => file.ProfileSkeleton),
  { when: 'start' },
)

const DuelStandIn = lateComponent<Pick<PageProps, 'entry' | 'actions'>>(
  () => import('./pages/DuelStandIn').then(file => file.DuelStandIn),
  { when: 'start' },
)

/**
 * Areas register their screens in this file:
 *
 *   tabs   The screen of a tab, as a `lateComponent`. Its skeleton is part of the first screen, so it has its own file.
 *   pages  The page for a kind of stack entry, as a `lateComponent` with `PageFailure`. It is a small component of the
 *          shell that hands the area's screen its properties; see `useBookPageController` and `useReaderPage`. The
 *          imports of most pages stand in pages/pageFiles.ts, which says why.
 *   tutor  The function that fetches the tutor's panel.
 *
 * App-wide sheets and effects are listed in AppSheets.tsx.
 */
export const tabs: { [Tab in TabId]: TabMount<TabProps[Tab]> } = {
  home: {
    Screen: lateComponent(() => import('./home/HomeScreen').then(file => file.HomeScreen), {
      // So that it is there when a new student has finished the onboarding.
      when: 'idle',
      StandIn: HomeSkeleton,
      Failure: TabFailure,
    }),
    Skeleton: HomeSkeleton,
  },
  study: {
    Screen: lateComponent(() => import('./pages/pageFiles').then(file => file.loadStudyPage()), {
      when: 'use',
      StandIn: StudyPageSkeleton,
      Failure: TabFailure,
    }),
    Skeleton: StudyPageSkeleton,
  },
  library: {
    Screen: lateComponent(() => import('./pages/pageFiles').then(file => file.loadLibraryScreen()), {
      when: 'use',
      StandIn: LibrarySkeleton,
      Failure: TabFailure,
    }),
    Skeleton: LibrarySkeleton,
  },
  profile: {
    Screen: lateComponent<ProfileScreenProps>(() => import('./pages/pageFiles').then(file => file.loadProfileTab()), {
      when: 'use',
      StandIn: ProfileSkeleton,
      Failure: TabFailure,
    }),
    Skeleton: ProfileSkeleton,
  },
}

const latePage = <Kind extends keyof typeof pageFiles>(
  kind: Kind,
  looks: { StandIn?: ComponentType<PageProps<Kind>> } = {},
) =>
  lateComponent<PageProps<Kind>>(() => import('./pages/pageFiles').then(file => file.pageFiles[kind]()), {
    when: 'idle',
    Failure: PageFailure,
    ...looks,
  })

export const pages: { [Kind in Exclude<NavKind, 'tab' | 'ai'>]: ComponentType<PageProps<Kind>> } = {
  book: lateComponent(() => import('./books/BookEntryPage').then(file => file.BookEntryPage), {
    when: 'idle',
    StandIn: LatePageSkeleton,
    Failure: PageFailure,
  }),
  bookSection: LateSectionPage,
  duel: latePage('duel', { StandIn: DuelStandIn }),
  duels: latePage('duels', { StandIn: DuelStandIn }),
  focus: latePage('focus'),
  memory: latePage('memory', { StandIn: LatePageSkeleton }),
  occasion: latePage('occasion', { StandIn: LatePageSkeleton }),
  reader: LateReaderPage,
  studyCrowd: latePage('studyCrowd', { StandIn: LatePageSkeleton }),
}

export const tutor: { load: () => Promise<ComponentType<ZerivuProps>> } = {
  load: () => import('./pages/pageFiles').then(file => file.loadTutor()),
}

interface TabProps {
  home: HomeScreenProps
  study: StudyPageProps
  library: LibraryScreenProps
  profile: ProfileScreenProps
}

interface TabMount<Props> {
  Screen: ComponentType<Props>
  Skeleton: ComponentType
}
