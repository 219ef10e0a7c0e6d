import { readFileSync } from 'node:fs'
import path from 'node:path'
import type { Plugin } from 'vite'

const root = path.resolve(import.meta.dirname, '../../..')
const packages = 'node_modules/@embedpdf'

/**
 * The engine's own files and the sample textbook, by their address on the site. The fonts stand in for those that a PDF
 * does not embed.
 */
const files = new Map([
  ['/pdfium/pdfium.wasm', `${packages}/pdfium/dist/pdfium.wasm`],
  ['/pdfium/NotoNaskhArabic-Regular.ttf', `${packages}/fonts-arabic/fonts/NotoNaskhArabic-Regular.ttf`],
  ['/pdfium/NotoNaskhArabic-Bold.ttf', `${packages}/fonts-arabic/fonts/NotoNaskhArabic-Bold.ttf`],
  ['/books/exp-g10-bio-1404.pdf', 'server/library/files/bio-10.pdf'],
])

const read = (file: string) => readFileSync(path.join(root, file))

/** Serves these files in development, and copies them into a build. */
export function pdfiumFiles(): Plugin {
  return {
    name: 'pdfium-files',
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const file = files.get(request.url ?? '')
        if (!file) return next()
        // A browser compiles the engine while it downloads only if it is sent with this type.
        if (file.endsWith('.wasm')) response.setHeader('content-type', 'application/wasm')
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
