/** A figure of a book, as an answer shows it. */
export interface FigureRef {
  id: string
  /** Its number among the answer's sources. */
  n: number | null
  /** As printed in the book. It may begin with the figure's number. */
  caption: string
  description: string
  /** The title of the book or file that it comes from. */
  title: string
  resourceId: string | null
  /** The printed page number. */
  page: number | null
  /** The page of the file. */
  filePage: number | null
  /** A signed address of the picture, which expires. */
  url: string | null
  expiresAt: string | null
  /** Width divided by height. */
  aspect: number | null
  /** By this key a line of the answer's text places the figure. */
  key: string | null
}

const mostFigures = 12

const text = (value: unknown) => (typeof value === 'string' ? value.trim() : '')
const number = (value: unknown) => (typeof value === 'number' && Number.isFinite(value) ? value : null)

/** Reads the figures that came with an answer. Entries without an id and repetitions are dropped. */
export function parseFigures(data: unknown): FigureRef[] {
  const items = (data as { items?: unknown } | null)?.items
  if (!Array.isArray(items)) return []
  const figures = new Map<string, FigureRef>()
  for (const item of items) {
    const id = text(item?.id)
    if (!id || figures.has(id)) continue
    figures.set(id, {
      id,
      n: number(item.n),
      caption: text(item.caption),
      description: text(item.description),
      title: text(item.title),
      resourceId: text(item.resourceId) || null,
      page: number(item.page),
      filePage: number(item.filePage),
      url: text(item.url) || null,
      expiresAt: text(item.expiresAt) || null,
      aspect: number(item.aspect),
      key: text(item.key) || null,
    })
  }
  return [...figures.values()].slice(0, mostFigures)
}
