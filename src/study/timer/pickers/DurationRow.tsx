import { type ReactNode, useEffect, useRef } from 'react'

/** Chips side by side; the pressed one is brought into sight whenever the minutes change. */
export function DurationRow({ minutes, children }: { minutes: number; children: ReactNode }) {
  const row = useRef<HTMLDivElement>(null)
  useEffect(() => showPressed(row.current!), [minutes])
  return (
    // The room above and below keeps the focus ring whole.
    <div ref={row} className="no-scrollbar -my-1.5 overflow-x-auto py-1.5">
      <div className="mx-auto flex w-max gap-1.5 px-0.5">{children}</div>
    </div>
  )
}

function showPressed(row: HTMLElement) {
  const chip = row.querySelector('[aria-pressed=true]')?.getBoundingClientRect()
  const seen = row.getBoundingClientRect()
  if (!chip || (chip.left >= seen.left && chip.right <= seen.right)) return
  row.scrollBy({ left: (chip.left + chip.right - seen.left - seen.right) / 2, behavior: 'smooth' })
}
