import { markGiftCodesTold } from '@/auth/gifts/toldGifts'
import { ApiError } from '@/core/api/apiError'
import { notifyLocalChange } from '@/core/bus/invalidationBus'
import { isPassingStatus } from '@/core/session/transientAuthError'
import { readText, removeStored, writeText } from '@/core/storage/localStore'
import { wait } from '@/core/time/wait'
import { announceBalanceChange } from '@/economy/balanceChange'
import { redeemInviteCode } from '@/economy/economyApi'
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
  await claimOwedInviteGift()
}

/** Asks for a gift that an earlier try could not get. */
export async function claimOwedInviteGift() {
  for (const pauseMs of pausesMs) {
    if (pauseMs) await wait(pauseMs)
    const code = readText(owedKey)
    if (!code) return
    try {
      await redeem(code)
    } catch (error) {
      if (isPassing(error)) continue
    }
    return removeStored(owedKey)
  }
}

async function redeem(code: string) {
  const at = Date.now()
  const { ok, invitee_velmor: delta, referrer_name: friend } = await redeemInviteCode(code)
  if (!ok || delta <= 0) return
  notifyLocalChange('wallet')
  announceBalanceChange({ currency: 'velmor', delta, reason: friend ? `هدیهٔ ${friend}` : 'هدیهٔ دعوت', at })
}

/** No answer, or one that says nothing about the code. */
const isPassing = (error: unknown) => error instanceof ApiError && (error.status === 0 || isPassingStatus(error.status))
