import { FontCharset, PdfErrorCode, type PdfErrorReason, type PdfFileUrl, type Task } from '@embedpdf/models'
import { init } from '@embedpdf/pdfium'
import type { BitmapOption, EngineCall, EngineFiles, EngineReply } from './engineMessages'
import { PersianPdfium } from './PersianPdfium'

type EngineMethods = Record<string, (...args: unknown[]) => Task<unknown, PdfErrorReason, unknown>>

let engine: EngineMethods

const reply = (message: EngineReply, transfer: Transferable[] = []) => self.postMessage(message, { transfer })

self.onmessage = async ({ data: call }: MessageEvent<EngineCall>) => {
  const { id } = call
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

async function start({ wasmUrl, fonts }: EngineFiles) {
  const [wasmBinary, fontFiles] = await Promise.all([
    downloadBytes(wasmUrl),
    Promise.all(fonts.map(async ({ url }) => [url, new Uint8Array(await downloadBytes(url))] as const)),
  ])
  // PDFium asks for a font in the middle of drawing and can't wait, so the fonts are fetched beforehand.
  const fontsByUrl = new Map(fontFiles)
  const fontFallback = {
    fonts: { [FontCharset.ARABIC]: fonts, [FontCharset.SYMBOL]: fonts },
    fontLoader: (url: string) => fontsByUrl.get(url) ?? null,
  }
  engine = new PersianPdfium(await init({ wasmBinary }), { fontFallback }) as unknown as EngineMethods
}

async function download(url: string) {
  const response = await fetch(url)
  if (!response.ok) throw new Error(`${url}: ${response.status}`)
  return response
}

const downloadBytes = async (url: string) => (await download(url)).arrayBuffer()

async function openDocumentUrl([file, options]: unknown[]) {
  const { id, url } = file as PdfFileUrl
  return engine.openDocumentBlob!(id, await (await download(url)).blob(), options)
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
