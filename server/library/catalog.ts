import type { CatalogBook, CatalogPlacement, CatalogResource, CatalogTopic } from '@/library/data/libraryRecords'
import { catalogBookSchema, catalogResourceSchema } from '@/library/data/libraryRecords'
import { branches, grades, majorIdOf } from '../onboarding/catalog'
import { categories, type Extra, extras, roles } from './extras'
import { hasStoredFile, printedFiles, readStoredFile } from './printedFiles'
import { type SampleBook, type SampleVolume, sampleBooks, subjects } from './sampleBooks'

// The catalogue as every student sees it. What is a student's own comes to it in studentCatalog.ts.

export const topicId = (text: string, chapter: number, lesson?: number) =>
  lesson === undefined ? `${text}-c${chapter}` : `${text}-c${chapter}-${lesson}`

/** Where a major stands in the school system. */
function pathOf(majorId: number) {
  for (const branch of branches) {
    if (branch.majors.some(({ id }) => id === majorId)) return { branch_id: branch.id, field_id: null, group_id: null }
    for (const field of branch.fields) {
      const group = field.groups.find(({ majors }) => majors.some(({ id }) => id === majorId))
      if (group) return { branch_id: branch.id, field_id: field.id, group_id: group.id }
    }
  }
  throw new Error(`There is no major ${majorId}`)
}

function placementsOf(book: SampleBook): CatalogPlacement[] {
  const anyMajor = { branch_id: null, field_id: null, group_id: null, major_id: null }
  const paths = book.majors?.map(majorIdOf).map(major_id => ({ ...pathOf(major_id), major_id })) ?? [anyMajor]
  return grades
    .filter(({ number }) => book.grades.includes(number))
    .flatMap(({ id, number, grade_level_id }) =>
      paths.map(path => ({ ...path, grade_level_id, grade_id: id, grade_number: number })),
    )
}

const fileFields = (name: string) => {
  const { content, version } = readStoredFile(name)
  return { byte_size: content.length, version_id: `catalog:${version}`, file_name: name }
}

function volumeResource(book: SampleBook, { text, label, member }: SampleVolume): CatalogResource {
  const file = `${text}.pdf`
  const printed = printedFiles.books[file]
  return catalogResourceSchema.parse({
    id: `${text}-pdf`,
    title: label ? `${book.label}، ${label}` : book.label,
    role: 'primary',
    ...roles.primary,
    ...fileFields(file),
    content_type: 'application/pdf',
    page_count: printed?.pages,
    printed_page_start: printed?.printed_page_start,
    indexed: true,
    volume_label: label,
    member_book: member,
  })
}

function extraResource({ id, title, description, format, content_type, ...extra }: Extra): CatalogResource {
  const info = printedFiles.handouts[extra.file]
  return catalogResourceSchema.parse({
    id,
    title,
    description,
    role: extra.role,
    ...roles[extra.role],
    ...fileFields(extra.file),
    format,
    content_type,
    page_count: printedFiles.books[extra.file]?.pages,
    indexed: Boolean(info),
    category_id: extra.category,
    topic_id: extra.chapter && topicId(extra.volume ?? extra.book, extra.chapter, extra.lesson),
    handout: info && { ...info, price_velmor: extra.price },
  })
}

function topicsOf({ text }: SampleVolume): CatalogTopic[] {
  const chapters = printedFiles.books[`${text}.pdf`]?.chapters ?? []
  const shared = { description: null, resource_id: `${text}-pdf` }
  return chapters.flatMap(({ lessons, ...chapter }, index) => {
    const id = topicId(text, index + 1)
    const pages = ({ label, start, end }: (typeof lessons)[number]) => ({
      label,
      page_start: start,
      page_end: end,
      ...shared,
    })
    return [
      { id, number: index + 1, parent_id: null, ...pages(chapter) },
      ...lessons.map((lesson, at) => ({
        id: topicId(text, index + 1, at + 1),
        number: at + 1,
        parent_id: id,
        ...pages(lesson),
      })),
    ]
  })
}

export const coverFile = (slug: string, width: 360 | 720) => `${slug}-${width}.webp`

export function catalogBook(book: SampleBook, index: number): CatalogBook {
  const { subject, color, shade } = subjects[book.subject]
  const volumes = book.volumes.map(volume => volumeResource(book, volume))
  const others = extras.filter(extra => extra.book === book.slug).map(extraResource)
  const cover = coverFile(book.slug, 720)
  const hasCover = hasStoredFile(cover)
  return catalogBookSchema.parse({
    id: book.id,
    slug: book.slug,
    label: book.label,
    short_label: book.short,
    description: book.description,
    subject,
    grades: book.grades,
    publish_year: 1405,
    has_cover: hasCover,
    cover_version: hasCover ? readStoredFile(cover).version : null,
    display_order: index,
    resources: [...volumes, ...others],
    topics: book.volumes.flatMap(topicsOf),
    placements: placementsOf(book),
    volumes: volumes.map(({ id }) => id),
    cover_color: color,
    cover_shade: shade,
    status: book.status,
    status_note: book.note,
    categories: others.some(({ category_id }) => category_id) ? categories : [],
    collections: sampleBooks
      .filter(({ volumes }) => volumes.some(({ member }) => member === book.slug))
      .map(({ slug }) => slug),
  })
}

export const catalog: CatalogBook[] = sampleBooks.map(catalogBook)

/** By slug, or by id as text. */
export const findBook = (ref: string) => catalog.find(({ slug, id }) => slug === ref || String(id) === ref)
