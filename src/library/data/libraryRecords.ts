import { z } from 'zod'

// What the server says of books, their files and handouts. Identifiers of books are numbers, all others are texts.

const optionalText = z.string().nullable().default(null)
const optionalNumber = z.number().nullable().default(null)
const optionalId = z.number().int().nullable().default(null)
const count = z.number().default(0)

export const resourceFormats = ['pdf', 'html', 'image', 'video', 'audio', 'file'] as const
export type ResourceFormat = (typeof resourceFormats)[number]

const handoutInfoSchema = z.object({
  price_velmor: count,
  subject: optionalText,
  chapter_label: optionalText,
  sections: z
    .array(z.object({ title: z.string(), eyebrow: optionalText, review: z.boolean().default(false) }))
    .default([]),
  question_count: count,
  card_count: count,
  minutes: count,
})
export type HandoutInfo = z.output<typeof handoutInfoSchema>

export const catalogResourceSchema = z.object({
  id: z.string(),
  title: z.string(),
  kind: z.string(),
  kind_label: z.string(),
  /** `primary` (a volume of the book itself), `teacher_guide`, `supplement`, `question_set`, or another. */
  role: z.string(),
  role_label: z.string(),
  /** The student's own upload. */
  own: z.boolean().default(false),
  status: z.string().default('ready'),
  description: optionalText,
  page_count: optionalNumber,
  byte_size: optionalNumber,
  version_id: optionalText,
  has_cover: z.boolean().default(false),
  /** The tutor has read it. */
  indexed: z.boolean().default(false),
  /** The page of the file that carries printed page 1. */
  printed_page_start: optionalNumber,
  format: z.enum(resourceFormats).default('pdf').catch('file'),
  sort_order: count,
  volume_label: optionalText,
  /** In a collection: the ref of the book that this volume stands for. */
  member_book: optionalText,
  content_type: optionalText,
  file_name: optionalText,
  category_id: optionalText,
  topic_id: optionalText,
  handout: handoutInfoSchema.nullable().default(null),
  locked: z.boolean().default(false),
  owned: z.boolean().default(false),
})
export type CatalogResource = z.output<typeof catalogResourceSchema>

export const handoutEntrySchema = z.object({
  resource: catalogResourceSchema,
  book_id: z.number().int(),
  book_ref: z.string(),
  book_label: z.string(),
  book_short_label: optionalText,
  grades: z.array(z.number().int()).default([]),
  topic_label: optionalText,
})
export type HandoutEntry = z.output<typeof handoutEntrySchema>

const resourceCategorySchema = z.object({
  id: z.string(),
  slug: z.string(),
  label: z.string(),
  icon: z.string().default('doc'),
  tone: z.string().default('ember'),
  sort_order: count,
})

/** A chapter, or a lesson of the chapter that `parent_id` names. */
const catalogTopicSchema = z.object({
  id: z.string(),
  label: z.string(),
  number: optionalNumber,
  parent_id: optionalText,
  description: optionalText,
  page_start: optionalNumber,
  page_end: optionalNumber,
  /** The volume whose pages the range counts. */
  resource_id: optionalText,
})
export type CatalogTopic = z.output<typeof catalogTopicSchema>

const catalogPlacementSchema = z.object({
  grade_level_id: optionalId,
  branch_id: optionalId,
  field_id: optionalId,
  group_id: optionalId,
  major_id: optionalId,
  grade_id: z.number().int(),
  grade_number: z.number().int(),
})
export type CatalogPlacement = z.output<typeof catalogPlacementSchema>

export const catalogBookSchema = z.object({
  id: z.number().int(),
  slug: optionalText,
  label: z.string(),
  short_label: optionalText,
  description: optionalText,
  subject: optionalText,
  major: optionalText,
  grades: z.array(z.number().int()).default([]),
  publish_year: optionalNumber,
  has_cover: z.boolean().default(false),
  cover_version: optionalText,
  display_order: count,
  resources: z.array(catalogResourceSchema).default([]),
  topics: z.array(catalogTopicSchema).default([]),
  chapter_count: count,
  placements: z.array(catalogPlacementSchema).default([]),
  /** The ids of the primary volumes, in reading order. */
  volumes: z.array(z.string()).default([]),
  cover_color: optionalText,
  cover_shade: optionalText,
  status: z.enum(['ready', 'preparing', 'updating']).default('ready').catch('updating'),
  status_note: optionalText,
  categories: z.array(resourceCategorySchema).default([]),
  /** Refs of the collections that hold this book as a volume. */
  collections: z.array(z.string()).default([]),
})
export type CatalogBook = z.output<typeof catalogBookSchema>

export const unlockResultSchema = z.object({
  /** `velmor_out`: the balance did not cover the price. */
  status: z.enum(['unlocked', 'velmor_out']),
  spent: count,
  needed: count,
})
export type UnlockResult = z.output<typeof unlockResultSchema>

export const libraryQuotaSchema = z.object({
  used_count: count,
  max_count: count,
  used_bytes: count,
  max_bytes: count,
  max_pages: count,
})
export type LibraryQuota = z.output<typeof libraryQuotaSchema>

export const ownUploadResultSchema = z.object({ resource: catalogResourceSchema, quota: libraryQuotaSchema })
export type OwnUploadResult = z.output<typeof ownUploadResultSchema>

export const catalogListSchema = z.object({ books: z.array(catalogBookSchema).default([]) })
export const handoutListSchema = z.object({ handouts: z.array(handoutEntrySchema).default([]) })
export const signedLinkSchema = z.object({ url: z.string(), expires_at: z.string() })
