/*
 * Lays out the profile's settings in a drawer: account, theme, sound, notifications, study and
 * security, privacy, and signing out last. Most rows keep their own state, while this component
 * passes in the callbacks and the profile. Rows that lead to another page go through leaveFor,
 * which closes the drawer before it navigates. NotificationRows stands outside the groups here
 * because it brings its own, and may draw nothing at all.
 */
import { maskMobile } from '@/auth/mobile/mobileNumber'
import { afterDrawerBack } from '@/core/history/drawerHistory'
import { openPath } from '@/core/history/router'
import type { User } from '@/core/session/records'
import { Icon } from '@/ui/icons/Icon'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ListRow } from '@/ui/surfaces/ListRow'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { fullName } from '../fullName'
import { RowActionLabel, RowChevron } from '../rows/RowEnd'
import { ToneTile } from '../rows/ToneTile'
import { AnalyticsRow } from './AnalyticsRow'
import { NotificationRows } from './NotificationRows'
import { QuizSoundRow } from './QuizSoundRow'
import { SettingsGroup } from './SettingsGroup'
import { SignOutButton } from './SignOutButton'
import { ThemeRow } from './ThemeRow'
import { WholeText } from './WholeText'

interface SettingsSheetProps {
  /**
   * Also passed to SignOutButton as isOffered, so signing out is on offer only while the sheet is
   * open.
   */
  open: boolean
  onClose: () => void
  /**
   * Called without closing the sheet first, so whether it stays open is up to the parent.
   */
  onEditName: () => void
  /**
   * Flips the theme and takes no target value; ThemeRow calls it only when the theme really has to
   * change.
   */
  onToggleDark: () => void
  /**
   * May be missing. The name row then falls back to a text that no name is written yet, and the
   * number to a dash.
   */
  profile?: User
}

export function SettingsSheet({ open, onClose, onEditName, onToggleDark, profile }: SettingsSheetProps) {
  // Takes the full address, hash included, as in the link to the analytics part of the privacy
  // page.
  const leaveFor = (address: string) => {
    // Closing comes first, so that the drawer's step back is under way when the navigation is
    // queued behind it. The timeout of 0 then runs openPath in a task of its own, with the address
    // as its argument.
    onClose()
    // The sheet's history entry has to go first, or its step back would undo the navigation.
    afterDrawerBack(() => setTimeout(openPath, 0, address))
  }

  return (
    <StudyDrawer
      open={open}
      onOpenChange={isOpen => isOpen || onClose()}
      title="تنظیمات"
      maxHeight="90%"
      virtualKeyboardAware
    >
      <SheetHeader title="تنظیمات" onClose={onClose} />
      <ScrollColumn className="gap-5 px-4.5">
        <SettingsGroup label="حساب">
          <ListRow
            leading={<ToneTile tone="brand" icon="user" />}
            title="نام و نام خانوادگی"
            subtitle={fullName(profile) || 'هنوز نامی ننوشتی'}
            trailing={<RowActionLabel label="ویرایش" />}
            onClick={onEditName}
          />
          <ListRow
            leading={<ToneTile tone="neutral" icon="phone" />}
            title="شمارهٔ موبایل"
            subtitle={
              <bdi dir="ltr" className="tabular-nums">
                {maskMobile(profile?.mobile) || '—'}
              </bdi>
            }
            trailing={<Icon name="lock" size={14} className="shrink-0 text-faint" />}
          />
        </SettingsGroup>
        <SettingsGroup label="ظاهر">
          <ThemeRow onToggleDark={onToggleDark} />
        </SettingsGroup>
        <SettingsGroup label="صدا">
          <QuizSoundRow />
        </SettingsGroup>
        <NotificationRows />
        <SettingsGroup label="درس و امنیت">
          <ListRow
            leading={<ToneTile tone="violet" icon="cap" />}
            title="مسیر تحصیلی"
            subtitle="پایه، رشته و کتاب‌هایی که می‌بینی"
            trailing={<RowChevron />}
            onClick={() => leaveFor('/profile/education')}
          />
          <ListRow
            leading={<ToneTile tone="info" icon="shield" />}
            title="امنیت و رمز ثابت"
            subtitle="ورود با رمز، بدون پیامک"
            trailing={<RowChevron />}
            onClick={() => leaveFor('/profile/security')}
          />
        </SettingsGroup>
        <SettingsGroup label="حریم خصوصی">
          <AnalyticsRow onReadMore={() => leaveFor('/legal/privacy#analytics')} />
          <ListRow
            leading={<ToneTile tone="neutral" icon="lock" />}
            title="سیاست حریم خصوصی"
            subtitle={<WholeText>چه چیزی ثبت می‌شه و چطور حذفش کنی</WholeText>}
            trailing={<RowChevron />}
            onClick={() => leaveFor('/legal/privacy')}
          />
        </SettingsGroup>
        <SignOutButton isOffered={open} />
      </ScrollColumn>
    </StudyDrawer>
  )
}
