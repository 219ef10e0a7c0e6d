import type { OfficialBuyResult } from '../data/officialRecords'

/** How much velmor is there and how much is missing, by a refused purchase and the wallet that the app knows. */
export function shortfallOf({ needed, wallet }: OfficialBuyResult, price: number, known: number) {
  const amount = Math.ceil(needed || price)
  const available = Math.max(0, Math.floor(wallet?.available ?? known))
  return { needed: amount, available, missing: Math.max(0, amount - available) }
}
