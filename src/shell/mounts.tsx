import type { QueryClient } from '@tanstack/react-query'
import { type ComponentType, lazy } from 'react'
import type { NavKind, TabId } from '@/core/nav/navEntry'
import type { HandoutEntry } from '@/library/data/libraryRecords'
import type { LibraryScreenProps } from '@/library/libraryProps'
import type { ProfileScreenProps } from '@/profile/profileProps'
import type { StudyPageProps } from '@/study/timer/StudyPage'
import { StudyPageSkeleton } from '@/study/timer/StudyPageSkeleton'
import type { ZerivuProps } from '@/zerivu/entry/tutorProps'
import { HomeSkeleton } from './home/HomeSkeleton'
import type { HomeScreenProps, HomeSkeletonProps } from './home/homeProps'
import type { PageProps } from './pages/pageProps'
import type { HandoutLink } from './routes/fragmentRoute'

/**
 * Where the areas join the app, each with a line:
 *
 *   tabs   the screen of a tab. It is a chunk of its own, so its skeleton stands in another file.
 *   pages  the page of a kind of stack entry, loaded in the same way when it is first opened.
 *          What those of a book are given stands ready: `useBookPageController`, `useReaderPage`.
 *   tutor  fetches its panel.
 *
 * Sheets and watchers of the whole app stand in AppSheets.tsx, the cards of the home screen in home/homeCards.ts,
 * and what its own cards are told in home/homeSources.ts.
 * A tab without a screen says that it is on its way. A page that is not here can't be opened.
 */
export const tabs: { [Tab in TabId]?: TabMount<TabProps[Tab]> } = {
  home: { Screen: tab(() => import('./home/HomeScreen').then(file => file.HomeScreen)), Skeleton: HomeSkeleton },
  study: {
    Screen: tab(() => import('@/study/timer/StudyPage').then(file => file.StudyPage)),
    Skeleton: StudyPageSkeleton,
  },
}

export const pages: { [Kind in Exclude<NavKind, 'tab' | 'ai'>]?: ComponentType<PageProps<Kind>> } = {}

export const tutor: { load?: () => Promise<ComponentType<ZerivuProps>> } = {}

/** Until it stands, no handout is shown, and a link to one opens the library. */
export const handoutSheet: {
  open?: (entry: HandoutEntry) => void
  openLink?: (cache: QueryClient, link: HandoutLink) => void
} = {}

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

export function tab<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  return lazy(async () => ({ default: await load() }))
}
