/*
 * Draws the bar over the tutor's conversation: the spark, the title, the wallet pills, the buttons
 * and, below that row, an optional subtitle and whatever `below` holds. It keeps no state, and its
 * buttons only pass taps on to the callbacks. Since `memo` compares props by identity, the
 * callbacks and `below` must stay the same objects between the parent's renders, or the header is
 * drawn again with each of them. The element marked `data-spark-home` is where the spark's flight
 * starts and ends.
 */
import { memo, type ReactNode, type Ref } from 'react'
import { WalletPills, type WalletPillsHandle } from '@/economy/widgets/WalletPills'
import { coachAttr } from '@/ui/activity/coachTarget'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import css from './header.module.css'
import { keepHeaderHeight } from './layoutHeights'

interface ZerivuHeaderProps {
  subtitle: string | null
  /**
   * Handed on to `WalletPills`; the header itself never calls the handle.
   */
  pills: Ref<WalletPillsHandle>
  onHistory: () => void
  onNew: () => void
  onClose: () => void
  onOpenVelmor: () => void
  onOpenAfarin: () => void
  /** An answer is being written. */
  burning?: boolean
  /** Shown under the header's row. */
  below: ReactNode
}

/** Lies over the conversation, and is not drawn again while an answer streams. */
export const ZerivuHeader = memo(function ZerivuHeader({
  subtitle,
  pills,
  onHistory,
  onNew,
  onClose,
  onOpenVelmor,
  onOpenAfarin,
  burning = false,
  below,
}: ZerivuHeaderProps) {
  // The ref is a function from a module, so it is the same at every render and React doesn't
  // detach and attach it again.
  return (
    <header ref={keepHeaderHeight} className={css.header}>
      <div className={css.row}>
        <span className={css.spark} data-spark-home="">
          <SparkIcon size={24} />
        </span>
        <h2 className={css.title}>
          <span>dazo</span>
        </h2>
        <div className={css.pills}>
          <WalletPills ref={pills} compact burning={burning} onOpenVelmor={onOpenVelmor} onOpenAfarin={onOpenAfarin} />
        </div>
        <div className="flex shrink-0">
          <IconButton label="گفتگوهای من" tone="plain" size={36} onClick={onHistory} {...coachAttr('zerivu.history')}>
            <Icon name="history" size={19} />
          </IconButton>
          <IconButton label="گفتگوی جدید" tone="plain" size={36} onClick={onNew}>
            <Icon name="plus" size={19} />
          </IconButton>
          <IconButton label="بستن dazo" tone="plain" size={36} onClick={onClose}>
            <Icon name="x" size={19} />
          </IconButton>
        </div>
      </div>
      {subtitle && <p className={css.subtitle}>{subtitle}</p>}
      {below}
    </header>
  )
})
