import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { Card } from '@/ui/surfaces/Card'
import { SignedAmount } from './SignedAmount'

interface AfarinBalanceCardProps {
  balance: number
  /** All that came today, gifts included. */
  todayTotal: number
  /** The part of it that counts towards the daily cap. */
  earnedToday: number
  dailyCap: number
}

export function AfarinBalanceCard({ balance, todayTotal, earnedToday, dailyCap }: AfarinBalanceCardProps) {
  const left = Math.max(0, dailyCap - earnedToday)
  return (
    <Card
      pad="lg"
      className="bg-radial-[ellipse_120%_110%_at_0%_0%] from-gold/16 to-60% to-transparent inset-ring inset-ring-gold/30"
    >
      <div className="flex items-center justify-between gap-3">
        <div>
          <p className="font-bold text-[12.5px] text-mut">موجودی آفرین</p>
          <p className="text-[13px] text-mut">
            <b className="font-black text-[38px] text-gold-text leading-tight">{formatPersianNumber(balance)}</b> آفرین
          </p>
        </div>
        <AfarinCoin size={72} className="-rotate-6" />
      </div>
      <div className="mt-3 flex flex-col gap-2 border-line border-t pt-3">
        <p className="flex items-baseline justify-between gap-3 font-bold text-[13px] text-ink">
          {todayTotal > 0 ? (
            <span>
              امروز <SignedAmount value={todayTotal} /> گرفتی
            </span>
          ) : (
            <span>امروز هنوز آفرینی نگرفتی</span>
          )}
          {dailyCap > 0 && (
            <span className="text-[12px] text-mut">
              {formatPersianNumber(dailyCap - left)} از {formatPersianNumber(dailyCap)}
            </span>
          )}
        </p>
        {dailyCap > 0 && (
          <>
            <ProgressBar value={earnedToday / dailyCap} color="var(--vm-grad-gold)" label="سقف آفرین امروز" />
            <p className="text-[11.5px] text-mut">
              {left > 0
                ? `سقف روزانه: امروز تا ${toPersianDigits(left)} آفرین دیگه می‌تونی بگیری`
                : 'سقف امروز پر شد؛ فردا از نو. هدیه‌های یک‌باره جدا حساب می‌شن'}
            </p>
          </>
        )}
      </div>
    </Card>
  )
}
