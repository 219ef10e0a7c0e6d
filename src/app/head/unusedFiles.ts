import type { Plugin } from 'vite'

/**
 * The PDF engine's package names its file, but is handed another copy. The typesetter's fonts come in three formats, of
 * which every browser that runs the app reads the first.
 */
const unused = /\/(pdfium-[^/]+\.wasm|KaTeX_[^/]+\.(woff|ttf))$/

/** Leaves files that no browser asks for out of the build. The background worker would store them on every device. */
export const unusedFiles = (): Plugin => ({
  name: 'unused-files',
  apply: 'build',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      for (const file of Object.keys(bundle)) if (unused.test(file)) delete bundle[file]
    },
  },
})
