import { GiftLinkSheet } from '@/auth/gifts/GiftLinkSheet'
import { BookStatusSheet } from '@/books/status/BookStatusSheet'
import { ReaderCrashSheet } from '@/books/status/ReaderCrashSheet'
import { isNativeAndroid } from '@/core/android/platform'
import { EachByItself } from '@/core/launch/EachByItself'
import { lateComponent } from '@/core/launch/lateComponent'
import { handOffOpenHash } from '@/core/links/openHash'
import type { BookRecord } from '@/core/nav/bookRecord'
import { useNavStack } from '@/core/nav/navStack'
import { DuelChallengeSheet } from '@/duel/create/DuelChallengeSheet'
import { RewardToastScheduler } from '@/economy/RewardToastScheduler'
import { openWalletSheet } from '@/economy/sheets/appWalletSheet'
import { FloatingWalletPills } from '@/economy/widgets/FloatingWalletPills'
import { ExamSyllabusSheet } from '@/exams/log/ExamSyllabusSheet'
import { GuidesRoot } from '@/guides/GuidesRoot'
import type { GuideScreen } from '@/guides/guideRecords'
import { useActiveTour } from '@/guides/tour/tourEngine'
import { useScreenTour } from '@/guides/useScreenTour'
import { HandoutSheetHost } from '@/library/handouts/sheet/HandoutSheetHost'
import { NotifyAskHost } from '@/notices/NotifyAskHost'
import { NewsSheetHost } from '@/notices/news/NewsSheetHost'
import { FocusLockController } from '@/study/timer/lock/FocusLockController'

const AppWalletSheets = lateComponent(() => import('./AppWalletSheets').then(file => file.AppWalletSheets), {
  when: 'start',
})
const InviteRewardWatcher = lateComponent(
  () => import('@/economy/invite/InviteRewardWatcher').then(file => file.InviteRewardWatcher),
  { isQuiet: true, when: 'start' },
)
const OccasionGiftAfterSignup = lateComponent(
  () => import('@/economy/occasions/guest/OccasionGiftAfterSignup').then(file => file.OccasionGiftAfterSignup),
  { isQuiet: true, when: 'start' },
)
const MusicFollowsTimer = lateComponent(
  () => import('@/media/music/MusicFollowsTimer').then(file => file.MusicFollowsTimer),
  { isQuiet: true, when: 'idle' },
)

const PodcastSheet = lateComponent(() => import('@/media/podcasts/card/PodcastSheet').then(file => file.PodcastSheet), {
  isQuiet: true,
  when: 'idle',
})
const PodcastWatcher = lateComponent(
  () => import('@/media/podcasts/data/usePodcastWatcher').then(file => file.PodcastWatcher),
  { isQuiet: true, when: 'idle' },
)

// Each of these two is for one kind of device, and the other kind doesn't fetch it.
const InstallNudgeSheet = lateComponent(
  () => import('@/profile/install/InstallNudgeSheet').then(file => file.InstallNudgeSheet),
  { isQuiet: true, when: 'use' },
)
const WidgetMomentsHost = lateComponent(
  () => import('@/widget/WidgetMomentsHost').then(file => file.WidgetMomentsHost),
  { isQuiet: true, when: 'use' },
)

const { openReader, openReaderAt } = useNavStack.getState()

interface AppSheetsProps {
  /** The signed-in student's id. */
  userId: string | null
  books: BookRecord[]
  /** True while the home tab is shown and neither a page nor the tutor covers it. */
  isHomeActive: boolean
  /** The guide that belongs to the visible screen. */
  guideScreen: GuideScreen | null
  /** The z-index for sheets. It is raised while the reader is open, so that they appear above it. */
  layer: number
}

/**
 * Mounts the app-wide sheets, and the app-wide components that only run effects. Each area adds its own here, and later
 * ones are drawn above earlier ones. The root screen mounts this once the splash is done.
 */
export function AppSheets({ userId, books, isHomeActive, guideScreen, layer }: AppSheetsProps) {
  useScreenTour(guideScreen)
  const tour = useActiveTour()
  return (
    <EachByItself place="app_sheet">
      <AppWalletSheets layer={layer} />
      <RewardToastScheduler />
      <FloatingWalletPills onOpen={openWalletSheet} />
      <HandoutSheetHost
        books={books}
        layer={layer}
        onRead={(book, resourceId) => openReaderAt(book, { page: null, resourceId })}
        onGetVelmor={() => openWalletSheet('energy')}
      />
      <BookStatusSheet layer={layer} />
      <ReaderCrashSheet books={books} onRetry={openReader} layer={layer} />
      <NewsSheetHost active={isHomeActive} books={books} onOpenRoute={handOffOpenHash} />
      <InviteRewardWatcher active={isHomeActive && !tour} />
      <OccasionGiftAfterSignup active={isHomeActive && !tour} />
      <GiftLinkSheet active={isHomeActive && !tour} />
      <ExamSyllabusSheet books={books} />
      <NotifyAskHost />
      {isNativeAndroid() ? <WidgetMomentsHost active={isHomeActive} /> : <InstallNudgeSheet active={isHomeActive} />}
      <FocusLockController />
      <MusicFollowsTimer />
      <PodcastWatcher signedIn={userId !== null} />
      <PodcastSheet />
      <DuelChallengeSheet />
      <GuidesRoot />
    </EachByItself>
  )
}
