import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { Plugin } from 'vite'

const packages = path.resolve(import.meta.dirname, '../../../node_modules/@embedpdf')

/** The engine's own files by their address on the site. The fonts stand in for those that a PDF does not embed. */
const files = new Map([
  ['/pdfium/pdfium.wasm', 'pdfium/dist/pdfium.wasm'],
  ['/pdfium/NotoNaskhArabic-Regular.ttf', 'fonts-arabic/fonts/NotoNaskhArabic-Regular.ttf'],
  ['/pdfium/NotoNaskhArabic-Bold.ttf', 'fonts-arabic/fonts/NotoNaskhArabic-Bold.ttf'],
])

const read = (file: string) => readFileSync(path.join(packages, file))

/** Serves the PDF engine's files under /pdfium/ in development, and copies them there in a build. */
export function pdfiumFiles(): Plugin {
  return {
    name: 'pdfium-files',
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const file = files.get(request.url ?? '')
        if (!file) return next()
        response.setHeader('content-type', file.endsWith('.wasm') ? 'application/wasm' : 'font/ttf')
        response.end(read(file))
      })
    },
    generateBundle() {
      for (const [address, file] of files)
        this.emitFile({ type: 'asset', fileName: address.slice(1), source: read(file) })
    },
  }
}

const packagedWasm = /new URL\((["'])pdfium\.wasm\1, import\.meta\.url\)(\.href)?/g

/** Points the engine's package at /pdfium/. Vite would otherwise follow its reference and ship the 4.6 MB twice. */
export function oneWasm(): Plugin {
  return {
    name: 'one-wasm',
    enforce: 'pre',
    transform: (code, id) =>
      id.includes('@embedpdf/pdfium') ? code.replace(packagedWasm, '"/pdfium/pdfium.wasm"') : undefined,
  }
}
