import type { ComponentType } from 'react'
import { lateComponent } from '@/core/launch/lateComponent'
import type { NavKind, TabId } from '@/core/nav/navEntry'
import type { LibraryScreenProps } from '@/library/LibraryScreen'
import type { ProfileScreenProps } from '@/profile/profileProps'
import type { StudyPageProps } from '@/study/timer/StudyPage'
import { StudyPageSkeleton } from '@/study/timer/StudyPageSkeleton'
import { ScreenFailure } from '@/ui/surfaces/ScreenFailure'
import type { ZerivuProps } from '@/zerivu/entry/tutorProps'
import { LateSectionPage } from './books/LateSectionPage'
import { HomeSkeleton } from './home/HomeSkeleton'
import type { HomeScreenProps, HomeSkeletonProps } from './home/homeProps'
import { LateReaderPage } from './pages/LateReaderPage'
import { PageFailure } from './pages/PageFailure'
import type { PageProps } from './pages/pageProps'

// The app seldom starts on the library, so even its skeleton stays out of the first screen.
const LibrarySkeleton = lateComponent<object>(
  () => import('@/library/LibrarySkeleton').then(file => file.LibrarySkeleton),
  { when: 'start' },
)

const ProfileSkeleton = lateComponent<object>(
  () => import('@/profile/ProfileSkeleton').then(file => file.ProfileSkeleton),
  { when: 'start' },
)

/**
 * Areas register their screens in this file:
 *
 *   tabs   The screen of a tab, as a `lateComponent`. Its skeleton is part of the first screen, so it has its own file.
 *   pages  The page for a kind of stack entry, as a `lateComponent` with `PageFailure`. It is a small component of the
 *          shell that hands the area's screen its properties; see `useBookPageController` and `useReaderPage`.
 *   tutor  The function that fetches the tutor's panel.
 *
 * App-wide sheets and effects are listed in AppSheets.tsx, the cards of the home screen in home/homeCards.ts,
 * and the data that its own cards need in home/homeSources.ts.
 * A tab without a screen shows a placeholder. A page that is not listed here can't be opened.
 */
export const tabs: { [Tab in TabId]?: TabMount<TabProps[Tab]> } = {
  home: {
    Screen: lateComponent(() => import('./home/HomeScreen').then(file => file.HomeScreen), {
      when: 'use',
      StandIn: ({ hasTourScreen }) => <HomeSkeleton hasScreen={hasTourScreen} />,
      Failure: ScreenFailure,
    }),
    Skeleton: HomeSkeleton,
  },
  study: {
    Screen: lateComponent(() => import('@/study/timer/StudyPage').then(file => file.StudyPage), {
      when: 'use',
      StandIn: StudyPageSkeleton,
      Failure: ScreenFailure,
    }),
    Skeleton: StudyPageSkeleton,
  },
  library: {
    Screen: lateComponent(() => import('@/library/LibraryScreen').then(file => file.LibraryScreen), {
      when: 'use',
      StandIn: LibrarySkeleton,
      Failure: ScreenFailure,
    }),
    Skeleton: LibrarySkeleton,
  },
  profile: {
    Screen: lateComponent<ProfileScreenProps>(() => import('@/profile/ProfileTab').then(file => file.ProfileTab), {
      when: 'use',
      StandIn: ProfileSkeleton,
      Failure: ScreenFailure,
    }),
    Skeleton: ProfileSkeleton,
  },
}

export const pages: { [Kind in Exclude<NavKind, 'tab' | 'ai'>]?: ComponentType<PageProps<Kind>> } = {
  book: lateComponent(() => import('./books/BookEntryPage').then(file => file.BookEntryPage), {
    when: 'idle',
    Failure: PageFailure,
  }),
  bookSection: LateSectionPage,
  focus: lateComponent(() => import('./pages/FocusPage').then(file => file.FocusPage), {
    when: 'idle',
    Failure: PageFailure,
  }),
  occasion: lateComponent(() => import('./routes/OccasionEntryPage').then(file => file.OccasionEntryPage), {
    when: 'idle',
    Failure: PageFailure,
  }),
  reader: LateReaderPage,
}

export const tutor: { load: () => Promise<ComponentType<ZerivuProps>> } = {
  load: () => import('@/zerivu/Zerivu').then(file => file.Zerivu),
}

interface TabProps {
  home: HomeScreenProps
  study: StudyPageProps
  library: LibraryScreenProps
  profile: ProfileScreenProps
}

interface TabMount<Props> {
  Screen: ComponentType<Props>
  Skeleton: ComponentType<HomeSkeletonProps>
}
