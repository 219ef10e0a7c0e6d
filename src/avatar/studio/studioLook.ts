import type { AvatarConfig } from '../data/avatar'
import type { PriceOf } from '../data/itemPrices'
import type { LookPatch } from './studioRules'

/** What the studio hands to its panels. */
export interface StudioLook {
  /** The look in the preview. */
  look: AvatarConfig
  /** The look in the small pictures, which follows the preview's when the student's taps leave time for it. */
  pictured: AvatarConfig
  saved: AvatarConfig
  owned: ReadonlySet<string>
  /** In afarin; null until the shop has loaded. */
  balance: number | null
  priceOf: PriceOf
  patch: (patch: LookPatch) => void
}
