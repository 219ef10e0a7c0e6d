/** What a mark is called. */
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
  /** The book that owns the page: of a collection's volume, the member book. */
  bookId: string
  /** The volume. */
  resourceId: string | null
  page: number
  kind: MarkKind
  /** Empty for a bookmark. */
  color: string
  /** Known to the tools that draw it. */
  geometry: Record<string, unknown>
  /** The marked text. */
  quote: string
  /** The student's own text. */
  contents: string
  /** In ms. */
  createdAt: number
  updatedAt: number
}

/** Marks on the student's own files stay on the device. */
export const isOwnFileMark = ({ resourceId }: PageMark) => resourceId?.startsWith('asset:') ?? false
