import { matchesQuery } from '@/books/store/bookLookup'
import { joinParts } from '@/core/format/lines'
import { toPersianDigits } from '@/core/format/persian'
import type { CostQuotes } from '@/economy/economyRecords'
import type { IconName } from '@/ui/icons/iconArt'
import type { QuestionScope } from '../../chat/questionContext'
import type { TutorTopic } from '../../entry/tutorProps'
import { commandCost, type QuickCommand, quickCommands } from '../quickCommands'

interface SlashCommandOption extends Pick<QuickCommand, 'action' | 'text'> {
  kind: 'command'
  id: string
  label: string
  hint: string
  icon: IconName
  cost: number
}

export interface SlashTopicOption {
  kind: 'chapter' | 'goftar'
  id: string
  label: string
  /** Where the topic stands in the book. It may be empty. */
  hint: string
  topic: Pick<TutorTopic, 'id' | 'label' | 'parentId'>
}

export type SlashOption = SlashCommandOption | SlashTopicOption

/** A slash that the student is typing a command after. */
export interface ActiveSlash {
  /** The position of the slash in the text. */
  start: number
  query: string
}

/** Only a slash that begins a word counts, and only up to the next space. */
export function findSlash(text: string, caret: number | null): ActiveSlash | null {
  const before = text.slice(0, caret ?? text.length)
  const found = /(?:^|\s)\/([^\s/]*)$/.exec(before)
  if (!found) return null
  const query = found[1]!
  return { start: before.length - query.length - 1, query }
}

interface OptionSources {
  topics: readonly TutorTopic[]
  costs: CostQuotes
  topicsOnly: boolean
}

export function slashOptions(query: string, { topics, costs, topicsOnly }: OptionSources): SlashOption[] {
  const commands = topicsOnly ? [] : quickCommands.filter(({ label, hint }) => matchesQuery(`${label} ${hint}`, query))
  return [...commands.map(command => commandOption(command, costs)), ...topicOptions(topics, query)]
}

const commandOption = (command: QuickCommand, costs: CostQuotes): SlashCommandOption => {
  const { id, label, hint, icon, text, action } = command
  return { kind: 'command', id: `cmd-${id}`, label, hint, icon, text, action, cost: commandCost(command, costs) }
}

/** A chapter that matches brings all of its lessons with it. */
function topicOptions(topics: readonly TutorTopic[], query: string): SlashTopicOption[] {
  const chapters = topics.filter(({ parentId }) => parentId === null)
  return chapters.flatMap(chapter => {
    const isChapterFound = matchesQuery([chapter.volume, chapter.label].filter(Boolean).join(' '), query)
    const lessons = topics.filter(
      ({ parentId, label }) => parentId === chapter.id && (isChapterFound || matchesQuery(label, query)),
    )
    return [
      ...(isChapterFound ? [topicOption('chapter', chapter, chapter.volume)] : []),
      ...lessons.map(lesson => topicOption('goftar', lesson, lesson.volume ?? chapter.volume)),
    ]
  })
}

const topicOption = (kind: SlashTopicOption['kind'], topic: TutorTopic, volume: string | null): SlashTopicOption => {
  const { id, label, parentId } = topic
  return { kind, id, label, hint: topicPageHint({ ...topic, volume }), topic: { id, label, parentId } }
}

export function topicPageHint({ volume, pageStart, pageEnd }: Pick<TutorTopic, 'volume' | 'pageStart' | 'pageEnd'>) {
  return joinParts([volume, pageText(pageStart, pageEnd)], ' • ')
}

function pageText(start: number | null, end: number | null) {
  if (start === null) return ''
  return toPersianDigits(end === null || end === start ? `صفحهٔ ${start}` : `صفحات ${start}–${end}`)
}

/** Narrows the next question to the picked chapter or lesson. */
export function scopeWithTopic(
  scope: QuestionScope,
  { kind, topic }: SlashTopicOption,
  topics: readonly TutorTopic[],
): QuestionScope {
  const { id, label } = topic
  if (kind === 'chapter') return { ...scope, chapter: chapterScope(topics, id), goftar: null }
  // The chapter chosen before may be another one, and the tutor would be told of a lesson that its chapter doesn't have.
  const chapter = (topic.parentId !== null && chapterScope(topics, topic.parentId)) || scope.chapter
  return { ...scope, chapter, goftar: { id, label } }
}

function chapterScope(topics: readonly TutorTopic[], id: string) {
  const chapter = topics.find(topic => topic.id === id)
  return chapter ? { id, label: chapter.label, number: chapter.number } : null
}
