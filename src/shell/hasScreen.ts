import type { GuideScreen } from '@/guides/guideRecords'
import { pages, tabs } from './mounts'

const isMounted: Record<GuideScreen, () => boolean> = {
  home: () => tabs.home !== undefined,
  library: () => tabs.library !== undefined,
  focus: () => tabs.study !== undefined,
  profile: () => tabs.profile !== undefined,
  reader: () => pages.reader !== undefined,
  room: () => pages.studyCrowd !== undefined,
  zerivu: () => true,
}

/** Returns whether the screen is registered in mounts.tsx. Links to a screen are hidden until it is. */
export const hasScreen = (screen: GuideScreen) => isMounted[screen]()
