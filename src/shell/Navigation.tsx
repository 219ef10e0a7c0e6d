import { selectAiDockOpen, selectAiOpen, selectCurrentTab, selectOpenBook, useNavStack } from '@/core/nav/navStack'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { openTutorFresh } from '@/zerivu/entry/tutorDesk'
import { AppNavBar } from './nav/AppNavBar'
import { SideRail } from './nav/SideRail'
import styles from './rootScreen.module.css'

const { setTab, closeAi } = useNavStack.getState()
const askAboutOpenBook = () => openTutorFresh(selectOpenBook(useNavStack.getState())?.id ?? null)

/**
 * Shows the side rail on wide windows. Narrow windows get the bottom bar, but only on the tabs and on a book's page.
 */
export function Navigation({ hasRail }: { hasRail: boolean }) {
  const active = useNavStack(selectCurrentTab)
  const isTutorOpen = useNavStack(selectAiOpen)
  const isDockOpen = useNavStack(selectAiDockOpen)
  const top = useNavStack(({ stack }) => stack.findLast(entry => entry.kind !== 'ai')?.kind)

  if (hasRail) {
    return (
      <div
        // The focus scene is dark in both themes, and a light rail would glare beside it.
        className={mergeClassNames(styles.rail, top === 'focus' && 'dark')}
        style={{ zIndex: isTutorOpen && !isDockOpen ? 60 : 80 }}
      >
        <SideRail
          active={active}
          onChange={setTab}
          onAI={isDockOpen ? closeAi : askAboutOpenBook}
          aiActive={isTutorOpen}
        />
      </div>
    )
  }
  const hasBar = top === 'tab' || top === 'book'
  return hasBar && <AppNavBar active={active} onChange={setTab} onAI={askAboutOpenBook} aiActive={isTutorOpen} />
}
