import { useQuery } from '@tanstack/react-query'
import { startTransition, useEffect, useRef, useState } from 'react'
import { useLoadState } from '@/core/api/useLoadState'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { toPersianDigits } from '@/core/format/persian'
import { alreadyCounted, announceBalanceChange } from '@/economy/balanceChange'
import { useShopPurchase, useStudyShop } from '@/economy/studyShop'
import { defaultStudyPreferences } from '@/study/data/records/preferences'
import { saveStudyAvatar } from '@/study/data/store/studyActions'
import { useStudyStore } from '@/study/data/store/studyStore'
import { studyBootstrapQuery } from '@/study/data/sync/bootstrapQuery'
import { useStudyAvatar } from '@/study/shared/studyPageState'
import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'
import { ToastIcon } from '@/ui/toast/ToastIcon'
import { showToast } from '@/ui/toast/toast'
import type { AvatarConfig } from '../data/avatar'
import { isGift, shopPrices } from '../data/itemPrices'
import { avatarItems, itemName, type LookItemId, missingItems, revertItem, revertUnowned } from '../data/lookItems'
import {
  isWidgetPlaced,
  placeWidget,
  removeWidget,
  roomWidgetById,
  type WidgetId,
  widgetIds,
} from '../data/roomWidgets'
import { incompleteText, saveErrorText } from './saveError'
import { countTried, type LookPatch, rebaseLook, type StudioView, stableJson, viewForPatch } from './studioRules'

/** What the student has changed, and the saved look that it was made from. */
interface Draft {
  look: AvatarConfig
  base: AvatarConfig
}

const lookOf = (draft: Draft | null, saved: AvatarConfig) => (draft ? rebaseLook(draft.look, draft.base, saved) : saved)

/** Reads the saved look anew: a purchase may take so long that another device has saved its own changes meanwhile. */
const saveDraft = (draft: Draft) => saveStudyAvatar(lookOf(draft, useStudyStore.getState().preferences.avatar))

const celebrationMs = 1500
/** Drawing the many small pictures anew in the same moment would hold up the preview, and the next tap. */
const picturesDelayMs = 150

export type Studio = ReturnType<typeof useStudio>

/** The draft of the student's look: changing it, and buying and saving what it has. */
export function useStudio(firstView: StudioView, onBusy: (isBusy: boolean) => void, onDone: () => void) {
  const saved = useStudyAvatar()
  const shop = useStudyShop()
  const purchase = useShopPurchase()
  const record = useQuery(studyBootstrapQuery)
  const shopLoad = useLoadState(shop)
  const recordLoad = useLoadState(record)
  const [draft, setDraft] = useState<Draft | null>(null)
  // A save that has ended compares with what the student has changed meanwhile.
  const latestDraft = useRef(draft)
  const [view, setView] = useState(firstView)
  const [trying, setTrying] = useState<WidgetId | null>(null)
  const [celebrate, setCelebrate] = useState<WidgetId | null>(null)
  const [error, setError] = useState('')

  useEffect(() => {
    if (!celebrate) return
    const timer = setTimeout(() => setCelebrate(null), celebrationMs)
    return () => clearTimeout(timer)
  }, [celebrate])

  const look = lookOf(draft, saved)
  const [pictured, setPictured] = useState(look)
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setPictured(look)), picturesDelayMs)
    return () => clearTimeout(timer)
  }, [look])

  // Whatever the saved look uses counts as owned, whether or not the shop lists it.
  const owned = new Set([...shop.owned, ...avatarItems(saved)])
  const basket = missingItems(look, owned)
  const priceOf = shopPrices(shop.data?.items)
  const balance = shop.data?.balance ?? null
  const total = basket.reduce((sum, id) => sum + priceOf(id), 0)

  function setLatest(next: Draft | null) {
    latestDraft.current = next
    setDraft(next)
  }

  const change = (next: AvatarConfig) => setLatest({ look: next, base: saved })

  function patch(fields: LookPatch) {
    setError('')
    // Two quick taps both count, even if the first is not drawn yet.
    change({ ...lookOf(latestDraft.current, saved), ...fields })
    setView(viewForPatch(fields) ?? view)
  }

  function toggleWidget(id: WidgetId) {
    if (isGift(id) && !owned.has(id)) return
    const { widgets } = lookOf(latestDraft.current, saved)
    setTrying(id)
    if (isWidgetPlaced(widgets, id)) return patch({ widgets: removeWidget(widgets, id) })
    const { name, slot } = roomWidgetById[id]
    const replaced = widgets[slot]
    // A toast measures the page, and the choice should show before that.
    if (replaced) {
      afterTwoFrames(() => showToast(`${name} جای ${itemName(replaced)} رو گرفت`, { icon: <ToastIcon name="swap" /> }))
    }
    patch({ widgets: placeWidget(widgets, id) })
  }

  async function buy() {
    const catalog = await purchase.mutateAsync(basket).catch(failure => {
      // Either the answer was lost and not the purchase, or the balance shown here is no longer true.
      notifyLocalChange('afarin', 'shop')
      throw failure
    })
    const spent = balance === null ? 0 : balance - catalog.balance
    if (spent > 0) {
      const reason = basket.length === 1 ? itemName(basket[0]!) : `${toPersianDigits(basket.length)} چیز تازه`
      announceBalanceChange({ currency: 'afarin', delta: -spent, reason, at: alreadyCounted })
    }
    const bought = new Set(catalog.items.filter(item => item.owned).map(item => item.id))
    if (!basket.every(id => bought.has(id))) throw new Error(incompleteText)
  }

  async function buyAndSave() {
    if (basket.length) await buy()
    await saveDraft({ look, base: saved })
    // What the student has changed meanwhile stays a draft. It was made from the look that is saved now.
    const latest = latestDraft.current
    const isUnchanged = latest === draft
    setLatest(latest && !isUnchanged ? { ...latest, base: look } : null)
    if (basket.length) setCelebrate(basket.find(isWidget) ?? null)
    else if (isUnchanged) onDone()
  }

  function save() {
    onBusy(true)
    setError('')
    buyAndSave()
      .catch(failure => setError(saveErrorText(failure)))
      .finally(() => onBusy(false))
  }

  return {
    look,
    pictured,
    saved,
    owned,
    balance,
    priceOf,
    patch,
    toggleWidget,
    view,
    setView,
    trying: trying && isWidgetPlaced(look.widgets, trying) && !owned.has(trying) ? trying : null,
    celebrate,
    basket,
    total,
    /** How much afarin is missing for the basket. */
    shortfall: balance === null ? 0 : Math.max(0, total - balance),
    removeItem: (id: LookItemId) => change(revertItem(look, saved, id)),
    removeAll: () => change(revertUnowned(look, saved, owned)),
    counts: countTried(look, owned),
    isDirty: draft !== null && stableJson(look) !== stableJson(saved),
    error,
    save,
    /**
     * The shop and the student's record have come, or can't be had for now. A device that has never had the record shows
     * the default look, and a save would replace the real one, so there the studio waits for as long as it takes.
     */
    isSettled:
      ![shopLoad, recordLoad].includes('loading') &&
      (record.data !== undefined || saved !== defaultStudyPreferences.avatar),
    hasNothing: shop.isSuccess && owned.size === 0,
  }
}

const isWidget = (id: LookItemId): id is WidgetId => (widgetIds as readonly string[]).includes(id)
