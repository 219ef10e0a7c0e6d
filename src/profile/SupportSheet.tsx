/*
 * Lists the support channels as links in a drawer, with a note below on deleting the account. The
 * channels come from the brand data and their looks from a map here, and the two are joined by id.
 */
import { supportChannels } from '@/core/brand'
import type { IconName } from '@/ui/icons/iconArt'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { ListRow } from '@/ui/surfaces/ListRow'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'
import { ProfileListCard } from './ProfileSection'
import { RowChevron } from './rows/RowEnd'
import { type RowTone, ToneTile } from './rows/ToneTile'

/** Only channels with a look of their own are listed. */
const supportChannelLooks = new Map<string, { tone: RowTone; icon: IconName }>([
  ['bale', { tone: 'violet', icon: 'chat' }],
])

export function SupportSheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  return (
    <StudyDrawer open={open} onOpenChange={isOpen => isOpen || onClose()} title="پشتیبانی و تماس" maxHeight="90%">
      <SheetHeader title="پشتیبانی و تماس" subtitle="سؤال یا مشکلی داری؟ از یکی از این راه‌ها بگو." onClose={onClose} />
      <ScrollColumn>
        <ProfileListCard inSheet>
          {supportChannels.map(({ id, label, value, href, ltr }) => {
            // An id that isn't in the map gives undefined, and React renders nothing for it; a
            // channel without an href is left out the same way. "bale" gets the violet chat tile.
            // A new channel therefore needs an entry in the map as well as an href.
            const look = supportChannelLooks.get(id)
            return (
              look &&
              href && (
                <ListRow
                  key={id}
                  href={href}
                  leading={<ToneTile tone={look.tone} icon={look.icon} />}
                  title={label}
                  subtitle={
                    <bdi dir={ltr ? 'ltr' : undefined} className="tabular-nums">
                      {value}
                    </bdi>
                  }
                  trailing={<RowChevron />}
                />
              )
            )
          })}
        </ProfileListCard>
        <p className="text-pretty px-1 text-[12px] text-faint leading-[1.9]">
          برای حذف حساب یا پرسیدن دربارهٔ اطلاعاتت، توی بله به پشتیبانی پیام بده.
        </p>
      </ScrollColumn>
    </StudyDrawer>
  )
}
