import { wait } from '../../time/wait'
import { withAbsoluteUrls } from './absoluteUrls'

// The replay service plays a recording on its own site, where the app's style sheets can't be had. So their text is
// copied into the page, with absolute addresses. The copies are disabled, and the page looks as before.

const sheetPatienceMs = 10_000
const firstPassMs = 4000

const copies = new Map<HTMLLinkElement, HTMLStyleElement | null>()
let firstPass: Promise<unknown> | undefined

/** Resolves when the page's sheets are copied, or after 4 s. Sheets that the page adds later are copied too. */
export function copyStyleSheetsForReplay(publicOrigin: string | null) {
  firstPass ??= Promise.race([copyAll(publicOrigin), wait(firstPassMs)])
  return firstPass
}

async function copyAll(publicOrigin: string | null) {
  new MutationObserver(changes => {
    for (const { addedNodes, removedNodes } of changes) {
      for (const node of addedNodes) if (isStyleLink(node)) void copy(node, publicOrigin)
      for (const node of removedNodes) if (node instanceof HTMLLinkElement) forget(node)
    }
  }).observe(document.head, { childList: true })
  const links = [...document.querySelectorAll('link')].filter(isStyleLink)
  await Promise.all(links.map(link => copy(link, publicOrigin)))
}

const isStyleLink = (node: Node): node is HTMLLinkElement =>
  node instanceof HTMLLinkElement && node.relList.contains('stylesheet') && node.href !== '' && !node.disabled

function forget(link: HTMLLinkElement) {
  copies.get(link)?.remove()
  copies.delete(link)
}

async function copy(link: HTMLLinkElement, publicOrigin: string | null) {
  if (copies.has(link)) return
  copies.set(link, null)
  try {
    if (!link.sheet) await Promise.race([loaded(link), wait(sheetPatienceMs)])
    const answer = await fetch(link.href, { credentials: 'same-origin', cache: 'force-cache' })
    if (!answer.ok) return
    const text = withAbsoluteUrls(await answer.text(), link.href, publicOrigin)
    if (link.isConnected) place(link, text)
  } catch {}
}

const loaded = (link: HTMLLinkElement) =>
  new Promise(resolve => {
    link.addEventListener('load', resolve, { once: true })
    link.addEventListener('error', resolve, { once: true })
  })

function place(link: HTMLLinkElement, text: string) {
  const style = document.createElement('style')
  style.className = 'replay-css'
  if (link.media) style.media = link.media
  style.textContent = text
  let before: Element = link
  while (before.nextElementSibling && isCopyOfEarlierLink(before.nextElementSibling, link)) {
    before = before.nextElementSibling
  }
  before.after(style)
  if (style.sheet) style.sheet.disabled = true
  copies.set(link, style)
}

function isCopyOfEarlierLink(element: Element, link: HTMLLinkElement) {
  const source = [...copies].find(([, style]) => style === element)?.[0]
  return source !== undefined && Boolean(source.compareDocumentPosition(link) & Node.DOCUMENT_POSITION_FOLLOWING)
}
