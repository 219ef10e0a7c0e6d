import type { BookRecord } from '@/core/nav/bookRecord'
import { selectCurrentTab, useNavStack } from '@/core/nav/navStack'
import type { ScreenActions } from '../screenActions'
import { TabPager } from './TabPager'
import { TabScreen } from './TabScreens'

export interface TabScreensProps {
  books: BookRecord[]
  booksLoading: boolean
  actions: ScreenActions
}

interface TabsPageProps extends TabScreensProps {
  onRefresh: () => Promise<unknown>
}

/** Reads the active tab from the store, because a page is frozen during a transition and gets no new properties. */
export function TabsPage({ onRefresh, ...screens }: TabsPageProps) {
  const active = useNavStack(selectCurrentTab)
  const instant = useNavStack(nav => nav.instant)
  const swipeTab = useNavStack(nav => nav.swipeTab)
  return (
    <TabPager
      active={active}
      instant={instant}
      render={tab => <TabScreen tab={tab} {...screens} />}
      onSettle={swipeTab}
      onRefresh={onRefresh}
    />
  )
}
