import { MotionConfig } from 'motion/react'
import type { ReactNode } from 'react'

/** Stands once around the app. Under reduced motion elements still fade, but no longer travel or grow. */
export const MotionRoot = ({ children }: { children: ReactNode }) => (
  <MotionConfig reducedMotion="user">{children}</MotionConfig>
)
