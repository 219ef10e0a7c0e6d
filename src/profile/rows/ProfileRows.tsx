import { useSession } from '@/auth/session/sessionQuery'
import { useInstalledFromStore } from '@/core/android/platform'
import { toPersianDigits } from '@/core/format/persian'
import { openPath } from '@/core/history/router'
import { useInviterReward } from '@/economy/economyConfig'
import { useNewGuideCount } from '@/guides/useGuides'
import { Badge } from '@/ui/surfaces/Badge'
import { ListRow } from '@/ui/surfaces/ListRow'
import { WidgetProfileRow } from '@/widget/offer/WidgetProfileRow'
import { ProfileListCard, ProfileSection } from '../ProfileSection'
import { WholeText } from '../settings/WholeText'
import { MemoryRow } from './MemoryRow'
import { RowChevron } from './RowEnd'
import { ToneTile } from './ToneTile'

interface MoreRowsProps {
  onInvite: () => void
  onMemoryPage: () => void
  onMemorySheet: () => void
}

export function MoreRows({ onInvite, onMemoryPage, onMemorySheet }: MoreRowsProps) {
  const isFromStore = useInstalledFromStore()
  const reward = useInviterReward()
  return (
    <ProfileSection id="profile-more" title="بیشتر">
      <ProfileListCard>
        {/* The stores don't allow an app to reward students for bringing others. */}
        {!isFromStore && (
          <ListRow
            anchor="profile.invite"
            leading={<ToneTile tone="brand" icon="gift" />}
            title="دوستات رو دعوت کن"
            subtitle={<WholeText>هر دوتون یه کپسول ولمور هدیه می‌گیرید</WholeText>}
            trailing={
              reward > 0 ? (
                <Badge tone="brand">
                  <bdi dir="ltr">+{toPersianDigits(reward)}</bdi>
                </Badge>
              ) : (
                <RowChevron />
              )
            }
            onClick={onInvite}
          />
        )}
        <WidgetProfileRow leading={<ToneTile tone="brand" icon="home" />} />
        <MemoryRow onOpenPage={onMemoryPage} onOpenSheet={onMemorySheet} />
      </ProfileListCard>
    </ProfileSection>
  )
}

export function AccountRows({ onSettings }: { onSettings: () => void }) {
  const hasPassword = useSession().data?.password_enabled ?? false
  return (
    <ProfileSection id="profile-account" title="حساب">
      <ProfileListCard>
        <ListRow
          leading={<ToneTile tone="info" icon="shield" />}
          title="رمز ثابت"
          subtitle={hasPassword ? 'ورود با رمز، بدون منتظر پیامک ماندن' : 'یه رمز بساز تا بدون پیامک وارد شی'}
          trailing={hasPassword ? <Badge tone="brand">روشن</Badge> : <RowChevron />}
          onClick={() => openPath('/profile/security')}
        />
        <ListRow
          leading={<ToneTile tone="neutral" icon="settings" />}
          title="تنظیمات"
          subtitle={<WholeText>نام، حالت نمایش، مسیر تحصیلی و خروج از حساب</WholeText>}
          trailing={<RowChevron />}
          onClick={onSettings}
        />
      </ProfileListCard>
    </ProfileSection>
  )
}

export function HelpRows({ onGuides, onSupport }: { onGuides: () => void; onSupport: () => void }) {
  const newGuides = useNewGuideCount()
  return (
    <ProfileSection id="profile-help" title="راهنما و پشتیبانی">
      <ProfileListCard>
        <ListRow
          anchor="profile.help"
          leading={<ToneTile tone="brand" icon="help" />}
          title="راهنمای ولمور"
          subtitle="هر بخش رو دوباره قدم‌به‌قدم ببین"
          trailing={newGuides > 0 ? <Badge tone="brand">{toPersianDigits(newGuides)} تازه</Badge> : <RowChevron />}
          onClick={onGuides}
        />
        <ListRow
          leading={<ToneTile tone="brand" icon="chat" />}
          title="پشتیبانی و تماس"
          subtitle="پیام در بله"
          trailing={<RowChevron />}
          onClick={onSupport}
        />
        <ListRow
          leading={<ToneTile tone="neutral" icon="doc" />}
          title="قوانین و شرایط استفاده"
          subtitle={<WholeText>ولمور و آفرین، خرید، دعوت و منبع کتاب‌ها</WholeText>}
          trailing={<RowChevron />}
          onClick={() => openPath('/legal/terms')}
        />
        <ListRow
          leading={<ToneTile tone="neutral" icon="lock" />}
          title="حریم خصوصی"
          subtitle={<WholeText>چه چیزی ثبت می‌شه و چطور خاموش یا حذفش کنی</WholeText>}
          trailing={<RowChevron />}
          onClick={() => openPath('/legal/privacy')}
        />
      </ProfileListCard>
    </ProfileSection>
  )
}
