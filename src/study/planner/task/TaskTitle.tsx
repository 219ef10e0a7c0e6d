/*
 * Shows a task's title on two levels when `splitTaskTitle` finds a head and a rest, and whole
 * otherwise.
 */
import { mergeClassNames } from '@/ui/mergeClassNames'
import { splitTaskTitle } from './taskTexts'

/**
 * The coloured dot belongs to the head, so a title shown whole has none. When `done`, both parts
 * are struck through separately.
 */
export function TaskTitle({ title, color, done }: { title: string; color: string; done: boolean }) {
  const parts = splitTaskTitle(title)
  const headLook = mergeClassNames('font-extrabold text-[14px] text-ink', done && 'line-through')
  if (!parts) return <span className={mergeClassNames('wrap-anywhere line-clamp-2', headLook)}>{title}</span>
  return (
    <>
      <span className="flex items-center gap-1.5">
        <span className="size-2 shrink-0 rounded-full" style={{ background: color }} />
        <span className={mergeClassNames('truncate', headLook)}>{parts.head}</span>
      </span>
      <span className={mergeClassNames('wrap-anywhere line-clamp-2 text-[12.5px] text-mut', done && 'line-through')}>
        {parts.rest}
      </span>
    </>
  )
}
