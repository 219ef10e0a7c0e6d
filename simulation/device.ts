// A phone or laptop of the student: its storage, its line, and the app, which runs its own code with its own globals.
import 'fake-indexeddb/auto'
import { IDBFactory } from 'fake-indexeddb'
import { type App, loadApp } from './appCode'
import type { Job, World } from './world'

/** A browser knows that it is offline. A dead line looks connected, but no call gets through. */
type Line = 'online' | 'offline' | 'dead'

class MemoryStorage {
  [key: string]: unknown
  getItem(key: string) {
    return Object.hasOwn(this, key) ? this[key] : null
  }
  setItem(key: string, value: string) {
    this[key] = String(value)
  }
  removeItem(key: string) {
    delete this[key]
  }
}

/** The app looks at its timer every second. Hours pass faster if it does so seldom while nothing is nearly due. */
const seldomMs = 20_000

export class Device {
  line: Line = 'online'
  isAsleep = false
  /** By how much its clock is ahead. */
  aheadMs = 0
  /** The longest time that a call needs to the server, and the answer back. */
  slowestMs = 100
  /** So many of a hundred answers never arrive. */
  lostPercent = 0
  /** Whether the server takes what it sends, but its answer never arrives. */
  isSendingUnheard = false
  /** Is called with each answer that arrives. */
  onAnswer = (_answer: Response) => {}
  /** Null while the app is closed. */
  app: App | null = null
  private client!: InstanceType<App['QueryClient']>
  private page = new EventTarget()
  private readonly indexedDB = new IDBFactory()
  private readonly localStorage = new MemoryStorage()
  private reconnecting: Job | null = null
  private ids = 0

  constructor(
    readonly name: string,
    private readonly world: World,
    private readonly askServer: (path: string, init: RequestInit) => Promise<Response>,
  ) {}

  get isReachable() {
    return this.line === 'online' && !this.isAsleep && this.app !== null
  }

  /** The timer as the screen shows it. */
  get timer() {
    const { shownTimer, useStudyStore } = this.app!
    return shownTimer(useStudyStore.getState())
  }

  async open() {
    if (this.app) return
    this.page = new EventTarget()
    const app = loadApp(this.globals())
    this.app = app
    await app.claimAccountOwner({ user: { id: 'student' } } as Parameters<typeof app.claimAccountOwner>[0])
    this.client = new app.QueryClient()
    app.startStudyEngine(this.client)
  }

  close() {
    this.app = null
    this.world.cancelAllOf(this)
  }

  sleep() {
    this.isAsleep = true
  }

  /** The screen is there some seconds before the network. */
  wake() {
    if (!this.isAsleep) return
    this.isAsleep = false
    this.tell('visibilitychange')
    if (this.line !== 'online') return
    this.setLine('offline')
    this.reconnecting = this.world.plan(this.world.random(500, 8000), () => this.setLine('online'))
  }

  setLine(line: Line) {
    const before = this.line
    this.line = line
    if (this.reconnecting) this.world.cancel(this.reconnecting)
    if (line === 'offline') this.tell('offline')
    // The browser doesn't notice that a dead line works again. The app's pulse does, after a while.
    else if (before !== line) this.tell('online', before === 'dead' ? this.world.random(200, 20_000) : 0)
  }

  /** The app's pulse tells it that something has changed on the server. */
  hearOfChange() {
    const { app, client, world } = this
    if (app) world.plan(world.random(200, 5000), () => this.isReachable && app.syncStudyNow(client), this)
  }

  private tell(event: string, inMs = 0) {
    if (this.app) this.world.plan(inMs, () => this.page.dispatchEvent(new Event(event)), this)
  }

  private fetch(path: string, init: RequestInit) {
    const { world } = this
    const wayMs = () => world.random(10, this.slowestMs)
    return new Promise((resolve, reject) => {
      const fail = (inMs: number) => void world.plan(inMs, () => reject(new TypeError('Failed to fetch')), this)
      init.signal?.addEventListener('abort', () => reject(init.signal!.reason))
      if (this.line !== 'online') return fail(20)
      world.plan(wayMs(), async () => {
        if (!this.isReachable) return fail(0)
        const answer = await this.askServer(path, init)
        const isUnheard = this.isSendingUnheard && init.method === 'POST'
        if (isUnheard || world.random(1, 100) <= this.lostPercent) return fail(1000)
        const arrive = () => {
          if (this.line !== 'online') return fail(0)
          this.onAnswer(answer)
          resolve(answer)
        }
        world.plan(wayMs(), arrive, this)
      })
    })
  }

  private repeat(run: () => unknown, everyMs: number) {
    const { world } = this
    const interval = {} as { job: Job }
    const plan = () => {
      const { timer } = this.app?.useStudyStore.getState() ?? {}
      const isNearlyDue = timer && this.app!.isTimerDue(timer, world.now + seldomMs)
      interval.job = world.plan(isNearlyDue ? everyMs : Math.max(everyMs, seldomMs), tick, this)
    }
    const tick = () => {
      plan()
      return run()
    }
    plan()
    return interval
  }

  private globals() {
    const { world, page } = this
    const device = this
    const now = () => world.now + this.aheadMs
    const events = {
      addEventListener: page.addEventListener.bind(page),
      removeEventListener: page.removeEventListener.bind(page),
      dispatchEvent: page.dispatchEvent.bind(page),
    }
    const globals = {
      ...events,
      document: { ...events, hidden: false, cookie: '' },
      navigator: {
        get onLine() {
          return device.line !== 'offline'
        },
        // The app is open in one window, which never has to wait for another.
        locks: { request: async (...rest: unknown[]) => (rest.at(-1) as (lock: object) => unknown)({}) },
      },
      location: new URL('http://localhost/'),
      localStorage: this.localStorage,
      indexedDB: this.indexedDB,
      BroadcastChannel: undefined,
      fetch: this.fetch.bind(this),
      setTimeout: (run: (...values: unknown[]) => unknown, ms = 0, ...values: unknown[]) =>
        world.plan(ms, () => run(...values), this),
      clearTimeout: (job: Job) => world.cancel(job),
      setInterval: this.repeat.bind(this),
      clearInterval: ({ job }: { job: Job }) => world.cancel(job),
      performance: { now: () => world.now },
      Date: class extends Date {
        constructor(...parts: [number]) {
          if (parts.length) super(...parts)
          else super(now())
        }
        static now = now
      },
      Math: Object.create(Math, { random: { value: () => world.random(0, 999) / 1000 } }),
      crypto: { randomUUID: () => `${world.random(0, 999_999)}-${this.name}-${++this.ids}` },
    }
    const window = Object.create(globalThis, Object.getOwnPropertyDescriptors(globals))
    return { ...globals, window, self: window, globalThis: window }
  }
}
