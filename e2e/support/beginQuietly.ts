import { builtInTours } from '@/guides/builtInTours'
import { tourMarkKey } from '@/guides/guideRecords'
import type { Control } from './control'

/** Back to the seed, for a student over whose screens nothing comes by itself: no tour, no news and no occasion. */
export async function beginQuietly(
  control: Control,
  mobile: string,
  more: Parameters<Control['changeAccount']>[1] = {},
) {
  await control.reset()
  await control.setOccasion(null)
  await keepQuiet(control, mobile, more)
}

/** The same for another student, without going back to the seed. */
export async function keepQuiet(control: Control, mobile: string, more: Parameters<Control['changeAccount']>[1] = {}) {
  const mark = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
  const marks = Object.fromEntries(builtInTours.map(({ id }) => [tourMarkKey(id), mark]))
  await control.changeAccount(mobile, { notices: { announcement: null }, guide: { marks }, ...more })
}
