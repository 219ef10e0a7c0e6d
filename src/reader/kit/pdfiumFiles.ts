import { readFileSync } from 'node:fs'
import path from 'node:path'
import { gzipSync } from 'node:zlib'
import type { Plugin } from 'vite'

const root = path.resolve(import.meta.dirname, '../../..')
const packages = 'node_modules/@embedpdf'

/** The engine itself. Browsers continue a cut download only if the server doesn't compress it, so it is packed here. */
const packedWasm = '/pdfium/pdfium.bin'

/**
 * The engine's own files and the sample textbook, by their address on the site. The fonts stand in for those that a PDF
 * does not embed.
 */
const files = new Map([
  [packedWasm, `${packages}/pdfium/dist/pdfium.wasm`],
  ['/pdfium/NotoNaskhArabic-Regular.ttf', `${packages}/fonts-arabic/fonts/NotoNaskhArabic-Regular.ttf`],
  ['/pdfium/NotoNaskhArabic-Bold.ttf', `${packages}/fonts-arabic/fonts/NotoNaskhArabic-Bold.ttf`],
  ['/books/exp-g10-bio-1404.pdf', 'server/library/files/bio-10.pdf'],
])

function read(address: string) {
  const content = readFileSync(path.join(root, files.get(address)!))
  return address === packedWasm ? gzipSync(content, { level: 9 }) : content
}

/** Serves these files in development, and copies them into a build. */
export function pdfiumFiles(): Plugin {
  return {
    name: 'pdfium-files',
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const address = request.url ?? ''
        if (!files.has(address)) return next()
        response.end(read(address))
      })
    },
    generateBundle() {
      for (const address of files.keys())
        this.emitFile({ type: 'asset', fileName: address.slice(1), source: read(address) })
    },
  }
}
