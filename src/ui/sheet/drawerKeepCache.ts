/** Which closed sheets keep their content alive: the newest few. Sheets that are open or moving do not count. */
export class DrawerKeepCache {
  private readonly entries = new Map<string, boolean>()
  private readonly listeners = new Set<() => void>()

  constructor(private readonly capacity: number) {}

  touch(id: string, active: boolean) {
    this.entries.delete(id)
    this.entries.set(id, active)
    const closed = [...this.entries].filter(([, isActive]) => !isActive)
    for (const [oldest] of closed.slice(0, -this.capacity)) this.entries.delete(oldest)
    this.notify()
  }

  remove(id: string) {
    if (this.entries.delete(id)) this.notify()
  }

  has = (id: string) => this.entries.has(id)

  subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => {
      this.listeners.delete(listener)
    }
  }

  private notify() {
    for (const listener of [...this.listeners]) listener()
  }
}

export const drawerKeepCache = new DrawerKeepCache(2)
