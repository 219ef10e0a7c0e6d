import type { PdfErrorReason } from '@embedpdf/models'

/**
 * A call of one method of the engine in the worker. Before those come `load`, which is answered as soon as the worker's
 * code is there, and `start`, with the engine's files.
 */
export interface EngineCall {
  id: number
  method: string
  args: unknown[]
}

/** A call is answered by any number of progress reports, and then by a value or an error. */
export type EngineReply = { id: number } & ({ progress: unknown } | { value: unknown } | { error: PdfErrorReason })

export interface EngineFiles {
  /** The compiled engine, packed with gzip. */
  wasm: Blob
  /** These stand in for Arabic and symbol fonts that a PDF does not embed. */
  fonts: { url: string; weight: number }[]
}

/** Added to the options of a raw rendering, it makes the worker answer with an `ImageBitmap`, which needs no copy. */
export interface BitmapOption {
  asBitmap?: boolean
}
