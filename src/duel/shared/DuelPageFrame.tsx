import type { ReactNode, Ref } from 'react'

/** The column in which the pages of the duels stand. */
export const DuelPageFrame = ({ ref, children }: { ref?: Ref<HTMLDivElement>; children: ReactNode }) => (
  <div
    ref={ref}
    dir="rtl"
    className="mx-auto flex w-full max-w-120 flex-col gap-3.5 px-4.5 pb-[calc(28px+var(--study-safe-area-bottom))]"
  >
    {children}
  </div>
)
