import type { ReactNode } from 'react'
import { formatPersianNumber } from '@/core/format/persian'
import { AfarinCoin } from '@/ui/brand/AfarinCoin'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'

/** The look of every tile. A tile shows a dark scene in both themes. */
export const tileClasses =
  'dark press-98 relative block aspect-9/16 w-full overflow-hidden rounded-vm-lg bg-stage text-start text-ink'

/** A small clock, to show how the backdrop looks behind it. */
export function BackdropClockMock({ shaded = false }: { shaded?: boolean }) {
  return (
    <span
      dir="ltr"
      className={mergeClassNames(
        'absolute inset-x-0 top-[40%] text-center font-black text-[21px] leading-none tracking-tight',
        shaded &&
          'before:absolute before:inset-x-0 before:-inset-y-5 before:-z-1 before:bg-[radial-gradient(closest-side,rgb(11_15_20/55%),transparent)] isolate',
      )}
    >
      ۲۵:۰۰
    </span>
  )
}

export function BackdropTileCaption({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <span className="absolute inset-x-0 bottom-0 flex flex-col gap-0.5 bg-linear-to-t from-[#0b0f14]/90 to-transparent px-2.5 pt-8 pb-2">
      <span className="truncate font-extrabold text-[12px]">{title}</span>
      <span className="flex h-4 items-center text-[10.5px] text-mut">{children}</span>
    </span>
  )
}

export function BackdropPriceChip({ price, className }: { price: number; className?: string }) {
  return (
    <span className={mergeClassNames('inline-flex items-center gap-1 font-extrabold text-gold-text', className)}>
      <AfarinCoin size={14} />
      <span className="label-middle">{`${formatPersianNumber(price)} آفرین`}</span>
    </span>
  )
}

interface SelectionRingProps {
  selected: boolean
  /** The locked video that is being watched. */
  tried?: boolean
}

export function BackdropSelectionRing({ selected, tried = false }: SelectionRingProps) {
  const isOn = selected || tried
  const color = tried ? 'inset-ring-gold' : 'inset-ring-brand'
  return (
    <>
      <span
        className={mergeClassNames(
          'absolute inset-0 rounded-[inherit] inset-ring-[2.5px] transition-opacity duration-200',
          color,
          !isOn && 'opacity-0',
        )}
      />
      <span
        className={mergeClassNames(
          'absolute start-2 top-2 grid size-6 place-items-center rounded-full text-on-brand transition duration-300 ease-bouncy',
          tried ? 'bg-gold' : 'bg-brand',
          !isOn && 'scale-50 opacity-0',
        )}
      >
        <Icon name={tried ? 'eye' : 'check'} size={14} strokeWidth={2.8} />
      </span>
    </>
  )
}
