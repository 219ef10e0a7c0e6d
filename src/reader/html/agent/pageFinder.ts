/*
 * Searches the page's text without regard to case and wraps the hits in mark elements, which the
 * document itself holds. Between calls only the number of hits and the current one are kept, so
 * stepping looks the elements up again by their number. Both a search and a step end by reporting
 * to the host.
 */
import { indexText, unwrap, wrapSpan } from './documentText'
import type { Post } from './postToHost'

const mostHits = 500

const hitElements = () => [...document.querySelectorAll<HTMLElement>('mark[data-velmor-find]')]

/** "İ" is the one letter whose lower case is longer, which would shift the offsets of all later hits. */
const lowerCase = (text: string) => text.replaceAll('İ', 'i').toLowerCase()

export function createFinder(post: Post) {
  let count = 0
  let current = 0

  function clear() {
    unwrap(hitElements())
    count = current = 0
  }

  function showCurrent() {
    const hits = hitElements()
    const isCurrent = (hit: HTMLElement) => hit.dataset.findI === String(current)
    for (const hit of hits) hit.classList.toggle('velmor-current', isCurrent(hit))
    hits.find(isCurrent)?.scrollIntoView({ block: 'center' })
    post({ type: 'found', count, index: count ? current : -1 })
  }

  function find(query: string) {
    // Unwrapping merges text nodes, so it has to come before the index that refers to them.
    clear()
    const wanted = lowerCase(query.trim())
    const index = indexText()
    const starts = wanted ? occurrences(lowerCase(index.text), wanted) : []
    count = starts.length
    // Going backwards keeps the one index valid for the hits that are still to come.
    for (const [number, start] of [...starts.entries()].reverse())
      wrapSpan(index, { start, end: start + wanted.length }, () => createHit(number))
    showCurrent()
  }

  function step(direction: number) {
    if (!count) return
    // Wraps around at both ends: with 3 hits, a step back from 0 gives (0 + 2) % 3 = 2.
    current = (current + (direction === -1 ? count - 1 : 1)) % count
    showCurrent()
  }

  return { find, step, clear }
}

function occurrences(text: string, wanted: string) {
  const starts: number[] = []
  let at = text.indexOf(wanted)
  while (at >= 0 && starts.length < mostHits) {
    starts.push(at)
    // Hits never overlap: "aa" in "aaaa" is found at 0 and 2.
    at = text.indexOf(wanted, at + wanted.length)
  }
  return starts
}

function createHit(number: number) {
  const hit = document.createElement('mark')
  hit.dataset.velmorFind = ''
  // A hit that spans several text nodes gets several elements with the same number, so they are
  // highlighted together and count once.
  hit.dataset.findI = String(number)
  return hit
}
