import type { ReactNode } from 'react'

/** Content that joins a page later rises into its place. */
export const Reveal = ({ children }: { children: ReactNode }) => (
  <div className="w-full animate-[fadeUp_0.4s_var(--ease-out)] motion-reduce:animate-none">{children}</div>
)
