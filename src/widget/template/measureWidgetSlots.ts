import { afterTwoFrames } from '@/ui/sheet/afterTwoFrames'
import { stageSize, widgetBaseCss } from './baseCss'
import { sanitizeWidgetHtml } from './sanitizeWidgetHtml'
import { loadWidgetFonts, widgetFontFaces, widgetFontWeights } from './widgetFonts'
import { readWidgetSlot, type WidgetSlot } from './widgetSlot'

/**
 * Lays a filled template out off the screen, and returns where the texts stand that the widget draws itself. Custom
 * properties aside, nothing of the page's own style reaches it.
 */
export async function measureWidgetSlots(html: string): Promise<WidgetSlot[]> {
  await declareFonts()
  const box = document.createElement('div')
  box.style.cssText = `all: initial; position: fixed; left: -10000px; top: 0; width: ${stageSize}px; height: ${stageSize}px; pointer-events: none; contain: strict`
  const stage = document.createElement('div')
  stage.className = 'hw-stage hw-still'
  stage.append(...sanitizeWidgetHtml(html))
  const style = document.createElement('style')
  style.textContent = widgetBaseCss
  box.attachShadow({ mode: 'open' }).append(style, stage)
  document.body.append(box)
  try {
    await new Promise<void>(resolve => afterTwoFrames(resolve))
    return [...stage.querySelectorAll<HTMLElement>('[data-slot]')].map(element => readWidgetSlot(element, stage))
  } finally {
    box.remove()
  }
}

let declared: Promise<unknown> | undefined

/** A shadow root can't declare fonts of its own, so the page does. */
function declareFonts() {
  declared ??= loadWidgetFonts().then(({ urls }) => {
    const style = document.createElement('style')
    style.setAttribute('data-hw-fonts', '')
    style.textContent = widgetFontFaces(urls)
    document.head.append(style)
    return Promise.allSettled(widgetFontWeights.map(weight => document.fonts.load(`${weight} 20px VmWidget`)))
  })
  return declared
}
