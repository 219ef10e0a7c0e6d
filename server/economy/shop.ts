import { randomUUID } from 'node:crypto'
import type { AvatarConfig } from '@/avatar/data/avatar'
import { avatarItems, missingItems } from '@/avatar/data/lookItems'
import { Refusal } from '../core/refusal'
import type { ApiServer } from '../core/server'
import type { Account } from '../core/state'
import { shopItems } from './shopItems'

export const shopOf = ({ economy }: Account) => ({
  balance: economy.afarin,
  items: shopItems.map(({ name, ...item }) => ({ ...item, owned: economy.shop_items.includes(item.id) })),
})

/** Buys what the student does not own yet: all of it or nothing. */
export function buyItems(server: ApiServer, account: Account, ids: string[]) {
  const { economy } = account
  const basket = [...new Set(ids)]
    .filter(id => !economy.shop_items.includes(id))
    .map(id => {
      const item = shopItems.find(item => item.id === id)
      if (!item?.price) throw new Refusal(422, 'ITEM_NOT_FOR_SALE')
      return item
    })
  if (basket.reduce((sum, { price }) => sum + price, 0) > economy.afarin) throw new Refusal(409, 'AFARIN_INSUFFICIENT')
  for (const { id, name, price } of basket) {
    server.ledger.spend(account, { rule: 'shop', label: name, price }, randomUUID())
    economy.shop_items.push(id)
  }
  if (basket.length) server.pulse.raise(account, 'shop')
}

/** Whether the student may wear the look. What the saved one has stays theirs, whoever gave it. */
export function ownsLook({ economy, study }: Account, look: AvatarConfig) {
  return missingItems(look, new Set([...economy.shop_items, ...avatarItems(study.preferences.avatar)])).length === 0
}
