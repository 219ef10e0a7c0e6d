import { FontCharset, PdfErrorCode, type PdfErrorReason, type PdfFileUrl, type Task } from '@embedpdf/models'
import { init } from '@embedpdf/pdfium'
import { downloadFile } from '@/core/api/downloadFile'
import type { BitmapOption, EngineCall, EngineFiles, EngineReply } from './engineMessages'
import { PersianPdfium } from './PersianPdfium'

type EngineMethods = Record<string, (...args: unknown[]) => Task<unknown, PdfErrorReason, unknown>>

const fontLimitMs = 30_000

let engine: EngineMethods

const reply = (message: EngineReply, transfer: Transferable[] = []) => self.postMessage(message, { transfer })

self.onmessage = async ({ data: call }: MessageEvent<EngineCall>) => {
  const { id } = call
  if (call.method === 'load') return reply({ id, value: null })
  try {
    const value = await (call.method === 'start' ? start(call.args[0] as EngineFiles) : run(call))
    reply({ id, value }, value instanceof ImageBitmap ? [value] : [])
  } catch (error) {
    // After a trap, PDFium's memory can't be trusted. An uncaught error tells the page to drop this worker.
    if (error instanceof WebAssembly.RuntimeError) return reportError(error)
    const { reason } = error as { reason?: PdfErrorReason }
    reply({ id, error: reason ?? { code: PdfErrorCode.Unknown, message: String(error) } })
  }
}

async function start({ wasm, fonts }: EngineFiles) {
  const wasmBinary = await new Response(wasm.stream().pipeThrough(new DecompressionStream('gzip'))).arrayBuffer()
  const fontFallback = {
    fonts: { [FontCharset.ARABIC]: fonts, [FontCharset.SYMBOL]: fonts },
    fontLoader: loadFont,
  }
  engine = new PersianPdfium(await init({ wasmBinary }), { fontFallback }) as unknown as EngineMethods
}

/**
 * PDFium asks for a font in the middle of drawing and can't wait for a promise. Most books bring their own, so none is
 * fetched ahead. Without the font, PDFium would draw Latin letters in place of the Persian ones, and keep to that. An
 * uncaught error makes the reader show its failure.
 */
function loadFont(url: string) {
  try {
    const request = new XMLHttpRequest()
    request.open('GET', url, false)
    request.responseType = 'arraybuffer'
    request.timeout = fontLimitMs
    request.send()
    if (request.status === 200) return new Uint8Array(request.response)
    throw new Error(`${url}: ${request.status}`)
  } catch (error) {
    reportError(error)
    return null
  }
}

async function openDocumentUrl([file, options]: unknown[]) {
  const { id, url } = file as PdfFileUrl
  // A file of the device stays where the browser keeps it. Its parts must not be collected in this worker's memory.
  const isLocal = url.startsWith('blob:')
  const blob = isLocal
    ? await (await fetch(url)).blob()
    : new Blob((await downloadFile(signal => fetch(url, { signal }), {})).chunks)
  return engine.openDocumentBlob!(id, blob, options)
}

/** Frees a large buffer now, where the browser can. This worker makes too little other garbage to be collected soon. */
function release(buffer: ArrayBuffer & { transfer?: (length: number) => ArrayBuffer }) {
  buffer.transfer?.(0)
}

async function run({ id, method, args }: EngineCall) {
  const task = method === 'openDocumentUrl' ? await openDocumentUrl(args) : engine[method]!(...args)
  task.onProgress(progress => reply({ id, progress }))
  const value = await task.toPromise()
  if (!(args.at(-1) as BitmapOption | undefined)?.asBitmap) return value
  const { data, width, height } = value as ImageData
  const bitmap = await createImageBitmap(new ImageData(data, width, height))
  release(data.buffer)
  return bitmap
}
