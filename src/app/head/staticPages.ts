import { readFileSync } from 'node:fs'
import path from 'node:path'
import { minifySync, type Plugin, type Rolldown, runnerImport } from 'vite'
import { appPaths } from '../paths.ts'
import { firstModulesOf, startScripts } from './startScripts.ts'

const headScript = path.join(import.meta.dirname, 'headScript.js')

/**
 * Returns the Vite plugins that build an HTML page for every path from index.html, and the chunks that they start with.
 */
export const staticPages = () => [pages(), startScripts()]

/** Inlines the head script and the initial splash into each page. */
function pages(): Plugin {
  let parts: typeof import('./pageParts')

  return {
    name: 'static-pages',
    async configResolved({ env }) {
      // The splash and the manifest must see the settings of this build, including those from its .env files.
      for (const [name, value] of Object.entries(env)) if (name.startsWith('VITE_')) process.env[name] = value
      const file = path.join(import.meta.dirname, 'pageParts.tsx')
      parts = (await runnerImport<typeof parts>(file, { resolve: { tsconfigPaths: true } })).module
    },
    configureServer({ middlewares }) {
      middlewares.use('/manifest.json', (_, response) => response.end(JSON.stringify(parts.webManifest)))
    },
    transformIndexHtml: {
      order: 'pre',
      handler: html =>
        html
          .replace(
            '<!--head-script-->',
            () => `<script>${minifySync(headScript, readFileSync(headScript, 'utf8')).code}</script>`,
          )
          .replace('<!--splash-->', () => parts.splashMarkup()),
    },
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const template = bundle['index.html'] as Rolldown.OutputAsset
        const html = String(template.source)
        this.emitFile({ type: 'asset', fileName: 'manifest.json', source: JSON.stringify(parts.webManifest) })
        for (const path of appPaths) {
          const source = loadEarly(html, bundle, firstModulesOf(path))
          if (path === '/') template.source = source
          else this.emitFile({ type: 'asset', fileName: `${path.slice(1)}.html`, source })
        }
      },
    },
  }
}

/**
 * Adds preload links, so that the page fetches these modules at once instead of when its first script imports them. A
 * style sheet blocks the rendering of whatever follows it, so the style sheets are moved after the splash.
 */
function loadEarly(html: string, bundle: Rolldown.OutputBundle, modules: string[]) {
  const scripts = new Set<string>()
  const sheets = new Set<string>()
  const add = (file: string) => {
    const chunk = bundle[file] as Rolldown.OutputChunk
    if (scripts.has(file)) return
    scripts.add(file)
    for (const sheet of chunk.viteMetadata?.importedCss ?? []) sheets.add(sheet)
    for (const imported of chunk.imports) add(imported)
  }
  for (const chunk of Object.values(bundle)) {
    if (chunk.type === 'chunk' && modules.some(module => chunk.facadeModuleId?.endsWith(module))) add(chunk.fileName)
  }
  const sheetLink = /<link rel="stylesheet"[^>]*>/g
  const sheetLinks = [
    ...(html.match(sheetLink) ?? []),
    ...[...sheets]
      .filter(file => !html.includes(file))
      .map(file => `<link rel="stylesheet" crossorigin href="/${file}">`),
  ]
  const scriptLinks = [...scripts]
    .filter(file => !html.includes(file))
    .map(file => `<link rel="modulepreload" crossorigin href="/${file}">`)
  return html
    .replaceAll(sheetLink, '')
    .replace('</head>', `${scriptLinks.join('')}</head>`)
    .replace('</body>', `${sheetLinks.join('')}</body>`)
}
