/** "x =", "x_1 =", "f(x) =", "ΔT =", "pH =" or "Ra =". In other letters a product may be meant. */
const variableLabel =
  /^(?:[pP][oO]?[hH]\s*(?=\d)|(?:[pP][oO]?[hH]|[A-Z][a-z]{1,3}|[a-z]n|Δ?\s?[A-Za-z\u0391-\u03c9]\d{0,2})(?:_\(?[A-Za-z\d]+\)?)?'*(?:\(-?[A-Za-z\d]+\))?\s*=\s*(?=[^\s=]))/
/** Persian words before a value, as in «جواب: ۱۲». After a colon the value may also begin with a letter. */
const wordLabel = /^[\u0600-\u06ff\u200c\s]+(?:[:=]\s*(?=[-+(.\d√A-Za-z])|\s*(?=[-+(.\d√]|sqrt|pi))/i

/** Drops the name that is given to a value. */
export const stripAnswerLabel = (text: string) =>
  text
    .replace(variableLabel, '')
    .replace(wordLabel, '')
    .replace(/^\s*[=≈~]\s*/, '')
    .replace(/(?<=\d)\s*=\s*[a-z]$/i, '')
    // The charge of an ion is written as 2+, and in a text from right to left a minus may seem to stand behind.
    .replace(/^\s*(\d[\d.]*)\s*([-+])\s*(?=$|[°\u0620-\u06d3])/, '$2$1')

const splitPieces = (text: string) =>
  text
    .replace(/(\d)\s*(?:یا|و)\s*(?=[-+(√\d])/g, '$1,')
    .split(/\s*[,;؛]\s*|\s+(?:یا|و|or|and)\s+|\s+(?=[a-z]_?\(?\d?\)?\s*=)/i)
    .map(piece => piece.trim())

/** Splits an answer that gives several values. "±2" gives two. */
export const splitSetItems = (text: string) =>
  splitPieces(text)
    .map(item => stripAnswerLabel(item).trim())
    .filter(Boolean)
    .flatMap(item => (item.includes('±') ? [item.replaceAll('±', '+'), item.replaceAll('±', '-')] : [item]))

/** Returns the names of the values in "x = 2, y = 3". Returns null unless each has its own. */
export function setItemNames(text: string): string[] | null {
  const names = splitPieces(text).map(item => {
    const label = item.slice(0, item.length - stripAnswerLabel(item).length)
    return label.replace(/_\(?\w+\)?|[^A-Za-z\u0620-\u06ef]/g, '')
  })
  return names.every(Boolean) && new Set(names).size === names.length ? names : null
}

/** Drops the braces of a set. They are told from those of LaTeX by their backslash, or by their commas. */
export const unwrapSet = (text: string) =>
  text.replace(
    /^[\s$]*(?:(?:\\left\s*)?(?:\\\{|\\lbrace)(.*?)(?:\\right\s*)?(?:\\\}|\\rbrace)|\{([^{}]*[,،;؛][^{}]*)\})[\s$]*$/s,
    (_, escaped, plain) => escaped ?? plain,
  )
