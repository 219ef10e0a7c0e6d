import type { MouseEvent } from 'react'
import { mergeClassNames } from '@/ui/mergeClassNames'

interface FocusActionButtonProps {
  children: string
  onClick: (event: MouseEvent) => void
  /** The one that most students want now. */
  strong?: boolean
  /** Leaves room for another button. */
  tight?: boolean
  /** Ends something, so it takes no second tap on what has stood in its place. */
  isFinal?: boolean
  /** The name for screen readers, if the text says too little. */
  label?: string
}

export function FocusActionButton({ children, onClick, strong, tight, isFinal, label }: FocusActionButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      data-final={isFinal}
      onClick={onClick}
      className={mergeClassNames(
        'press-96 h-12 shrink-0 whitespace-nowrap rounded-full font-extrabold text-[14px]',
        tight ? 'px-4' : 'px-6',
        strong &&
          'bg-grad-brand text-on-brand shadow-[inset_0_1px_0_rgb(255_255_255/45%),0_8px_22px_-10px_rgb(184_240_60/70%)]',
      )}
    >
      <span className="label-middle">{children}</span>
    </button>
  )
}
