import { vi } from 'vitest'

const heard: EventListener[] = []
const listen = window.addEventListener.bind(window)

/** Simulates a page load: resets the modules and removes the popstate listeners that the old ones added. */
export function loadPage() {
  vi.resetModules()
  for (const listener of heard.splice(0)) window.removeEventListener('popstate', listener)
  vi.spyOn(window, 'addEventListener').mockImplementation((type: string, listener: unknown) => {
    if (type === 'popstate') heard.push(listener as EventListener)
    listen(type, listener as EventListener)
  })
}

/** Replaces `history` and `location` with fakes. As in a browser, Back and Forward take effect asynchronously. */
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
    /** Simulates a tapped link or a typed fragment. Following the current fragment adds no new entry. */
    follow(fragment: string) {
      if (entries[index]!.url.hash === fragment) history.replaceState(null, '')
      else write(index + 1, null, fragment)
      window.dispatchEvent(new PopStateEvent('popstate', { state: null }))
    },
    /** Returns the routes of all entries up to the current one. A sheet's entry is marked with a star. */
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
