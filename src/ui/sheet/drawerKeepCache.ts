import { createEmitter } from '@/core/emitter'

/** Tracks the sheets whose content stays mounted: all open or animating ones, and the `capacity` last closed. */
class DrawerKeepCache {
  private readonly entries = new Map<string, boolean>()
  private readonly changes = createEmitter()

  constructor(private readonly capacity: number) {}

  touch(id: string, active: boolean) {
    this.entries.delete(id)
    this.entries.set(id, active)
    const closed = [...this.entries].filter(([, isActive]) => !isActive)
    for (const [oldest] of closed.slice(0, -this.capacity)) this.entries.delete(oldest)
    this.changes.emit()
  }

  remove(id: string) {
    if (this.entries.delete(id)) this.changes.emit()
  }

  has = (id: string) => this.entries.has(id)

  subscribe = this.changes.subscribe
}

export const drawerKeepCache = new DrawerKeepCache(2)
