import { build, type Plugin, type Rolldown } from 'vite'

const suffix = '?frame-script'

/**
 * Bundles a module that is imported with "?frame-script" into a string. The sandboxed frame may fetch nothing, so its
 * scripts have to travel inside its document.
 */
export function frameScripts(): Plugin {
  return {
    name: 'frame-scripts',
    enforce: 'pre',
    async load(id) {
      if (!id.endsWith(suffix)) return
      const [bundle] = (await build({
        configFile: false,
        logLevel: 'warn',
        publicDir: false,
        resolve: { tsconfigPaths: true },
        build: {
          target: this.environment.config.build.target,
          write: false,
          lib: { entry: id.slice(0, -suffix.length), name: 'exported', formats: ['iife'] },
        },
      })) as Rolldown.RolldownOutput[]
      const [{ code, moduleIds }] = bundle!.output
      if (/<\/script|<!--/i.test(code)) this.error(`${id} holds text that would break out of its script element.`)
      for (const file of moduleIds) if (!file.startsWith('\0')) this.addWatchFile(file)
      return `export default ${JSON.stringify(`(()=>{${code}\nreturn exported})()`)}`
    },
  }
}
