import { z } from 'zod'
import { int, intOrNull, numberOrNull, numberOrZero, off, text, textOrNull, texts } from '@/core/records/fields'

// What the server says of books, their files and handouts. Identifiers of books are numbers, all others are texts.

export const resourceFormats = ['pdf', 'html', 'image', 'video', 'audio', 'file'] as const
export type ResourceFormat = (typeof resourceFormats)[number]

const handoutInfoSchema = z.object({
  price_velmor: numberOrZero,
  subject: textOrNull,
  chapter_label: textOrNull,
  sections: z.array(z.object({ title: text, eyebrow: textOrNull, review: off })).default([]),
  question_count: numberOrZero,
  card_count: numberOrZero,
  minutes: numberOrZero,
})
export type HandoutInfo = z.output<typeof handoutInfoSchema>

export const catalogResourceSchema = z.object({
  id: text,
  title: text,
  kind: text,
  kind_label: text,
  /** `primary` (a volume of the book itself), `teacher_guide`, `supplement`, `question_set`, or another. */
  role: text,
  role_label: text,
  /** The student's own upload. */
  own: off,
  status: text.default('ready'),
  description: textOrNull,
  page_count: numberOrNull,
  byte_size: numberOrNull,
  version_id: textOrNull,
  has_cover: off,
  /** The tutor has read it. */
  indexed: off,
  /** The page of the file that carries printed page 1. */
  printed_page_start: numberOrNull,
  format: z.enum(resourceFormats).default('pdf').catch('file'),
  sort_order: numberOrZero,
  volume_label: textOrNull,
  /** In a collection: the ref of the book that this volume stands for. */
  member_book: textOrNull,
  content_type: textOrNull,
  file_name: textOrNull,
  category_id: textOrNull,
  topic_id: textOrNull,
  handout: handoutInfoSchema.nullable().default(null),
  locked: off,
  owned: off,
})
export type CatalogResource = z.output<typeof catalogResourceSchema>

export const handoutEntrySchema = z.object({
  resource: catalogResourceSchema,
  book_id: int,
  book_ref: text,
  book_label: text,
  book_short_label: textOrNull,
  grades: z.array(int).default([]),
  topic_label: textOrNull,
})
export type HandoutEntry = z.output<typeof handoutEntrySchema>

const resourceCategorySchema = z.object({
  id: text,
  slug: text,
  label: text,
  icon: text.default('doc'),
  tone: text.default('ember'),
  sort_order: numberOrZero,
})

/** A chapter, or a lesson of the chapter that `parent_id` names. */
const catalogTopicSchema = z.object({
  id: text,
  label: text,
  number: numberOrNull,
  parent_id: textOrNull,
  description: textOrNull,
  page_start: numberOrNull,
  page_end: numberOrNull,
  /** The volume whose pages the range counts. */
  resource_id: textOrNull,
})
export type CatalogTopic = z.output<typeof catalogTopicSchema>

const catalogPlacementSchema = z.object({
  grade_level_id: intOrNull,
  branch_id: intOrNull,
  field_id: intOrNull,
  group_id: intOrNull,
  major_id: intOrNull,
  grade_id: int,
  grade_number: int,
})
export type CatalogPlacement = z.output<typeof catalogPlacementSchema>

export const catalogBookSchema = z.object({
  id: int,
  slug: textOrNull,
  label: text,
  short_label: textOrNull,
  description: textOrNull,
  subject: textOrNull,
  major: textOrNull,
  grades: z.array(int).default([]),
  publish_year: numberOrNull,
  has_cover: off,
  cover_version: textOrNull,
  display_order: numberOrZero,
  resources: z.array(catalogResourceSchema).default([]),
  topics: z.array(catalogTopicSchema).default([]),
  chapter_count: numberOrZero,
  placements: z.array(catalogPlacementSchema).default([]),
  /** The ids of the primary volumes, in reading order. */
  volumes: texts,
  cover_color: textOrNull,
  cover_shade: textOrNull,
  status: z.enum(['ready', 'preparing', 'updating']).default('ready').catch('updating'),
  status_note: textOrNull,
  categories: z.array(resourceCategorySchema).default([]),
  /** Refs of the collections that hold this book as a volume. */
  collections: texts,
})
export type CatalogBook = z.output<typeof catalogBookSchema>

export const unlockResultSchema = z.object({
  /** `velmor_out`: the balance did not cover the price. */
  status: z.enum(['unlocked', 'velmor_out']),
  spent: numberOrZero,
  needed: numberOrZero,
})
export type UnlockResult = z.output<typeof unlockResultSchema>

export const libraryQuotaSchema = z.object({
  used_count: numberOrZero,
  max_count: numberOrZero,
  used_bytes: numberOrZero,
  max_bytes: numberOrZero,
  max_pages: numberOrZero,
})
export type LibraryQuota = z.output<typeof libraryQuotaSchema>

export const ownUploadResultSchema = z.object({ resource: catalogResourceSchema, quota: libraryQuotaSchema })
export type OwnUploadResult = z.output<typeof ownUploadResultSchema>

export const catalogListSchema = z.object({ books: z.array(catalogBookSchema).default([]) })
export const handoutListSchema = z.object({ handouts: z.array(handoutEntrySchema).default([]) })
export const signedLinkSchema = z.object({ url: text, expires_at: text })
