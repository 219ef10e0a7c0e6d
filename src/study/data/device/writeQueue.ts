import { createEmitter } from '@/core/emitter'
import { createSerialQueue } from '@/core/serialQueue'
import { StorageBusyError } from '@/core/storage/sharedDatabase'
import { wait } from '@/core/time/wait'

interface WriteQueueStatus {
  /** The number of writes that are queued or running. */
  pending: number
  /** A write waits because another window holds the database. */
  busy: boolean
  /** The last finished write failed. */
  failed: boolean
}

const answerLimitMs = 1500

function untilVisible() {
  if (!document.hidden) return Promise.resolve()
  return new Promise<void>(resolve => {
    const check = () => {
      if (document.hidden) return
      document.removeEventListener('visibilitychange', check)
      resolve()
    }
    document.addEventListener('visibilitychange', check)
  })
}

/** Runs this window's writes one after another, and retries each for as long as another window holds the database. */
class StudyWriteQueue {
  #status: WriteQueueStatus = { pending: 0, busy: false, failed: false }
  #enqueue = createSerialQueue()
  #changes = createEmitter<WriteQueueStatus>()

  pending = () => this.#status.pending > 0
  busy = () => this.#status.busy

  subscribe = this.#changes.subscribe

  /** Resolves when no write is queued or running. */
  async drained() {
    while (this.pending()) await this.#enqueue(() => {})
  }

  /**
   * Queues a write and resolves to whether the caller may treat it as saved. The write itself goes on for as long as it
   * needs, but the caller waits at most `answerLimitMs`, so that a busy database does not freeze the screen.
   *
   * An ordinary write that is still waiting then resolves to true, and does so at once if the queue is already busy. A
   * `durable` write resolves to true only if it has really been committed, and to false if it is still waiting.
   */
  run(job: () => Promise<unknown>, durable = false): Promise<boolean> {
    const wasBusy = this.#status.busy
    this.#change({ pending: this.#status.pending + 1 })
    const written = this.#enqueue(() => this.#write(job))
    if (wasBusy && !durable) return Promise.resolve(true)

    return new Promise(resolve => {
      const clock = setTimeout(() => resolve(!durable), answerLimitMs)
      written.then(saved => {
        clearTimeout(clock)
        resolve(saved)
      })
    })
  }

  async #write(job: () => Promise<unknown>) {
    const saved = await this.#persist(job)
    const pending = this.#status.pending - 1
    this.#change({ pending, failed: !saved, busy: this.#status.busy && pending > 0 })
    return saved
  }

  async #persist(job: () => Promise<unknown>) {
    for (let failures = 0; ; failures++) {
      try {
        await job()
        return true
      } catch (error) {
        if (!(error instanceof StorageBusyError)) return false
      }
      if (!this.#status.busy) this.#change({ busy: true })
      await wait(Math.min(15_000, 1000 * 2 ** failures))
      await untilVisible()
    }
  }

  #change(change: Partial<WriteQueueStatus>) {
    this.#status = { ...this.#status, ...change }
    this.#changes.emit(this.#status)
  }
}

export const studyWriteQueue = new StudyWriteQueue()

export const studyWriteStatus = {
  pending: studyWriteQueue.pending,
  busy: studyWriteQueue.busy,
  subscribe: studyWriteQueue.subscribe,
}
