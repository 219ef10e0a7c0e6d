import { selectAiDockOpen, selectAiOpen, selectCurrentTab, selectOpenBook, useNavStack } from '@/core/nav/navStack'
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
  const hasBar = useNavStack(({ stack }) => {
    const top = stack.findLast(entry => entry.kind !== 'ai')
    return top?.kind === 'tab' || top?.kind === 'book'
  })

  if (hasRail) {
    return (
      <div className={styles.rail} style={{ zIndex: isTutorOpen && !isDockOpen ? 60 : 80 }}>
        <SideRail
          active={active}
          onChange={setTab}
          onAI={isDockOpen ? closeAi : askAboutOpenBook}
          aiActive={isTutorOpen}
        />
      </div>
    )
  }
  return hasBar && <AppNavBar active={active} onChange={setTab} onAI={askAboutOpenBook} aiActive={isTutorOpen} />
}
