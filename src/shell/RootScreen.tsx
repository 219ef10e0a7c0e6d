import { type QueryClient, useQueryClient } from '@tanstack/react-query'
import { type CSSProperties, useEffect } from 'react'
import { RequireSignIn } from '@/auth/session/guards'
import { sessionQuery, useSession } from '@/auth/session/sessionQuery'
import { AvatarContext } from '@/avatar/data/AvatarContext'
import { isNativePlatform } from '@/core/android/platform'
import { useAccountFlagScope } from '@/core/flags/useFeatureFlag'
import { latePart } from '@/core/launch/latePart'
import { selectAiDockOpen, selectAiOpen, selectCurrentTab, useNavStack } from '@/core/nav/navStack'
import { getAccountOwner } from '@/core/owner/accountOwner'
import { isLogoutPending } from '@/core/session/pendingLogout'
import { useOpenDuelRequest } from '@/duel/data/openDuels'
import { afarinQuery } from '@/economy/afarinQuery'
import { economyQuery } from '@/economy/economyConfig'
import { walletQuery } from '@/economy/walletQuery'
import { toBookRecords } from '@/library/data/bookRecords'
import { catalogQuery, useLibraryBooks } from '@/library/data/libraryQueries'
import { onboardingCatalogQuery } from '@/onboarding/catalog'
import { studyBootstrapQuery } from '@/study/data/sync/bootstrapQuery'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { useLowEffects } from '@/ui/env/signals'
import { useSplashDone } from '@/ui/env/splashDone'
import { SheetHost } from '@/ui/sheet/SheetHost'
import { useThemeStore } from '@/ui/theme/themeStore'
import { widthBreakpoints } from '@/ui/theme/tokens'
import { answerDuelRequest } from './answerDuelRequest'
import { createScreenActions } from './createScreenActions'
import { runAmbientRest } from './device/ambientRest'
import { setUpNativeApp, styleStatusBar } from './device/nativeApp'
import { trackKeyboardInset } from './device/trackKeyboardInset'
import { useWidthBreakpoint } from './device/widthBreakpoint'
import { guideScreenFor } from './guideScreen'
import { Navigation } from './Navigation'
import { PageStack } from './pages/stack/PageStack'
import { PageUnderlay } from './pages/stack/PageUnderlay'
import { pageForEntry } from './routes/pageForEntry'
import { useFragmentRouting } from './routes/useFragmentRouting'
import { TutorPanel } from './tutor/TutorPanel'
import { useManualRefresh } from './useManualRefresh'

// The first screen renders without these two. `AppWork` is still fetched at once, because it loads the data to show.
const appWork = latePart(() => import('./AppWork'), 'start')
const appSheets = latePart(() => import('./AppSheets'), 'start')
void appWork.load()

// The first tap may come before any late part is there, and a request is answered only once.
useOpenDuelRequest.subscribe(answerDuelRequest)

const { setZerivuDocked, back } = useNavStack.getState()

export function RootPage() {
  const client = useQueryClient()
  useEffect(() => void fetchFirstData(client), [client])
  return (
    <RequireSignIn>
      <AvatarContext value={useStudyAvatar()}>
        <RootScreen />
      </AvatarContext>
    </RequireSignIn>
  )
}

/**
 * Asks for what the home screen shows as soon as the student is known. The screen would ask too, but a weak phone takes
 * a second to render it.
 */
async function fetchFirstData(client: QueryClient) {
  // A device that has an owner asks together with the session. In the shell the session's answer brings the token that
  // these requests need. During a pending sign-out they could renew the session that is about to be ended.
  if (isNativePlatform() || !getAccountOwner() || isLogoutPending()) {
    const session = await client.fetchQuery(sessionQuery).catch(() => null)
    if (!session || session.onboarding_required) return
  }
  await Promise.all([
    client.prefetchQuery(studyBootstrapQuery),
    client.prefetchQuery(catalogQuery),
    client.prefetchQuery(economyQuery),
    client.prefetchQuery(onboardingCatalogQuery),
    client.prefetchQuery(walletQuery),
    client.prefetchQuery(afarinQuery),
  ])
}

function RootScreen() {
  const userId = useSession().data?.user.id ?? null
  // The flags decide which cards home has, so on a new device they should be there when the splash leaves.
  useAccountFlagScope(userId)
  const catalogue = useLibraryBooks()
  const books = toBookRecords(catalogue.books)
  const actions = createScreenActions(books, catalogue.books)
  const onRefresh = useManualRefresh()
  const isOpened = useFragmentRouting(books)
  useSurroundings()
  const isUsable = useSplashDone()
  const work = appWork.usePart()
  const sheets = appSheets.usePart()
  useEffect(() => {
    // The first tap may open a sheet.
    const hurry = () => void appSheets.loadExpected()
    window.addEventListener('pointerdown', hurry, { once: true })
    return () => window.removeEventListener('pointerdown', hurry)
  }, [])

  const width = useWidthBreakpoint()
  const isDocked = width >= widthBreakpoints.dockZerivu
  const hasRail = width >= widthBreakpoints.expanded
  useEffect(() => setZerivuDocked(isDocked), [isDocked])

  const { stack, instant } = useNavStack()
  const isDockOpen = useNavStack(selectAiDockOpen)
  const isTutorOpen = useNavStack(selectAiOpen)
  const tab = useNavStack(selectCurrentTab)
  const top = stack.findLast(entry => entry.kind !== 'ai')
  const isReading = stack.some(entry => entry.kind === 'reader')

  // A missing list is loaded again by every screen that opens, which must not take back what the others say of it.
  const booksLoading = catalogue.isLoading && !catalogue.isMissing
  const context = { stack, books, booksLoading, actions, onRefresh }
  const layout = {
    '--study-rail-w': hasRail ? '88px' : '0px',
    '--study-dock-w': 'clamp(360px, 32vw, 440px)',
    '--study-dock-clear': isDockOpen ? 'var(--study-dock-w)' : '0px',
  } as CSSProperties
  return (
    <div className="orvane-mini">
      <SheetHost data-screen-label={tab} style={layout}>
        <PageUnderlay>
          {isOpened && (
            <PageStack
              pages={stack.flatMap((entry, index) => pageForEntry(entry, index, context))}
              instant={instant}
              onRefresh={onRefresh}
              onBack={back}
            />
          )}
          <Navigation hasRail={hasRail} />
        </PageUnderlay>
        <TutorPanel open={isTutorOpen} docked={isDocked} layer={isReading ? 170 : 70} />
        {work && <work.AppWork userId={userId} books={books} />}
        {sheets && isUsable && (
          <sheets.AppSheets
            userId={userId}
            books={books}
            isHomeActive={!isTutorOpen && top?.kind === 'tab' && top.tab === 'home'}
            guideScreen={guideScreenFor(top, isTutorOpen)}
            layer={isReading ? 190 : 95}
          />
        )}
      </SheetHost>
    </div>
  )
}

/** Sets up the keyboard inset, the status bar, the back button, and the pausing of animations on weak devices. */
function useSurroundings() {
  const isDark = useThemeStore(theme => theme.dark)
  const lowEffects = useLowEffects()
  useEffect(trackKeyboardInset, [])
  useEffect(setUpNativeApp, [])
  useEffect(() => void styleStatusBar(isDark), [isDark])
  useEffect(() => (lowEffects ? runAmbientRest() : undefined), [lowEffects])
}
