// Escaped characters, strings and comments are matched first, so that a url() inside them is left alone. A reference may
// hold escapes, but no line break.
const pieces =
  /\/\*[\s\S]*?\*\/|\\[\s\S]|url\(\s*(?:"((?:[^"\\\n]|\\.)*)"|'((?:[^'\\\n]|\\.)*)'|((?:[^"'()\\\s]|\\.)*))\s*\)|"(?:[^"\\]|\\[\s\S])*"|'(?:[^'\\]|\\[\s\S])*'/gi

/** Rewrites the references of a style sheet. Those to the page's own origin move to the public one, if that is given. */
export function withAbsoluteUrls(css: string, sheetAddress: string, publicOrigin: string | null): string {
  return css.replace(pieces, (piece, ...groups: (string | undefined)[]) => {
    const reference = groups.slice(0, 3).find(group => group !== undefined)
    return (reference !== undefined && absolute(reference.trim(), sheetAddress, publicOrigin)) || piece
  })
}

function absolute(reference: string, sheetAddress: string, publicOrigin: string | null) {
  if (!reference || /^(data:|#|blob:|about:)/i.test(reference)) return null
  try {
    const url = new URL(reference, sheetAddress)
    const isOwn = publicOrigin !== null && url.origin === location.origin
    const address = isOwn ? new URL(url.pathname + url.search + url.hash, publicOrigin).href : url.href
    return `url("${address.replaceAll('"', '%22')}")`
  } catch {
    return null
  }
}
