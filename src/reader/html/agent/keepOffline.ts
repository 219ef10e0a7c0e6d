/** The frames whose page doesn't come from the network. The frame's policy refuses all others. */
const ownPages = 'iframe[srcdoc], iframe[src]:not([src^="http"]), frame[src]:not([src^="http"])'

/**
 * WebRTC is the one way to the network that the frame's policy doesn't cover, so the page doesn't get it. A page in a
 * frame of its own would have it again, so such a frame stays empty: it loads after the script that has made it, and the
 * observer is called before that.
 *
 * The page can replace every function and prototype that it reaches. So whatever runs later uses only what was taken
 * from them before.
 */
export function keepOffline() {
  for (const name of Object.getOwnPropertyNames(window)) if (name.includes('RTC')) Reflect.deleteProperty(window, name)

  const { apply } = Reflect
  const Observer = MutationObserver
  const { observe } = Observer.prototype
  const { attachShadow, removeAttribute } = Element.prototype
  const findInDocument = Document.prototype.querySelectorAll
  const findInShadow = DocumentFragment.prototype.querySelectorAll

  function watch(root: Document | ShadowRoot, find: typeof findInDocument, attributeFilter?: string[]) {
    const observer = new Observer(() => {
      const frames = apply(find, root, [ownPages])
      for (let index = 0; frames[index]; index++) {
        apply(removeAttribute, frames[index], ['srcdoc'])
        apply(removeAttribute, frames[index], ['src'])
      }
    })
    const changes = { __proto__: null, childList: true, subtree: true, attributes: true, attributeFilter }
    apply(observe, observer, [root, changes])
  }

  watch(document, findInDocument, ['src', 'srcdoc'])
  // A document's observer doesn't see into shadow roots, and nobody sees into the clone of a closed one. By now the page
  // could change how the browser reads a list, so there is no filter.
  Element.prototype.attachShadow = function (options) {
    const root = apply(attachShadow, this, [{ ...options, clonable: false }])
    watch(root, findInShadow)
    return root
  }

  // Nobody sees into those that the parser makes either, so it is given none to make. For the file the host sees to that.
  for (const name of ['write', 'writeln'] as const) {
    const write = Document.prototype[name]
    Document.prototype[name] = function (...texts: unknown[]) {
      let html = ''
      for (let index = 0; index < texts.length; index++) html += texts[index]
      apply(write, this, [withoutShadowRoots(html)])
    }
  }
  Reflect.deleteProperty(Document, 'parseHTMLUnsafe')
  Reflect.deleteProperty(Element.prototype, 'setHTMLUnsafe')
  Reflect.deleteProperty(ShadowRoot.prototype, 'setHTMLUnsafe')
}

// The host breaks up the whole name in the file, which holds this script too. So the last letter is left out here.
const small = 'shadowrootmod'
const large = 'SHADOWROOTMOD'

/** The host also breaks up what the file could add to the beginning of a name, if that is no longer than this. */
const shortBeginning = 6

/** How many letters of the name have been written last. The next text may go on with it. */
let found = 0

/** Breaks up the name of the attribute that makes a template a shadow root. */
function withoutShadowRoots(html: string) {
  let safe = ''
  for (let index = 0; index < html.length; index++) {
    const letter = html[index]
    if (letter === small[found] || letter === large[found]) found++
    else found = letter === 's' || letter === 'S' ? 1 : 0
    if (found === small.length) {
      safe += '_'
      found = 0
    }
    safe += letter
  }
  if (found <= shortBeginning) return safe
  found = 0
  return `${safe} `
}
