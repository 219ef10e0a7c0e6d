import { createHash } from 'node:crypto'
import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { build, type Plugin } from 'vite'

/**
 * The files that the service worker precaches so that the app can start offline. Those in assets/ need no revision,
 * because their names change with their content.
 */
const precached = /^(assets|logo|brand|images|occasions|sounds|pdfium|books)\/|^manifest\.json$/

/**
 * Hosts that rework pictures and sounds on the way are common, and the manifest is easily changed by hand. These files run
 * nothing, so they must not stop an update.
 */
const reworked = /\.(png|webp|webm|mp3)$|^manifest\.json$/

const hash = (content: Buffer | string) => createHash('md5').update(content).digest('hex')

/** Six bytes are enough to notice a wrong file, and a whole digest would double the size of the worker. */
const digestOf = (content: Buffer) => createHash('sha256').update(content).digest().toString('base64', 0, 6)

/** Builds the service worker into /sw.js after the app is built, and injects the list of files to precache. */
export function backgroundWorker(): Plugin {
  return {
    name: 'background-worker',
    apply: 'build',
    async writeBundle({ dir }) {
      const files = readdirSync(dir!, { recursive: true, withFileTypes: true })
        .filter(entry => entry.isFile())
        .map(entry => path.relative(dir!, path.join(entry.parentPath, entry.name)).replaceAll(path.sep, '/'))
        .filter(file => precached.test(file))
        .sort()
      const list = files.map(file => {
        const content = readFileSync(path.join(dir!, file))
        return {
          url: `/${file}`,
          revision: file.startsWith('assets/') ? null : hash(content),
          size: content.length,
          digest: reworked.test(file) ? undefined : digestOf(content),
        }
      })
      const page = readFileSync(path.join(dir!, 'index.html'), 'utf8')
      await build({
        configFile: false,
        logLevel: 'warn',
        define: {
          precacheList: JSON.stringify(list),
          firstFiles: JSON.stringify(page.match(/\/assets\/[\w.-]+\.(js|css)/g)),
          buildId: JSON.stringify(hash(JSON.stringify(list) + hash(page)).slice(0, 12)),
          'process.env.NODE_ENV': '"production"',
        },
        build: {
          target: this.environment.config.build.target,
          outDir: dir,
          emptyOutDir: false,
          copyPublicDir: false,
          lib: {
            entry: path.join(import.meta.dirname, 'serviceWorker.ts'),
            name: 'worker',
            formats: ['iife'],
            fileName: () => 'sw.js',
          },
        },
      })
    },
  }
}
