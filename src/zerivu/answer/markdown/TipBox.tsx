import { Icon } from '@/ui/icons/Icon'
import { MathText } from '../../math/MathText'

const title = 'جالبه بدونی'
const tipStart = /^💡\s*(?:جالبه\s*بدونی\s*)?[:：]?\s*/u

/** Returns what a quotation says if it is a tip, which begins with a light bulb, or else null. */
export function readTip(quotation: string) {
  const text = quotation.trim()
  if (!text.startsWith('💡')) return null
  // The title may still be on its way.
  const isTitle = title.startsWith(text.replace(/^💡\s*/u, ''))
  return isTitle ? '' : text.replace(tipStart, '')
}

export function TipBox({ text }: { text: string }) {
  return (
    <aside
      aria-label={title}
      className="relative grid grid-cols-1 gap-1.5 overflow-clip rounded-vm-lg bg-gold-quiet px-4 py-3.5 inset-ring inset-ring-gold/25"
    >
      <span className="flex items-center gap-1.5 font-extrabold text-[13px] text-gold-text">
        <Icon name="bulb" size={17} strokeWidth={2.2} />
        <span className="label-middle">{title}</span>
      </span>
      {text && (
        <p className="text-ink">
          <MathText text={text} />
        </p>
      )}
    </aside>
  )
}
