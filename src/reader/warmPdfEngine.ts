import { create } from 'zustand'
import type { EngineFiles } from './kit/engine/engineMessages'
import type { StartedEngine } from './kit/engine/startPdfEngine'

// The PDF engine is started once and outlives every reader screen. This file holds none of the engine's code, so the
// book page can import it to start the engine ahead of time.

const files: EngineFiles = {
  wasmUrl: '/pdfium/pdfium.wasm',
  fonts: [
    { url: '/pdfium/NotoNaskhArabic-Regular.ttf', weight: 400 },
    { url: '/pdfium/NotoNaskhArabic-Bold.ttf', weight: 700 },
  ],
}

const startLimitMs = 30_000

/** Holds the engine from the end of its start until its worker crashes. */
export const useStartedEngine = create<{ engine: StartedEngine | null }>(() => ({ engine: null }))

let starting: Promise<StartedEngine> | null = null

/** Starts the engine unless it is running or on its way. A failed start is forgotten, so the next call tries again. */
export function warmPdfEngine(): Promise<StartedEngine> {
  starting ??= startInTime().then(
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

function startInTime() {
  const limit = new AbortController()
  return new Promise<StartedEngine>((resolve, reject) => {
    const timer = setTimeout(() => {
      reject(new Error('موتور نمایش کتاب راه نیفتاد'))
      limit.abort()
    }, startLimitMs)
    import('./kit/engine/startPdfEngine')
      .then(({ startPdfEngine }) => startPdfEngine(files, forgetEngine, limit.signal))
      .then(resolve, reject)
      .finally(() => clearTimeout(timer))
  })
}
