import type { BrowserContext, Page } from 'playwright-core'
import { ShellError, type ShellPlugin } from './plugin'

/** Every file in plugins/ adds a plugin. Its default export is a factory, so that each shell has fresh state. */
const plugins = import.meta.glob<() => ShellPlugin>('./plugins/*.ts', { eager: true, import: 'default' })

interface ShellCall {
  plugin: string
  method: string
  options: unknown
}

export interface Shell {
  /** Every call that the app made, oldest first. Adding and removing listeners is not recorded. */
  calls: ShellCall[]
  /** Overrides a method for this shell only, with a value to return or a function that may throw a ShellError. */
  answer(plugin: string, method: string, answer: unknown): void
  /** Sends a plugin's event to the app, for example `send(page, 'App', 'backButton', { canGoBack: true })`. */
  send(page: Page, plugin: string, event: string, data?: unknown): Promise<void>
}

/** Puts the stand-in for the Android shell's bridge into every page of the context, before the page's own scripts. */
export async function installShell(context: BrowserContext): Promise<Shell> {
  const methods = new Map<string, ShellPlugin['methods']>()
  for (const create of Object.values(plugins)) {
    const plugin = create()
    methods.set(plugin.name, plugin.methods)
  }
  const calls: ShellCall[] = []
  await context.exposeFunction('shellCall', async (plugin: string, method: string, options: unknown) => {
    calls.push({ plugin, method, options })
    try {
      return { data: await methods.get(plugin)![method]!(options) }
    } catch (error) {
      return {
        message: String((error as Error).message),
        code: error instanceof ShellError ? error.code : 'UNAVAILABLE',
      }
    }
  })
  await context.addInitScript(
    bridge,
    [...methods].map(([name, own]) => ({ name, methods: Object.keys(own) })),
  )
  return {
    calls,
    answer: (plugin, method, answer) => {
      methods.get(plugin)![method] = typeof answer === 'function' ? (answer as () => unknown) : () => answer
    },
    send: (page, plugin, event, data = {}) =>
      page.evaluate(([key, value]) => (window as unknown as ShellWindow).shellEvent(key, value), [
        `${plugin}.${event}`,
        data,
      ] as const),
  }
}

interface ShellWindow {
  shellCall: (
    plugin: string,
    method: string,
    options: unknown,
  ) => Promise<{ data?: unknown; message?: string; code?: string }>
  shellEvent: (key: string, data: unknown) => void
  androidBridge: object
  Capacitor: object
}

/** Runs in the page, and defines the globals that the Android shell's web view would inject. */
function bridge(plugins: { name: string; methods: string[] }[]) {
  const shell = window as unknown as ShellWindow
  if (window !== window.top) return
  const listeners = new Map<string, { key: string; listener: (data: unknown) => void }>()
  let listenerCount = 0
  shell.shellEvent = (key, data) => {
    for (const each of listeners.values()) if (each.key === key) each.listener(data)
  }
  shell.androidBridge = {}
  shell.Capacitor = {
    PluginHeaders: plugins.map(({ name, methods }) => ({
      name,
      methods: [
        { name: 'addListener', rtype: 'callback' },
        { name: 'removeListener', rtype: 'promise' },
        { name: 'removeAllListeners', rtype: 'promise' },
        ...methods.map(method => ({ name: method, rtype: 'promise' })),
      ],
    })),
    nativeCallback: async (
      plugin: string,
      _method: string,
      { eventName }: { eventName: string },
      listener: (data: unknown) => void,
    ) => {
      const id = String(++listenerCount)
      listeners.set(id, { key: `${plugin}.${eventName}`, listener })
      return id
    },
    nativePromise: async (plugin: string, method: string, options: { callbackId?: string } = {}) => {
      if (method === 'removeListener') return void listeners.delete(options.callbackId!)
      if (method === 'removeAllListeners') {
        for (const [id, { key }] of listeners) if (key.startsWith(`${plugin}.`)) listeners.delete(id)
        return
      }
      const { data, message, code } = await shell.shellCall(plugin, method, options)
      if (message !== undefined) throw Object.assign(new Error(message), { code })
      return data
    },
  }
}
