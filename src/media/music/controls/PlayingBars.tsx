import { mergeClassNames } from '@/ui/mergeClassNames'
import effects from '@/ui/motion/effects.module.css'

/** Three bars in the text's colour, which dance while music plays. */
export function PlayingBars({ playing, className }: { playing: boolean; className?: string }) {
  return (
    <span aria-hidden className={mergeClassNames(effects.bars, !playing && effects.still, className)}>
      <i className={effects.eq} />
      <i className={effects.eq} />
      <i className={effects.eq} />
    </span>
  )
}
