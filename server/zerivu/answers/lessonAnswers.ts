import { toPersianDigits } from '@/core/format/persian'
import { findBook } from '../../library/catalog'
import { type BookBlock, blocksOf, explanationOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { askedTopic, type CardRequest } from './cardAnswers'
import { sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

const explainingBlocks = (book: SampleBook) => blocksOf(book).filter(explanationOf)

const tell = (blocks: readonly BookBlock[]) => blocks.map(block => ({ place: block.place, text: explanationOf(block) }))

/** The points that a chapter ends with are its summary. Short books have none, but short lessons. */
export function listPoints({ book, context }: CardRequest): TutorAnswer | null {
  if (!context.chapterId || context.goftarId) return null
  const blocks = blocksOf(book).filter(({ place }) => place.chapterId === context.chapterId)
  const points = blocks.filter(({ kind }) => kind === 'point')
  const told = points.length ? points : blocks.filter(({ kind }) => kind === 'text')
  const [first] = told
  if (!first) return null
  const heading = `**${chapterOf(book, context.chapterId)}** (صفحهٔ ${toPersianDigits(first.place.page)}) [۱](#cite-1)`
  const text = told.map(({ text }) => `- ${text}`).join('\n')
  return { text: `${heading}\n\n${text}`, before: [sourcesPart(told)] }
}

const chapterOf = (book: SampleBook, id: string) => findBook(book.slug)?.topics.find(topic => topic.id === id)?.label

/** Teaches one lesson of a chapter. The card lists the others as the next steps. */
export function teachLesson(request: CardRequest): TutorAnswer | null {
  const topics = findBook(request.book.slug)?.topics ?? []
  const asked = topics.find(({ id }) => id === askedTopic(request).id) ?? topics[0]
  const chapter = topics.find(({ id }) => id === asked?.parent_id) ?? asked
  const lessons = topics.filter(({ parent_id }) => parent_id && parent_id === chapter?.id)
  const current = Math.max(
    0,
    lessons.findIndex(({ id }) => id === asked?.id),
  )
  const lesson = lessons[current]
  const passages = tell(explainingBlocks(request.book).filter(({ place }) => place.lessonId === lesson?.id)).slice(0, 3)
  if (!chapter || !lesson || !passages.length) return null
  const steps = lessons.map(({ id, label, number }) => ({ label, topicId: id, goftar: number }))
  return {
    steps: [`درس «${lesson.label}» رو از کتاب می‌خونم`],
    text: [`## ${lesson.label}`, ...passages.map(({ text }) => text)].join('\n\n'),
    before: [sourcesPart(passages)],
    after: [
      {
        kind: 'lesson',
        data: {
          kind: 'lesson',
          title: chapter.label,
          chapter: chapter.number,
          chapterTopicId: chapter.id,
          current: current + 1,
          steps,
        },
      },
    ],
  }
}

/** A label is plain text, so it passes over the formulas. */
const pieceLabel = (block: BookBlock) => {
  const words =
    explanationOf(block)
      .replace(/\$[^$]*\$/g, '')
      .match(/\S+/g) ?? []
  return `صفحهٔ ${toPersianDigits(block.place.page)}: ${words.slice(0, 5).join(' ')}…`
}

/** Goes through a lesson paragraph by paragraph. The request names the next piece by its label. */
export function walkThrough(request: CardRequest): TutorAnswer | null {
  const blocks = explainingBlocks(request.book)
  const named = /تکهٔ [۰-۹]+: «(.+)»/.exec(request.question)?.[1]
  const lessonId = named ? blocks.find(block => pieceLabel(block) === named)?.place.lessonId : askedTopic(request).id
  const pieces = blocks.filter(({ place }) => lessonId && (place.lessonId === lessonId || place.chapterId === lessonId))
  const current = Math.max(
    0,
    pieces.findIndex(block => pieceLabel(block) === named),
  )
  const piece = pieces[current]
  if (!piece) return null
  const steps = pieces.map(block => ({ label: pieceLabel(block), pages: [block.place.page] }))
  return {
    text: `> ${explanationOf(piece).split('\n').join('\n>\n> ')}`,
    before: [sourcesPart(tell([piece]))],
    after: [{ kind: 'lesson', data: { kind: 'walk', title: piece.place.topic, current: current + 1, steps } }],
  }
}
