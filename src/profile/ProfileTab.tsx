/*
 * Lays out the profile tab and owns the state of what opens over it. Taps in the header, the
 * wallet section and the rows set one of three states: the open sheet, the open wallet sheet, or
 * the studio's tab. The sheets at the end of the page read these and set them back to null when
 * they close. Going to another tab, the theme and the memory page are left to the callbacks of the
 * parent. The component is memoized, so callbacks that keep their identity spare it renders.
 */
import { memo, useState } from 'react'
import { useSession } from '@/auth/session/sessionQuery'
import { placedWidgets } from '@/avatar/data/roomWidgets'
import { LateAvatarStudio } from '@/avatar/studio/LateAvatarStudio'
import type { StudioTab } from '@/avatar/studio/studioRules'
import { useIdleTask } from '@/core/time/idle'
import { DuelLinkShare } from '@/duel/entry/DuelLinkShare'
import { useAfarinBalance } from '@/economy/afarinBalance'
import { InviteSheet } from '@/economy/invite/InviteSheet'
import type { WalletSheetName } from '@/economy/sheets/appWalletSheet'
import { WalletSheets } from '@/economy/sheets/WalletSheets'
import { HeaderWalletPills } from '@/economy/widgets/HeaderWalletPills'
import { GuidesHub } from '@/guides/GuidesHub'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { Card } from '@/ui/surfaces/Card'
import { PageBody } from '@/ui/surfaces/PageBody'
import { AppVersionLine } from './AppVersionLine'
import { ChargeButton } from './ChargeButton'
import { MemorySheet } from './MemorySheet'
import { ProfileEditSheet } from './ProfileEditSheet'
import { ProfileHeader } from './ProfileHeader'
import { ProfileSection } from './ProfileSection'
import { ProfileWeek } from './ProfileWeek'
import type { ProfileScreenProps } from './profileProps'
import { AccountRows, HelpRows, MoreRows } from './rows/ProfileRows'
import { SupportSheet } from './SupportSheet'
import { SettingsSheet } from './settings/SettingsSheet'

type ProfileSheet = 'settings' | 'edit' | 'invite' | 'memory' | 'support' | 'guides'

/** The student's own corner: who they are, how their week goes, and everything that concerns the account. */
export const ProfileTab = memo(function ProfileTab({
  pomoStats,
  onToggleDark,
  onGoTab,
  onOpenTourScreen,
  onOpenMemory,
}: ProfileScreenProps) {
  // Undefined until the session has a user; the page renders all the same.
  const profile = useSession().data?.user
  const { widgets } = useStudyAvatar()
  const afarin = useAfarinBalance()
  // One value for all six sheets means that at most one of them is open, and opening another
  // replaces it.
  const [sheet, setSheet] = useState<ProfileSheet | null>(null)
  // Kept apart from the sheet above, so neither closes the other.
  const [walletSheet, setWalletSheet] = useState<WalletSheetName | null>(null)
  // Null keeps the studio unmounted. Otherwise it is the tab to start on: "widgets" for a room
  // with nothing placed in it, "me" for a furnished one.
  const [studioTab, setStudioTab] = useState<StudioTab | null>(null)
  useIdleTask(LateAvatarStudio.loadAhead)

  // For example, settings opens the name editor by setting "edit". If settings then reports its
  // own closing, current is "edit" and not "settings", so the editor stays open.
  const sheetProps = (name: ProfileSheet) => ({
    open: sheet === name,
    // A sheet that closes after another has opened must not take that one away.
    onClose: () => setSheet(current => (current === name ? null : current)),
  })

  // The sheets stay in the tree while closed and are told so by their props, whereas the studio is
  // mounted only when it is wanted.
  return (
    <PageBody className="mx-auto flex max-w-150 flex-col gap-6 px-4.5">
      <ProfileHeader
        onEdit={() => setSheet('edit')}
        onDecorate={() => setStudioTab(placedWidgets(widgets).length ? 'me' : 'widgets')}
      />
      <ProfileWeek todayMinutes={pomoStats.minutes} onOpenFocus={() => onGoTab('study')} />
      <ProfileSection id="profile-duel" title="کد دوئل" aside="با دوستت دوئل کن">
        <Card>
          <DuelLinkShare />
        </Card>
      </ProfileSection>
      <ProfileSection id="profile-wallet" title="کیف" aside="ولمور خرج می‌شه، آفرین جمع می‌شه">
        <HeaderWalletPills afarinBalance={afarin} onOpen={setWalletSheet} />
        <ChargeButton onClick={() => setWalletSheet('energy')} />
      </ProfileSection>
      <MoreRows
        onInvite={() => setSheet('invite')}
        onMemoryPage={onOpenMemory}
        onMemorySheet={() => setSheet('memory')}
      />
      <AccountRows onSettings={() => setSheet('settings')} />
      <HelpRows onGuides={() => setSheet('guides')} onSupport={() => setSheet('support')} />
      <AppVersionLine />

      <SettingsSheet
        {...sheetProps('settings')}
        profile={profile}
        onToggleDark={onToggleDark}
        onEditName={() => setSheet('edit')}
      />
      {studioTab && <LateAvatarStudio layer={95} view="room" tab={studioTab} onClose={() => setStudioTab(null)} />}
      <ProfileEditSheet {...sheetProps('edit')} profile={profile} />
      <WalletSheets sheet={walletSheet} onClose={() => setWalletSheet(null)} source="profile" />
      <InviteSheet {...sheetProps('invite')} />
      <MemorySheet {...sheetProps('memory')} />
      <SupportSheet {...sheetProps('support')} />
      <GuidesHub {...sheetProps('guides')} current="profile" onOpenScreen={onOpenTourScreen} />
    </PageBody>
  )
})
