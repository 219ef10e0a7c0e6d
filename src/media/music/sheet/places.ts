import type { ComponentType } from 'react'

interface Places {
  /** The podcasts, beside the music. The screen asks the tutor for one through `onAsk`. */
  Podcasts: ComponentType<{ onAsk?: () => void }>
}

/** Where another area joins the music sheet, with a line. What is not here is not shown. */
export const places: Partial<Places> = {}
