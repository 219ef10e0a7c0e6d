import type { Control } from './control'

/** Back to the seed, for a student over whose screens nothing comes by itself: no tour and no news. */
export async function beginQuietly(
  control: Control,
  mobile: string,
  more: Parameters<Control['changeAccount']>[1] = {},
) {
  await control.reset()
  const mark = { version: 1, state: 'done', at: Date.now(), reached: 99, total: 99 }
  const marks = { 'tour:home': mark, 'tour:focus': mark }
  await control.changeAccount(mobile, { notices: { announcement: null }, guide: { marks }, ...more })
}
