import { markGiftCodesTold } from '@/auth/gifts/toldGifts'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { readText, removeStored, writeText } from '@/core/storage/localStore'
import { wait } from '@/core/time/wait'
import { alreadyCounted, announceBalanceChange } from '@/economy/balanceChange'
import { isOutcomeUnknown, redeemInviteCode } from '@/economy/economyApi'
import { takePendingInviteCode } from '@/economy/pendingCodes'

/** The code of the friend who invited the student, until the server has decided on the gift of both. */
const owedKey = 'velmor-invite-owed:v1'

/** Waits before each try, in ms; the next start tries again. */
const pausesMs = [0, 3000, 15_000, 60_000]

/** Redeems the invite with which a new student came. */
export async function claimPendingInviteGift() {
  const code = takePendingInviteCode()
  if (code) {
    writeText(owedKey, code)
    // Opened once more, the same link would say that the gift is not for this student.
    markGiftCodesTold([code])
  }
  await claimGift(code !== null)
}

/** Asks for a gift that an earlier try could not get. */
export const claimOwedInviteGift = () => claimGift(false)

async function claimGift(isNew: boolean) {
  for (const pauseMs of pausesMs) {
    if (pauseMs) await wait(pauseMs)
    const code = readText(owedKey)
    if (!code) return
    try {
      await redeem(code, isNew && pauseMs === 0)
    } catch (error) {
      if (isOutcomeUnknown(error)) continue
    }
    return removeStored(owedKey)
  }
}

async function redeem(code: string, isFirstTry: boolean) {
  // An earlier try may have been granted although its answer was lost, and then the wallet has the gift already.
  const at = isFirstTry ? Date.now() : alreadyCounted
  const { ok, invitee_velmor: delta, referrer_name: friend } = await redeemInviteCode(code)
  if (!ok || delta <= 0) return
  notifyLocalChange('wallet')
  const reason = friend ? `هدیهٔ ${friend}` : 'هدیهٔ دعوت'
  announceBalanceChange({ currency: 'velmor', delta, reason, at })
}
