import type { ReactNode } from 'react'

interface AriaHiddenProps {
  when: boolean
  children: ReactNode
}

/**
 * Hides a tab or a page from screen readers. It must hold all that is in its parent: an open sheet sets `aria-hidden` on
 * the parent or on what is around it, and removes it when it closes, even if the tab or page was left meanwhile.
 */
export const AriaHidden = ({ when, children }: AriaHiddenProps) => (
  <div className="contents" aria-hidden={when || undefined}>
    {children}
  </div>
)
