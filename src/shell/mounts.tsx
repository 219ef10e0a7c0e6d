import type { QueryClient } from '@tanstack/react-query'
import { type ComponentType, lazy } from 'react'
import type { NavKind, TabId } from '@/core/nav/navEntry'
import { StudyPageSkeleton } from '@/study/timer/StudyPageSkeleton'
import { HomeSkeleton } from './home/HomeSkeleton'
import type { PageProps } from './pages/pageProps'
import { QuietTutor, type TutorProps } from './root/QuietTutor'
import type { HandoutLink } from './routes/fragmentRoute'
import type { TabProps } from './screenActions'

/**
 * Where the areas join the app, each with a line:
 *
 *   tabs   the screen of a tab. It is a chunk of its own, so its skeleton stands in another file.
 *   pages  the page of a kind of stack entry, loaded in the same way when it is first opened.
 *
 * Sheets and watchers of the whole app stand in AppSheets.tsx, the cards of the home screen in home/homeCards.ts.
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

export const Tutor: ComponentType<TutorProps> = QuietTutor

/** Opens the sheet of a handout that a link leads to; until there is one, the link opens the library. */
export const openHandoutLink: ((cache: QueryClient, link: HandoutLink) => void) | null = null

interface TabMount<Props> {
  Screen: ComponentType<Props>
  Skeleton: ComponentType
}

export function tab<Props extends object>(load: () => Promise<ComponentType<Props>>) {
  return lazy(async () => ({ default: await load() }))
}
