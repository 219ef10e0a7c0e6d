import { browserImageDataToBlobConverter, PdfEngine } from '@embedpdf/engines/pdfium'
import {
  type IPdfiumExecutor,
  type PdfDocumentObject,
  PdfErrorCode,
  type PdfErrorReason,
  type PdfTask,
  Task,
} from '@embedpdf/models'
import { ChunkLoadError } from '@/core/launch/chunkLoadError'
import { fetchAnew } from '@/core/launch/doubtfulFiles'
import engineScript from './engine.worker?worker&url'
import type { EngineCall, EngineFiles, EngineReply } from './engineMessages'
import { type EngineJob, rankByNearness } from './pageInView'

export type StartedEngine = PdfEngine<Blob>

/** The private members of the package's engine that we rely on. */
interface EngineInternals {
  workerQueue: {
    opts: { autoStart: boolean }
    setRanker(rank: (job: EngineJob) => number): void
    enqueue(...job: unknown[]): unknown
    /** Starts the best waiting job in a microtask. */
    kick(): void
  }
}

interface EngineStart extends Pick<EngineFiles, 'fonts'> {
  /** May still be on its way: the worker's own code loads meanwhile. */
  wasm: Promise<Blob>
  /** Called if the worker dies after it has started. */
  onCrash: () => void
  /** Ends a start that hangs. */
  signal: AbortSignal
}

/**
 * Starts the package's engine, which is a queue, over a worker of our own. The package's worker can't be given our text
 * layer, and hangs without failing when one of its files is missing.
 */
export async function startPdfEngine({ wasm, fonts, onCrash, signal }: EngineStart) {
  signal.throwIfAborted()
  const worker = new Worker(engineScript, { type: 'module' })
  const running = new Map<number, Task<unknown, PdfErrorReason, unknown>>()
  let lastId = 0
  let hasStarted = false

  function call(method: string, args: unknown[]) {
    const task = new Task<unknown, PdfErrorReason, unknown>()
    running.set(++lastId, task)
    worker.postMessage({ id: lastId, method, args } satisfies EngineCall)
    return task
  }

  function stop() {
    worker.terminate()
    for (const task of running.values()) task.reject({ code: PdfErrorCode.Initialization, message: 'worker stopped' })
    running.clear()
  }

  worker.onmessage = ({ data }: MessageEvent<EngineReply>) => {
    const task = running.get(data.id)
    if ('progress' in data) return task?.progress(data.progress)
    running.delete(data.id)
    if ('error' in data) task?.reject(data.error)
    else task?.resolve(data.value)
  }
  worker.onerror = event => {
    event.preventDefault()
    stop()
    if (hasStarted) onCrash()
  }
  signal.addEventListener('abort', stop)

  try {
    await call('load', []).toPromise()
  } catch {
    stop()
    // The browser may have stored a cut script, or a page in its place.
    await fetchAnew([engineScript.slice(1)])
    throw new ChunkLoadError('The code of the PDF worker could not be loaded.')
  }
  try {
    await call('start', [{ wasm: await wasm, fonts } satisfies EngineFiles]).toPromise()
  } catch (error) {
    stop()
    throw error
  }
  hasStarted = true

  return createEngine(call)
}

type CallWorker = (method: string, args: unknown[]) => Task<unknown, PdfErrorReason, unknown>

/** These are called many times. They are given their pages, and need no copy of the list of all the others. */
const pageMethods = [
  'renderPageRaw',
  'renderPageRect',
  'getPageGeometry',
  'renderPageAnnotationsRaw',
  'searchBatch',
  'getAnnotationsBatch',
]

function createEngine(call: CallWorker) {
  const executor = new Proxy({} as IPdfiumExecutor, {
    get:
      (_, method: string) =>
      (...args: unknown[]) =>
        call(method, pageMethods.includes(method) ? args.with(0, { ...(args[0] as object), pages: [] }) : args),
  })
  const engine = new PdfEngine<Blob>(executor, { imageConverter: browserImageDataToBlobConverter })
  // The package would read the file on the page's thread, which stalls the screen for a book of 40 MB.
  engine.openDocumentUrl = (...args) => call('openDocumentUrl', args) as PdfTask<PdfDocumentObject>

  const { workerQueue } = engine as unknown as EngineInternals
  workerQueue.setRanker(rankByNearness)
  // The queue would start the first job of a batch at once, before it has seen the nearer ones.
  workerQueue.opts.autoStart = false
  const enqueue = workerQueue.enqueue.bind(workerQueue)
  workerQueue.enqueue = (...job) => {
    workerQueue.kick()
    return enqueue(...job)
  }
  return engine
}
