import { toPersianDigits } from '@/core/format/persian'
import { type BookBlock, blocksOf, explanationOf } from '../../library/pageTexts'
import type { SampleBook } from '../../library/sampleBooks'
import { askedTopic } from './exercises'
import type { Asked } from './meaning'
import { topicsOf } from './places'
import { sourcesPart } from './quotes'
import type { TutorAnswer } from './tutorAnswer'

const explainingBlocks = (book: SampleBook) => blocksOf(book).filter(explanationOf)

/** The points that a chapter ends with are its summary. Short books have none, but short lessons. */
export function listPoints({ book, subject, context }: Asked): TutorAnswer | null {
  if (subject.length || !context.chapterId || context.goftarId || context.quote || context.figureId) return null
  const blocks = blocksOf(book).filter(({ place }) => place.chapterId === context.chapterId)
  const points = blocks.filter(({ kind }) => kind === 'point')
  const told = points.length ? points : blocks.filter(({ kind }) => kind === 'text')
  const [first] = told
  if (!first) return null
  const chapter = topicsOf(book).find(({ id }) => id === context.chapterId)
  const heading = `**${chapter?.label}** (صفحهٔ ${toPersianDigits(first.place.page)}) [۱](#cite-1)`
  const text = told.map(({ text }) => `- ${text}`).join('\n')
  return { text: `${heading}\n\n${text}`, before: [sourcesPart(told)] }
}

/** Teaches one lesson of a chapter. The card lists the others as the next steps. */
export function teachLesson(asked: Asked): TutorAnswer | null {
  const topics = topicsOf(asked.book)
  const topic = topics.find(({ id }) => id === askedTopic(asked).id) ?? topics[0]
  const chapter = topics.find(({ id }) => id === topic?.parent_id) ?? topic
  const lessons = topics.filter(({ parent_id }) => parent_id && parent_id === chapter?.id)
  const lesson = lessons.find(({ id }) => id === topic?.id) ?? lessons[0]
  const passages = explainingBlocks(asked.book)
    .filter(({ place }) => place.lessonId === lesson?.id)
    .slice(0, 3)
  if (!chapter || !lesson || !passages.length) return null
  const place = { title: chapter.label, chapter: chapter.number, chapterTopicId: chapter.id }
  const steps = lessons.map(({ id, label, number }) => ({ label, topicId: id, goftar: number }))
  return {
    steps: [`درس «${lesson.label}» رو از کتاب می‌خونم`],
    text: [`## ${lesson.label}`, ...passages.map(explanationOf)].join('\n\n'),
    before: [sourcesPart(passages)],
    after: [{ kind: 'lesson', data: { kind: 'lesson', ...place, current: lessons.indexOf(lesson) + 1, steps } }],
  }
}

/** A label is plain text, so it passes over the formulas. */
function pieceLabel(block: BookBlock) {
  const words =
    explanationOf(block)
      .replace(/\$[^$]*\$/g, '')
      .match(/\S+/g) ?? []
  return `صفحهٔ ${toPersianDigits(block.place.page)}: ${words.slice(0, 5).join(' ')}…`
}

/** Goes through a lesson paragraph by paragraph. The request names the next piece by its label. */
export function walkThrough(asked: Asked): TutorAnswer | null {
  const blocks = explainingBlocks(asked.book)
  const named = /تکهٔ [۰-۹]+: «(.+)»/.exec(asked.question)?.[1]
  const lessonId = named ? blocks.find(block => pieceLabel(block) === named)?.place.lessonId : askedTopic(asked).id
  const pieces = blocks.filter(({ place }) => lessonId && (place.lessonId === lessonId || place.chapterId === lessonId))
  const piece = pieces.find(block => pieceLabel(block) === named) ?? pieces[0]
  if (!piece) return null
  const steps = pieces.map(block => ({ label: pieceLabel(block), pages: [block.place.page] }))
  return {
    text: `> ${explanationOf(piece).split('\n').join('\n>\n> ')}`,
    before: [sourcesPart([piece])],
    after: [
      { kind: 'lesson', data: { kind: 'walk', title: piece.place.topic, current: pieces.indexOf(piece) + 1, steps } },
    ],
  }
}
