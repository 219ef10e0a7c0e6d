import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { useFreeAllowance } from '@/economy/economyConfig'
import { VelmorVessel } from '@/economy/widgets/VelmorVessel'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** What the two balances are for. */
export function WalletExplainer() {
  const { intervalSeconds, step } = useFreeAllowance()
  const hours = toPersianDigits(Math.round(intervalSeconds / 3600))
  return (
    <section className="flex flex-col gap-2.5 pt-6">
      <h2 className="px-1 text-[13px] font-bold text-mut">ولمور و آفرین چیان؟</h2>
      <ExplainedBalance
        className="bg-brand-quiet"
        mark={<VelmorVessel free={30} freeCap={50} reserve={40} width={26} />}
        title="ولمور، سوخت dazo"
      >
        با هر سؤال کمی می‌سوزه؛ هر {hours} ساعت {toPersianDigits(step)} تا پر می‌شه.
      </ExplainedBalance>
      <ExplainedBalance className="bg-gold-quiet" mark={<AfarinCoin size={30} />} title="آفرین، جایزهٔ درس‌خوندنت">
        از هر دور مطالعه؛ برای آواتار، میز، یا ولمور.
      </ExplainedBalance>
    </section>
  )
}

interface ExplainedBalanceProps {
  mark: ReactNode
  title: string
  className: string
  children: ReactNode
}

const ExplainedBalance = ({ mark, title, className, children }: ExplainedBalanceProps) => (
  <div className={mergeClassNames('flex items-center gap-3 rounded-[20px] px-3.5 py-2.5', className)}>
    <span className="grid w-9 shrink-0 place-items-center">{mark}</span>
    <span className="flex min-w-0 flex-col">
      <span className="text-[14px] leading-6 font-extrabold">{title}</span>
      <span className="text-[12.5px] leading-5 text-mut">{children}</span>
    </span>
  </div>
)
