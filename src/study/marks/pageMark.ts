/** The name that is shown for each kind of mark. */
export const markKindLabels = {
  highlight: 'هایلایت',
  underline: 'زیرخط',
  squiggly: 'موج‌دار',
  strikeout: 'خط‌خورده',
  ink: 'قلم',
  marker: 'ماژیک',
  rect: 'مستطیل',
  ellipse: 'بیضی',
  line: 'خط',
  arrow: 'فلش',
  polyline: 'خط شکسته',
  polygon: 'چندضلعی',
  freetext: 'متن روی صفحه',
  callout: 'بالن توضیح',
  note: 'یادداشت',
  bookmark: 'نشانک',
}
export type MarkKind = keyof typeof markKindLabels

export const textMarkupKinds: readonly MarkKind[] = ['highlight', 'underline', 'squiggly', 'strikeout']

/** An annotation or bookmark on a page of a book. */
export interface PageMark {
  id: string
  /** The book that owns the page. For a volume of a collection this is the member book, not the collection. */
  bookId: string
  /** The id of the volume or file that the page is in. */
  resourceId: string | null
  page: number
  kind: MarkKind
  /** Empty for a bookmark. */
  color: string
  /** The position and shape of the mark. Only the tools that draw this kind of mark interpret it. */
  geometry: Record<string, unknown>
  /** The marked text. */
  quote: string
  /** The student's own text. */
  contents: string
  /** Both times are in epoch milliseconds. */
  createdAt: number
  updatedAt: number
}

/** Marks on the student's own files stay on the device. */
export const isOwnFileMark = ({ resourceId }: PageMark) => resourceId?.startsWith('asset:') ?? false
