import { vi } from 'vitest'

const heard: EventListener[] = []
const listen = window.addEventListener.bind(window)

/** Leaves the modules of the page before, with what they listen to. */
export function loadPage() {
  vi.resetModules()
  for (const listener of heard.splice(0)) window.removeEventListener('popstate', listener)
  vi.spyOn(window, 'addEventListener').mockImplementation((type: string, listener: unknown) => {
    if (type === 'popstate') heard.push(listener as EventListener)
    listen(type, listener as EventListener)
  })
}

/** Stands in for a browser tab's history, whose moves land later, as in a browser. */
export function fakeHistory(address = '/', state: unknown = null) {
  const open = (to: string | URL) => new URL(to, 'http://app.test')
  const entries = [{ url: open(address), state }]
  let index = 0
  const go = (steps: number) => {
    setTimeout(() => {
      if (!entries[index + steps]) return
      index += steps
      window.dispatchEvent(new PopStateEvent('popstate', { state: entries[index]!.state }))
    }, 5)
  }
  const write = (at: number, next: unknown, to?: string | URL | null) => {
    const url = to == null ? entries[index]!.url : new URL(to, entries[index]!.url)
    entries.splice(at, Number.POSITIVE_INFINITY, { url, state: structuredClone(next) })
    index = at
  }
  vi.stubGlobal('history', {
    get state() {
      return entries[index]!.state
    },
    get length() {
      return entries.length
    },
    go,
    back: () => go(-1),
    forward: () => go(1),
    pushState: (next: unknown, _: string, to?: string | URL | null) => write(index + 1, next, to),
    replaceState: (next: unknown, _: string, to?: string | URL | null) => {
      const later = entries.slice(index + 1)
      write(index, next, to)
      entries.push(...later)
    },
  })
  vi.stubGlobal('location', {
    get href() {
      return entries[index]!.url.href
    },
    get pathname() {
      return entries[index]!.url.pathname
    },
    get search() {
      return entries[index]!.url.search
    },
    get hash() {
      return entries[index]!.url.hash
    },
  })
  return {
    /** A tapped link or a typed fragment; the fragment that is shown already gets no second entry. */
    follow(fragment: string) {
      if (entries[index]!.url.hash === fragment) history.replaceState(null, '')
      else write(index + 1, null, fragment)
      window.dispatchEvent(new PopStateEvent('popstate', { state: null }))
    },
    /** The routes up to the entry shown; a sheet's entry has a star. */
    trail: () =>
      entries
        .slice(0, index + 1)
        .map(
          ({ url, state }) =>
            `${url.hash || url.pathname}${(state as { studyDrawer?: number })?.studyDrawer ? '*' : ''}`,
        )
        .join(' '),
  }
}
