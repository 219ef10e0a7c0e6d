/** A velmor balance up to here is running low. */
export const lowVelmorAt = 20

export function balanceLevel(balance: number): 'out' | 'low' | 'lit' {
  if (balance <= 0) return 'out'
  return balance <= lowVelmorAt ? 'low' : 'lit'
}

/** How many units, up to `max`, the balance pays for. */
export const affordableCount = (balance: number, unit: number, max: number) =>
  Math.min(max, Math.floor(Math.max(0, balance) / Math.max(1, unit)))
