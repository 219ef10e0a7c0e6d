import type { ReactNode } from 'react'

/** A row cuts its texts off after one line. This one wraps, so that small phones show all of it too. */
export const WholeText = ({ children }: { children: ReactNode }) => (
  <span className="block whitespace-normal text-pretty leading-[1.7]">{children}</span>
)
