import type { Flow } from './bookPages'

export interface Span {
  start: number
  end: number
}

/**
 * Lays the blocks out on pages of one size, and tells on which pages each flow and block came to stand. Runs in the
 * browser, so it uses nothing from outside.
 */
export function layOut({ flows, firstFlow, label }: { flows: Flow[]; firstFlow: string; label: string }) {
  const persian = (value: number) => String(value).replace(/\d/g, digit => '۰۱۲۳۴۵۶۷۸۹'[Number(digit)] ?? digit)
  const spans: Record<string, Span> = {}
  let count = 0
  let printedStart = 0

  const addPage = (flow: Flow, tight: boolean) => {
    count++
    const page = document.createElement('section')
    page.className = `page${flow.bare ? ' bare' : ''}${tight ? ' tight' : ''}${flow.layout === 'turned' ? ' turned' : ''}`
    const printed = printedStart ? persian(count - printedStart + 1) : ''
    page.innerHTML = `<header><span>${flow.head ?? ''}</span><span>${flow.head ? label : ''}</span></header><main></main><footer>${printed}</footer>`
    document.body.append(page)
    return page.querySelector('main') as HTMLElement
  }

  const fill = (flow: Flow, tight: boolean) => {
    let page = flow.layout === 'follows' ? [...document.querySelectorAll('main')].at(-1)! : addPage(flow, tight)
    const start = count
    const holder = document.createElement('div')
    holder.innerHTML = flow.blocks.join('')
    let rest = [...holder.children]
    let delayed: Element[] = []
    while (rest.length || delayed.length) {
      const block = rest.shift()
      if (block) page.append(block)
      if (block && (page.scrollHeight <= page.clientHeight || page.children.length === 1)) continue
      block?.remove()
      // A figure waits for the next page while the text goes on; a heading goes where its text goes.
      if (block?.matches('figure') && rest[0]?.matches('p')) {
        delayed.push(block)
        continue
      }
      const heading = page.lastElementChild?.matches('h3') ? [page.lastElementChild] : []
      rest = [...delayed, ...heading, ...(block ? [block] : []), ...rest]
      delayed = []
      page = addPage(flow, tight)
    }
    const used = (page.lastElementChild?.getBoundingClientRect().bottom ?? 0) - page.getBoundingClientRect().top
    return { start, end: count, used: used / page.clientHeight }
  }

  for (const flow of flows) {
    if (flow.id === firstFlow) printedStart = count + 1
    let span = fill(flow, false)
    // A last page with next to nothing on it is saved by a little less room for writing.
    if (span.end > span.start && span.used < 0.27 && !flow.layout) {
      const pages = [...document.querySelectorAll('.page')].slice(span.start - 1)
      for (const page of pages) page.remove()
      count = span.start - 1
      span = fill(flow, true)
    }
    spans[flow.id] = { start: span.start, end: span.end }
  }
  for (const place of document.querySelectorAll<HTMLElement>('[data-page-of]')) {
    place.textContent = persian((spans[place.dataset.pageOf ?? '']?.start ?? 0) - printedStart + 1)
  }
  const placed = [...document.querySelectorAll('.page')].flatMap((page, index) =>
    [...page.querySelectorAll<HTMLElement>('[data-block]')].map(({ dataset }) => ({
      block: Number(dataset.block),
      page: index + 1,
    })),
  )
  return { spans, pages: count, printedStart, placed }
}
