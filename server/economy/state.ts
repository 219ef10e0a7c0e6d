declare module '../core/state' {
  interface ServerState {
    economy: {
      /** Codes from schools and gift cards; each student may use one once. */
      charge_codes: Record<string, { velmor: number }>
    }
  }
  interface Account {
    economy: AccountEconomy
  }
}

export interface AccountEconomy {
  /** The free allowance, which refills by itself. */
  free: number
  /** The instant from which the next refill counts; null while the allowance is full. */
  refill_from: number | null
  /** Velmor that never expires. */
  reserve: number
  /** Velmor that does. */
  gifts: Gift[]
  afarin: number
  /** Every charge and every grant, oldest first, by currency, rule and event, so that each counts once. */
  entries: Record<string, LedgerEntry>
  invite_code: string
  /** Who invited this student, and when the inviter was rewarded for it. */
  invited_by: { account: string; rewarded_at: number | null } | null
  /** Rewards for invited friends that the student has not seen yet. */
  invite_news: { id: string; friend: string; velmor: number; at: number }[]
  shop_items: string[]
}

interface Gift {
  source: string
  label: string
  remaining: number
  expires_at: number
}

export interface LedgerEntry {
  id: string
  currency: 'velmor' | 'afarin'
  kind: string
  rule: string
  label: string
  /** Below 0 for what was spent. */
  amount: number
  at: number
}
