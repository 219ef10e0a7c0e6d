import type { ShopCatalogItem } from '@/economy/economyRecords'
import { itemPrice, type LookItemId } from './lookItems'

export type PriceOf = (id: LookItemId) => number

/** Items without a price in afarin are only ever given as gifts. */
export const isGift = (id: LookItemId) => itemPrice(id) === 0

/** What a purchase really costs: the shop's price, or the table's while the shop names none. */
export function shopPrices(items: readonly ShopCatalogItem[] = []): PriceOf {
  const prices = new Map(items.map(item => [item.id, item.price]))
  return id => (isGift(id) ? 0 : prices.get(id) || itemPrice(id))
}
