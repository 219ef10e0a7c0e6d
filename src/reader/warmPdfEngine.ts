import { create } from 'zustand'
import { isRefusal } from '@/core/api/apiError'
import { downloadFile } from '@/core/api/downloadFile'
import { ChunkLoadError } from '@/core/launch/chunkLoadError'
import { wait } from '@/core/time/wait'
import type { StartedEngine } from './kit/engine/startPdfEngine'

// The PDF engine is started once and outlives every reader screen. This file holds none of the engine's code, so the
// book page can import it to start the engine ahead of time.

const wasmUrl = '/pdfium/pdfium.bin'
const fonts = [
  { url: '/pdfium/NotoNaskhArabic-Regular.ttf', weight: 400 },
  { url: '/pdfium/NotoNaskhArabic-Bold.ttf', weight: 700 },
]

const longestSilenceMs = 30_000
const pauseMs = 2000

interface EngineState {
  /** Set from the end of the start until the worker crashes. */
  engine: StartedEngine | null
  /** How many bytes of the engine have come, and how many there are if the server says so. */
  received: number
  total: number | null
}

export const useStartedEngine = create<EngineState>(() => ({ engine: null, received: 0, total: null }))

/** The start heard nothing from the network for too long. The next one continues the download. */
export class EngineSilentError extends Error {}

let starting: Promise<StartedEngine> | null = null
/** The last start has heard nothing from the network, which may still be away. */
let wasSilent = false

/** Starts the engine unless it is running or on its way. A failed start is forgotten, so the next call tries again. */
export function warmPdfEngine(): Promise<StartedEngine> {
  starting ??= start().then(
    engine => {
      useStartedEngine.setState({ engine })
      return engine
    },
    error => {
      forgetEngine()
      throw error
    },
  )
  return starting
}

function forgetEngine() {
  starting = null
  useStartedEngine.setState({ engine: null })
}

async function start() {
  const silence = new AbortController()
  const { signal } = silence
  let timer: ReturnType<typeof setTimeout> | undefined
  const restartLimit = () => {
    clearTimeout(timer)
    timer = setTimeout(() => silence.abort(new EngineSilentError('موتور نمایش کتاب راه نیفتاد')), longestSilenceMs)
  }
  const silent = new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason))
  })

  restartLimit()
  const wasm = downloadEngine(signal, restartLimit)
  async function startWorker() {
    const { startPdfEngine } = await import('./kit/engine/startPdfEngine')
    return startPdfEngine({ wasm, fonts, onCrash: forgetEngine, signal })
  }
  const started = keepTrying(startWorker, isChunkCut, signal)
  try {
    return await Promise.race([wasm.then(() => started), started, silent])
  } catch (error) {
    wasSilent = error instanceof EngineSilentError
    silence.abort(error)
    throw error
  } finally {
    clearTimeout(timer)
  }
}

/** After a cut, the browser takes what has come from its cache, and asks the server only for the rest. */
async function downloadEngine(signal: AbortSignal, onNews: () => void) {
  const onProgress = (received: number, total: number | null) => {
    useStartedEngine.setState({ received, total })
    onNews()
  }
  if (wasSilent) await untilServerIsThere(signal)
  const download = () => downloadFile(signal => fetch(wasmUrl, { signal }), { signal, onProgress })
  const { chunks } = await keepTrying(download, isFileCut, signal)
  return new Blob(chunks)
}

const isChunkCut = (error: unknown) => error instanceof ChunkLoadError
const isFileCut = (error: unknown) => !isRefusal(error)

/** Repeats what the network cuts off, until the start is ended. */
async function keepTrying<Result>(
  load: () => Promise<Result>,
  isCut: (error: unknown) => boolean,
  signal: AbortSignal,
): Promise<Result> {
  for (;;) {
    try {
      return await load()
    } catch (error) {
      if (signal.aborted || !isCut(error)) throw error
    }
    await wait(pauseMs)
    await untilServerIsThere(signal)
  }
}

/** Browsers throw away what they have of a file when they can't get the rest, so something small is asked for first. */
async function untilServerIsThere(signal: AbortSignal) {
  while (!(await isServerThere(signal))) await wait(pauseMs)
}

const isServerThere = (signal: AbortSignal) =>
  fetch('/manifest.json', { method: 'HEAD', cache: 'no-store', signal }).then(
    answer => answer.ok,
    () => signal.aborted,
  )
