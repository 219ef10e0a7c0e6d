import path from 'node:path'
import { build, type Plugin, type Rolldown } from 'vite'

export type App = typeof import('./app')

/** What the app loads late is only to be looked at, such as toasts. */
const withoutLateParts: Plugin = {
  name: 'without-late-parts',
  resolveDynamicImport: () => 'late-part',
  load: id => (id === 'late-part' ? 'export {}' : null),
}

const outputs = (await build({
  configFile: false,
  logLevel: 'error',
  resolve: { tsconfigPaths: true },
  plugins: [withoutLateParts],
  // A test would otherwise get the code for development.
  define: { 'process.env.NODE_ENV': '"production"' },
  oxc: { jsx: { development: false } },
  build: {
    write: false,
    minify: false,
    target: 'es2023',
    lib: { entry: path.join(import.meta.dirname, 'app.ts'), formats: ['cjs'] },
    rolldownOptions: { output: { codeSplitting: false } },
  },
})) as Rolldown.RolldownOutput[]
const { code } = outputs[0]!.output[0]

let run: ((...values: unknown[]) => App) | undefined

/** Runs the app's code with these globals, as a page does that is opened. They have the same names each time. */
export function loadApp(globals: object): App {
  run ??= new Function(...Object.keys(globals), `const exports = {}\n${code}\nreturn exports`) as NonNullable<
    typeof run
  >
  return run(...Object.values(globals))
}
