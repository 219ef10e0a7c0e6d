import { LateAvatarStudio } from '@/avatar/studio/LateAvatarStudio'
import { useIdleTask } from '@/core/time/idle'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { useAfarinBalance, useAfarinBalanceKnown } from '../../afarinBalance'
import { useAfarinQuery } from '../../afarinQuery'
import { useEconomyConfig } from '../../economyConfig'
import { AfarinConvertCard } from '../convert/AfarinConvertCard'
import { BrandCircle, OfferRow } from '../OfferRow'
import { SheetSection } from '../SheetSection'
import { AfarinBalanceCard } from './AfarinBalanceCard'
import { AfarinHistory } from './AfarinHistory'
import { AfarinWaysList } from './AfarinWaysList'

export function AfarinSheetContent({ onInvite, onOpenShop }: { onInvite: () => void; onOpenShop: () => void }) {
  const balance = useAfarinBalance()
  const isBalanceKnown = useAfarinBalanceKnown()
  const summary = useAfarinQuery().data
  const config = useEconomyConfig()
  const ways = summary?.ways ?? config.ways
  useIdleTask(LateAvatarStudio.loadAhead)
  const titles = new Map(ways.map(way => [way.rule, way.title]))

  return (
    <ScrollColumn className="gap-5 px-4.5">
      {/* An unknown balance must not look like an empty one. */}
      {isBalanceKnown && summary ? (
        <AfarinBalanceCard
          balance={balance}
          todayTotal={summary.today_total}
          earnedToday={summary.earned_today}
          dailyCap={summary.daily_cap}
        />
      ) : (
        <Skeleton rounded="lg" className="h-44 shrink-0" />
      )}
      {ways.length > 0 && (
        <SheetSection title="آفرین بیشتر بگیر">
          <AfarinWaysList ways={ways} streak={summary?.streak_days ?? 0} onInvite={onInvite} />
          <p className="px-1 text-[11.5px] text-mut leading-5">
            🏆 تو لیگ هفتگی هر کی این هفته با درس خوندن آفرین بیشتری بگیره بالاتره (هدیه و جایزه حساب نمی‌شن).
          </p>
        </SheetSection>
      )}
      <SheetSection title="خرج آفرین">
        <AfarinConvertCard />
        <ShopRow onOpen={onOpenShop} />
      </SheetSection>
      <SheetSection title="تاریخچه">
        <AfarinHistory recent={summary?.history ?? []} titles={titles} />
      </SheetSection>
    </ScrollColumn>
  )
}

function ShopRow({ onOpen }: { onOpen: () => void }) {
  return (
    <button
      type="button"
      onClick={onOpen}
      className="press-98 rounded-vm-xl bg-raised p-3.5 inset-ring inset-ring-line-strong"
    >
      <OfferRow
        art={<BrandCircle icon="user" />}
        title="آواتار و میز مطالعه"
        line="با آفرین، میز و آواتارت رو بچین"
        end={<Icon name="fwd" size={15} strokeWidth={2.4} className="text-faint" />}
      />
    </button>
  )
}
