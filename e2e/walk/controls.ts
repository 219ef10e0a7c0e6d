import type { JSHandle, Page } from 'playwright-core'

type Shown = JSHandle<{ sheet: HTMLElement | undefined; controls: HTMLElement[] }>

/** Finds what can be tapped: the controls of the top sheet or, without one, those of the page. */
export const findControls = (page: Page): Promise<Shown> =>
  page.evaluateHandle(() => {
    const find = (selector: string, frame: ParentNode = document) =>
      [...frame.querySelectorAll<HTMLElement>(selector)].filter(
        element =>
          !element.closest('[inert], [data-paused], [aria-hidden=true]') &&
          element.checkVisibility({ visibilityProperty: true }),
      )
    // A toast is a dialog too.
    const sheet = find('[role=dialog]').findLast(dialog => !dialog.closest('[data-toaster]'))
    // A search hides what it doesn't find, so it comes last.
    const controls = [
      ...find('a[href], button, input:not([type=search]), select, summary, textarea, [role=button]', sheet),
      ...find('[type=search]', sheet),
    ]
    // A tab that is open already shows nothing new.
    return { sheet, controls: controls.filter(control => !control.matches(':disabled, [aria-selected=true]')) }
  })

/** Returns the names of the sheet and of the controls. Numbers are left out, because they change. */
export const readNames = (shown: Shown) =>
  shown.evaluate(({ sheet, controls }) => {
    const nameOf = (element: HTMLElement) => {
      const label = document.getElementById(element.getAttribute('aria-labelledby') ?? '')
      // biome-ignore lint/performance/useDomNodeTextContent: it keeps the lines of a control apart.
      const text = (label ?? element.querySelector<HTMLElement>('h1, h2') ?? element).innerText
      const name = element.ariaLabel || text || element.getAttribute('placeholder') || element.tagName
      const withoutNumbers = name.replace(/[#\w۰-۹]*[\d۰-۹][\w۰-۹]*/g, '#')
      return withoutNumbers.replace(/\s+/g, ' ').trim().slice(0, 60)
    }
    return { sheet: sheet ? nameOf(sheet) : null, controls: controls.map(nameOf) }
  })

/** Brings a control into view and returns its middle, or null if something covers it. */
export const findMiddle = (shown: Shown, index: number) =>
  shown.evaluate(({ controls }, index) => {
    const area = controls[index]!.closest('label') ?? controls[index]!
    const findFreeMiddle = () => {
      const { x, y, width, height } = area.getBoundingClientRect()
      const middle = { x: x + width / 2, y: y + height / 2 }
      return area.contains(document.elementFromPoint(middle.x, middle.y)) ? middle : null
    }
    area.scrollIntoView({ block: 'nearest', inline: 'nearest', behavior: 'instant' })
    const middle = findFreeMiddle()
    if (middle) return middle
    // The tab bar floats over the end of the page.
    let frame = area.parentElement
    while (frame && getComputedStyle(frame).overflowY !== 'auto') frame = frame.parentElement
    frame?.scrollBy({ top: area.getBoundingClientRect().y - innerHeight / 2, behavior: 'instant' })
    return findFreeMiddle()
  }, index)

/** Waits until nothing has appeared or moved for a moment. Some screens never rest, so it waits for a second at most. */
export const waitUntilStill = (page: Page) =>
  page.evaluate(async () => {
    const start = performance.now()
    let changedAt = start
    const changes = new MutationObserver(() => {
      changedAt = performance.now()
    })
    changes.observe(document.body, { childList: true, subtree: true })
    const isMoving = () =>
      document
        .getAnimations()
        .some(
          ({ playState, effect }) => playState === 'running' && Number.isFinite(effect?.getComputedTiming().endTime),
        )
    do await new Promise(resolve => setTimeout(resolve, 50))
    while (performance.now() < start + 1000 && (performance.now() < changedAt + 100 || isMoving()))
    changes.disconnect()
  })
