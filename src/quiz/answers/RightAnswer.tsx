import type { ReactNode } from 'react'

/** Under a wrong answer: what would have been right, in one line or in several. */
export const RightAnswer = ({ children }: { children: ReactNode }) => (
  <div className="font-semibold text-[13px] text-mut leading-6 wrap-anywhere">جواب درست: {children}</div>
)
