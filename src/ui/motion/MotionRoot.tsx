import { MotionConfig } from 'motion/react'
import type { ReactNode } from 'react'

/** Mounted once, around the whole app. Under reduced motion elements still fade, but no longer travel or grow. */
export const MotionRoot = ({ children }: { children: ReactNode }) => (
  <MotionConfig reducedMotion="user">{children}</MotionConfig>
)
