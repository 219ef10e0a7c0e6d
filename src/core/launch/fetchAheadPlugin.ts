import path from 'node:path'
import type { Plugin } from 'vite'

const helperId = '\0vite/preload-helper.js'
const helperStart = 'export const __vitePreload ='

/** Puts `fetchAhead` around the helper that Vite wraps around every `import()` of a build. */
export function fetchAheadPlugin(): Plugin {
  return {
    name: 'fetch-ahead',
    apply: 'build',
    config: () => ({
      build: {
        modulePreload: {
          // Vite gives its helper an empty list for a script that needs no other file.
          resolveDependencies: (file, files, { hostType }) => (hostType === 'js' && !files.length ? [file] : files),
        },
      },
    }),
    transform(code, id) {
      if (id !== helperId) return
      if (!code.includes(helperStart))
        this.error("Vite's preload helper has changed; fetchAhead can't be put around it.")
      return `
        import { fetchAhead } from ${JSON.stringify(path.join(import.meta.dirname, 'fetchAhead.ts'))}
        ${code.replace(helperStart, 'const preloadAndImport =')}
        export const __vitePreload = (load, files, importer) =>
          fetchAhead(files, () => preloadAndImport(load, files, importer))`
    },
  }
}
