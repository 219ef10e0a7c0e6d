/**
 * The longest texts and lists that the host takes from the frame. They stand apart from the schemas, so that the frame's
 * scripts can keep to them without carrying zod.
 */
export const frameLimits = {
  title: 300,
  quote: 4000,
  context: 64,
  id: 64,
  missingIds: 2000,
  href: 500,
  dataUrl: 24_000_000,
  storageKey: 200,
  storageValue: 200_000,
}

/** Every message of the frame names this as its source. */
export const frameSource = 'velmor-html'

/** Returns whether one change of the page's storage is small enough to be saved. Null removes the key. */
export const isStorable = (key: string, value: string | null) =>
  key.length <= frameLimits.storageKey && (value?.length ?? 0) <= frameLimits.storageValue
