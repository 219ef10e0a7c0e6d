import { CounselPrice } from '@/study/planner/CounselPrice'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { buttonClasses } from '@/ui/controls/Button'

interface CounselPriceButtonProps {
  label: string
  price: string
  size?: 'md' | 'lg'
  onClick: () => void
}

/** Asks the tutor for a plan, which costs something. On a narrow phone the label takes two lines beside the price. */
export const CounselPriceButton = ({ label, price, size = 'lg', onClick }: CounselPriceButtonProps) => (
  <button
    type="button"
    onClick={onClick}
    className={buttonClasses({
      variant: 'ember',
      size,
      pill: true,
      block: true,
      className: 'press-96 px-4 text-[13.5px] whitespace-normal',
    })}
  >
    <SparkIcon size={17} className="shrink-0" />
    <span className="label-middle text-balance leading-snug">{label}</span>
    <CounselPrice price={price} />
  </button>
)
