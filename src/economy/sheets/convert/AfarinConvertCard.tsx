import { useState } from 'react'
import { formatPersianNumber, toPersianDigits } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ProgressBar } from '@/ui/indicators/ProgressBar'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { useAfarinBalance, useAfarinBalanceKnown } from '../../afarinBalance'
import { affordableCount } from '../../balanceLevel'
import { type ConversionStatus, parseServerTime } from '../../economyRecords'
import { comingDayName } from '../../expiryTexts'
import { useWalletQuery } from '../../walletQuery'
import { OfferRow } from '../OfferRow'
import { ConvertAfarinSheet } from './ConvertAfarinSheet'

const coin = <AfarinCoin size={36} />

/** Tells what the student's afarin is worth in velmor, and opens the conversion. */
export function AfarinConvertCard() {
  const afarin = useAfarinBalance()
  const isKnown = useAfarinBalanceKnown()
  const status = useWalletQuery().data?.conversion
  const [isOpen, setIsOpen] = useState(false)
  const rate = status?.rate ?? 10
  const weekLeft = status?.remaining ?? 0
  const count = affordableCount(afarin, rate, weekLeft)

  return (
    <>
      <Card tone="raised" className="flex flex-col gap-3">
        {status && weekLeft === 0 ? (
          <CapReached status={status} />
        ) : status && count > 0 ? (
          <Convertible status={status} count={count} onConvert={() => setIsOpen(true)} />
        ) : isKnown ? (
          <NextVelmor saved={afarin % rate} rate={rate} />
        ) : (
          <Skeleton className="h-11" />
        )}
      </Card>
      <ConvertAfarinSheet
        open={isOpen}
        onClose={() => setIsOpen(false)}
        afarin={afarin}
        rate={rate}
        max={Math.max(1, count)}
        weekLeft={weekLeft}
      />
    </>
  )
}

function CapReached({ status }: { status: ConversionStatus }) {
  return (
    <OfferRow
      art={coin}
      title="سقف این هفته پر شد"
      line={`این هفته ${toPersianDigits(status.weekly_cap)} ولمور از آفرین‌هات گرفتی`}
      end={
        <Badge tone="gold" icon={<Icon name="clock" size={12} strokeWidth={2.4} />}>
          {comingDayName(parseServerTime(status.resets_at))} باز می‌شه
        </Badge>
      }
    />
  )
}

function Convertible({ status, count, onConvert }: { status: ConversionStatus; count: number; onConvert: () => void }) {
  const { rate, weekly_cap, used_this_week, remaining } = status
  return (
    <>
      <OfferRow
        art={coin}
        title={
          <>
            آفرین‌هات = <span className="text-gold-text">{toPersianDigits(count)} ولمور</span> مجانی
          </>
        }
        line={`هر ${toPersianDigits(rate)} آفرین یه ولمور`}
        end={
          <Button variant="gold" size="sm" onClick={onConvert}>
            تبدیل
          </Button>
        }
      />
      {weekly_cap > 0 && (
        <GoldProgress
          value={used_this_week / weekly_cap}
          start="سهم این هفته"
          end={toPersianDigits(`${remaining} از ${weekly_cap} ولمور مونده`)}
        />
      )}
    </>
  )
}

function NextVelmor({ saved, rate }: { saved: number; rate: number }) {
  return (
    <>
      <OfferRow
        art={coin}
        title={
          <>
            {formatPersianNumber(rate - saved)} آفرین دیگه تا <span className="text-gold-text">اولین ولمور</span>
          </>
        }
        line={`هر ${toPersianDigits(rate)} آفرین یه ولمور؛ با درس خوندن جمع می‌شه`}
      />
      <GoldProgress value={saved / rate} start="تا ولمور بعدی" end={toPersianDigits(`${saved} از ${rate} آفرین`)} />
    </>
  )
}

function GoldProgress({ value, start, end }: { value: number; start: string; end: string }) {
  return (
    <div>
      <ProgressBar
        value={value}
        height={5}
        color="var(--vm-grad-gold)"
        track="rgb(var(--vm-gold-rgb) / 16%)"
        label={`${start}: ${end}`}
      />
      <p aria-hidden className="mt-1.5 flex justify-between text-[11.5px] text-mut">
        <span>{start}</span>
        <span className="font-bold">{end}</span>
      </p>
    </div>
  )
}
