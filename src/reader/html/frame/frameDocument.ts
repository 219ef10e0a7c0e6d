export const viewerStyle = `
mark[data-velmor-mark] {
  background: var(--velmor-fill) !important; color: inherit !important;
  border-radius: 2px !important; padding: 0 !important; cursor: pointer !important;
}
mark[data-velmor-mark][data-style="underline"] {
  background: transparent !important;
  text-decoration: underline 2px var(--velmor-line) !important; text-underline-offset: 3px !important;
}
mark[data-velmor-find] {
  background: rgba(255,214,102,.75) !important; color: inherit !important;
  border-radius: 2px !important; padding: 0 !important;
}
mark[data-velmor-find].velmor-current { background: rgba(255,138,61,.9) !important; }
`

/** The page may use what it carries inside itself, and nothing from the network. */
const contentPolicy = (scripts: boolean, nonce: string) =>
  [
    "default-src 'none'",
    scripts ? "script-src 'unsafe-inline' 'unsafe-eval' data: blob:" : `script-src 'nonce-${nonce}'`,
    "style-src 'unsafe-inline' data: blob:",
    'img-src data: blob:',
    'font-src data: blob:',
    'media-src data: blob:',
    'worker-src blob: data:',
    'connect-src blob: data:',
    "frame-src 'none'",
    "child-src 'none'",
    "object-src 'none'",
    "form-action 'none'",
    "base-uri 'none'",
    "manifest-src 'none'",
  ].join('; ')

/** Returns the page's HTML with our policy, style and script in front of everything that is its own. */
export function buildFrameDocument(html: string, scripts: boolean, nonce: string, bridge: string, style: string) {
  const parsed = new DOMParser().parseFromString(html, 'text/html')
  // A named element hides the document's property of that name. With <img name="head">, the policy would end up inside
  // the picture and have no effect. So nothing is read from the parsed document directly.
  const root = Reflect.get(Document.prototype, 'documentElement', parsed) as HTMLElement
  for (const unwanted of root.querySelectorAll(`meta[http-equiv], base${scripts ? '' : ', script'}`)) unwanted.remove()
  root
    .querySelector('head')!
    .prepend(
      element('meta', { 'http-equiv': 'Content-Security-Policy', content: contentPolicy(scripts, nonce) }),
      element('meta', { name: 'viewport', content: 'width=device-width, initial-scale=1' }),
      element('style', { 'data-velmor-viewer': '' }, style),
      element('script', scripts ? {} : { nonce }, bridge),
    )
  // The agent can't see into shadow roots that the parser makes. A saved page has a script that makes them where a browser
  // can't, and that finds its templates all the same. The first half of the name may be written by a script.
  const page = scripts ? root.outerHTML.replaceAll(/(rootmod)(e)/gi, '$1_$2') : root.outerHTML
  return `<!doctype html>\n${page}`
}

function element(tag: string, attributes: Record<string, string>, text = '') {
  const made = document.createElement(tag)
  for (const [name, value] of Object.entries(attributes)) made.setAttribute(name, value)
  made.textContent = text
  return made
}
