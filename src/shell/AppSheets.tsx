import { GiftLinkSheet } from '@/auth/gifts/GiftLinkSheet'
import { BookStatusSheet } from '@/books/status/BookStatusSheet'
import { ReaderCrashSheet } from '@/books/status/ReaderCrashSheet'
import { handOffOpenHash } from '@/core/links/openHash'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import { RewardToastScheduler } from '@/economy/RewardToastScheduler'
import { FloatingWalletPills } from '@/economy/widgets/FloatingWalletPills'
import { GuidesRoot } from '@/guides/GuidesRoot'
import type { GuideScreen } from '@/guides/guideRecords'
import { useActiveTour } from '@/guides/tour/tourEngine'
import { useScreenTour } from '@/guides/useScreenTour'
import { NotifyAskHost } from '@/notices/NotifyAskHost'
import { NewsSheetHost } from '@/notices/news/NewsSheetHost'
import { FocusLockController } from '@/study/timer/lock/FocusLockController'

const { openReader } = useNavStack.getState()

interface AppSheetsProps {
  /** The signed-in student's id. */
  userId: string | null
  books: BookRecord[]
  /** The home tab is seen, with nothing over it. */
  isHomeActive: boolean
  /** The guide that fits what is seen. */
  guideScreen: GuideScreen | null
  /** Keeps a sheet above the reader. */
  layer: number
}

/**
 * What belongs to the whole app: sheets, and watchers, which are components that draw nothing. Each area mounts its own
 * with a line; later ones are drawn above earlier ones. They load when the first screen can be used.
 */
export function AppSheets({ books, isHomeActive, guideScreen, layer }: AppSheetsProps) {
  useScreenTour(guideScreen)
  const tour = useActiveTour()
  return (
    <>
      <RewardToastScheduler />
      <FloatingWalletPills />
      <BookStatusSheet layer={layer} />
      <ReaderCrashSheet books={books} onRetry={openReader} layer={layer} />
      <NewsSheetHost active={isHomeActive} books={books} onOpenRoute={handOffOpenHash} />
      <GiftLinkSheet active={isHomeActive && !tour} />
      <NotifyAskHost />
      <FocusLockController />
      <GuidesRoot />
    </>
  )
}
