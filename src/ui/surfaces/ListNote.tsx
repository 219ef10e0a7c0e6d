import type { ReactNode } from 'react'

/** A quiet line in place of a list that is empty or still loading, with an optional way on beneath it. */
export function ListNote({ children, action }: { children: ReactNode; action?: ReactNode }) {
  return (
    <div className="flex flex-col items-center gap-3 px-4 py-8 text-center text-[13px] text-mut leading-[1.9]">
      <p>{children}</p>
      {action}
    </div>
  )
}
