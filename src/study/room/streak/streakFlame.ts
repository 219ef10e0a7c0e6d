import type { LoadState } from '@/core/api/useLoadState'
import { type FlameStatus, isLitToday } from './streakState'

export interface FlameView {
  state: 'pending' | 'lit' | 'unlit' | 'frozen'
  /** Shown before the title, which goes on from it. */
  days: number | null
  title: string
  /** Today in a word. */
  pill: string
}

interface Streak {
  load: LoadState
  status: FlameStatus
  days: number
}

export function streakFlame({ load, status, days }: Streak): FlameView {
  const isLit = isLitToday(status)
  if (load === 'loading') return { state: 'pending', days: null, title: '', pill: '' }
  // The device alone can't tell how long the run is.
  if (load === 'offline') {
    const today = isLit
      ? ({ state: 'lit', pill: 'روشنه' } as const)
      : ({ state: 'unlit', pill: 'هنوز روشن نشده' } as const)
    return { ...today, days: null, title: 'شعلهٔ امروز' }
  }
  if (isLit) {
    return { state: 'lit', days, title: days > 1 ? 'روز پشت‌سرهم' : 'روز؛ شعله‌ت روشن شد', pill: 'امروز روشنه' }
  }
  switch (status) {
    case 'frozen':
      return { state: 'frozen', days, title: 'روز، یخ نگهش داشته', pill: 'یخ‌زده' }
    case 'at_risk':
      return { state: 'unlit', days, title: 'روز پشت‌سرهم', pill: 'امروز هنوز نه' }
    case 'lost':
      return { state: 'unlit', days: null, title: 'شعله‌ت خاموش شد', pill: 'از نو' }
    default:
      return { state: 'unlit', days: null, title: 'شعله‌ت رو روشن کن', pill: 'روز اول' }
  }
}
