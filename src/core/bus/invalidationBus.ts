// Collects the names of the sections of server data that have changed, and passes them in batches to the one handler
// that refetches them. Changes made in this window are also broadcast to the app's other windows.

export const pulseSections = [
  'wallet',
  'afarin',
  'shelf',
  'reading',
  'study',
  'shop',
  'catalog',
  'music',
  'guide',
  'play',
  'flags',
  'home_widget',
] as const
export type PulseSection = (typeof pulseSections)[number]

/** Who changed the data: this window, the server, or another window. */
export type SectionChangeSource = 'local' | 'server' | 'tab'
export type SectionChangeHandler = (sections: ReadonlySet<PulseSection>, source: SectionChangeSource) => void

let pending = new Map<SectionChangeSource, Set<PulseSection>>()
let scheduled = false
let handler: SectionChangeHandler | null = null
let channel: BroadcastChannel | null = null

export function notifyLocalChange(...sections: PulseSection[]) {
  record('local', sections)
}

export function notifyServerChange(sections: readonly PulseSection[]) {
  record('server', sections)
}

/**
 * Installs the handler, replacing any earlier one, and returns its cleanup. Changes that were recorded while there was
 * no handler are delivered to it.
 */
export function setSectionChangeHandler(next: SectionChangeHandler): () => void {
  handler = next
  if (!channel && typeof BroadcastChannel !== 'undefined') {
    channel = new BroadcastChannel('velmor-sync')
    channel.onmessage = ({ data }) => {
      if (Array.isArray(data)) {
        record(
          'tab',
          pulseSections.filter(section => data.includes(section)),
        )
      }
    }
  }
  if (pending.size) schedule()
  return () => {
    if (handler !== next) return
    handler = null
    channel?.close()
    channel = null
  }
}

function record(source: SectionChangeSource, sections: readonly PulseSection[]) {
  if (!sections.length) return
  const changed = pending.get(source) ?? new Set()
  for (const section of sections) changed.add(section)
  pending.set(source, changed)
  schedule()
}

function schedule() {
  if (scheduled) return
  scheduled = true
  queueMicrotask(deliver)
}

function deliver() {
  scheduled = false
  if (!handler) return
  const changes = pending
  pending = new Map()
  for (const [source, sections] of changes) {
    handler(sections, source)
    if (source === 'local') channel?.postMessage([...sections])
  }
}
