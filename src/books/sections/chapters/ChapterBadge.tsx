/*
 * Draws a chapter's number on a gradient picked by that number, in a small size for rows and a
 * large one for the chapter's heading.
 */
import { toPersianDigits } from '@/core/format/persian'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { chapterGradient } from '@/ui/theme/tokens'

export function ChapterBadge({ number, large = false }: { number: number; large?: boolean }) {
  // Hidden from screen readers, so the place that uses it must name the chapter in text. The word
  // above the number scales with the badge but stops at 10px: 0.42em of 30px is 12.6px, while
  // 0.42em of 20px would be 8.4px and becomes 10px.
  return (
    <span
      aria-hidden
      className={mergeClassNames(
        'flex shrink-0 flex-col items-center justify-center text-white inset-ring inset-ring-white/12',
        large ? 'h-21 w-17 rounded-[20px] text-[30px]' : 'h-14 w-12 rounded-[14px] text-[20px]',
      )}
      style={{ background: chapterGradient(number) }}
    >
      <span className="font-bold text-[max(10px,0.42em)] opacity-80">فصل</span>
      <span className="font-black leading-[1.1]">{toPersianDigits(number)}</span>
    </span>
  )
}
