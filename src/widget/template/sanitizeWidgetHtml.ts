import { parseWidgetHtml } from './parseWidgetHtml'

const activeElements = 'script, iframe, frame, object, embed, base, meta, link'

/**
 * Returns the template's nodes without anything that could run or load in the app's own page. They are returned as
 * nodes because markup that is parsed a second time may mean something else.
 */
export function sanitizeWidgetHtml(html: string): ChildNode[] {
  const body = parseWidgetHtml(html)
  for (const element of body.querySelectorAll(activeElements)) element.remove()
  for (const element of body.querySelectorAll('*')) {
    for (const { name, value } of [...element.attributes]) {
      if (/^on/i.test(name) || /^\s*javascript:/i.test(value)) element.removeAttribute(name)
    }
  }
  for (const image of body.querySelectorAll('img')) {
    image.removeAttribute('srcset')
    image.setAttribute('src', '')
  }
  return [...body.childNodes]
}
