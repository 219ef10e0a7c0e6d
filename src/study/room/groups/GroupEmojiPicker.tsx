/*
 * Draws the emojis as a grid of radio buttons, with the choice held by the parent. The emoji
 * serves as key and as value, so the list must have no duplicates.
 */
import { mergeClassNames } from '@/ui/mergeClassNames'

interface GroupEmojiPickerProps {
  emojis: readonly string[]
  value: string
  onChange: (emoji: string) => void
}

/**
 * Each button has `type="button"` because the picker sits inside a form, where a plain button
 * would submit it. A `value` that isn't in the list leaves every button unchecked.
 */
export const GroupEmojiPicker = ({ emojis, value, onChange }: GroupEmojiPickerProps) => (
  <div role="radiogroup" aria-label="شکلک گروه" className="grid grid-cols-8 gap-1.5">
    {emojis.map(emoji => (
      <button
        key={emoji}
        type="button"
        role="radio"
        aria-checked={emoji === value}
        onClick={() => onChange(emoji)}
        className={mergeClassNames(
          'press-92 grid aspect-square place-items-center rounded-vm-md text-[20px] leading-none',
          emoji === value
            ? 'bg-brand-quiet inset-ring-[1.5px] inset-ring-brand-mark'
            : 'bg-raised inset-ring inset-ring-line',
        )}
      >
        {emoji}
      </button>
    ))}
  </div>
)
