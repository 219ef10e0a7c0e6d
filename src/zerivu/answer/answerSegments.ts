// The text of an answer says with lines of its own where a figure or a card belongs: "[](#figure-a1b2)", "[](#card-1)".

type AnswerSegment = { kind: 'text'; text: string } | { kind: 'figure'; key: string } | { kind: 'card'; id: string }

const markerLine = /^[ \t]*\[\]\(#(?:figure-([0-9a-f]+)|(card-\d+))\)[ \t]*$/gm
const openMarker = /^\[\]\(#(?:figure-[0-9a-f]*|card-\d*)$/

/** Cuts the text at its marker lines. A marker that is still being typed at the end is left out. */
export function cutAnswer(text: string): AnswerSegment[] {
  const segments: AnswerSegment[] = []
  const addText = (piece: string) => {
    if (piece.trim()) segments.push({ kind: 'text', text: piece })
  }
  let rest = 0
  for (const { 0: line, 1: key, 2: id, index } of text.matchAll(markerLine)) {
    addText(text.slice(rest, index))
    segments.push(key ? { kind: 'figure', key } : { kind: 'card', id: id! })
    rest = index + line.length
  }
  addText(withoutOpenMarker(text.slice(rest)))
  return segments
}

function withoutOpenMarker(text: string) {
  const start = text.lastIndexOf('[')
  const end = text.slice(start)
  const isOpen = start >= 0 && ('[](#figure-'.startsWith(end) || '[](#card-'.startsWith(end) || openMarker.test(end))
  return isOpen ? text.slice(0, start).replace(/[ \t]*\n?[ \t]*$/, '') : text
}

/** The keys of the figures that the text places itself. */
export const placedFigureKeys = (text: string) =>
  new Set(Array.from(text.matchAll(markerLine), ([, key]) => key).filter(key => key !== undefined))

export const withoutMarkers = (text: string) =>
  text
    .replace(markerLine, '')
    .replace(/\n{3,}/g, '\n\n')
    .trim()

/** Citations appear in the list of sources only. */
export const withoutCitations = (text: string) => text.replace(/[ \t]*\[[^\]\n]*\]\(#cite-\d+\)/g, '')

/** Takes away a citation that is still being typed at the end. */
export const withoutOpenCitation = (text: string) => text.replace(/[ \t]*\[[\d۰-۹]+(?:\](?:\(#?[a-z-]*\d*)?)?$/, '')
