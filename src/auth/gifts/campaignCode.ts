/*
 * Cleans campaign codes and keeps one pending code in local storage; a stored code is checked
 * again whenever it is read.
 */
import { foldDigits } from '@/core/format/foldDigits'
import { readText, removeStored, writeText } from '@/core/storage/localStore'

const pendingKey = 'velmor-pending-campaign:v1'

/**
 * " Mehr_1405 " becomes "mehr_1405", while "-mehr", an empty text or more than 64 characters give
 * null.
 */
export function normalizeCampaignCode(text: string | null | undefined): string | null {
  const code = foldDigits(text ?? '')
    .trim()
    .toLowerCase()
  return /^[a-z0-9][a-z0-9_-]{0,63}$/.test(code) ? code : null
}

/** The campaign that the next sign-in carries. */
export const readPendingCampaign = () => normalizeCampaignCode(readText(pendingKey))

export function storePendingCampaign(code: string | null) {
  if (code) writeText(pendingKey, code)
  else removeStored(pendingKey)
}
