import { type ChatMessage, findDataPart } from '../../chat/messages'
import type { Suggestion } from '../../composer/pickers/SuggestionRow'
import { quotedCommands } from '../../composer/quickCommands'
import { composerStarters } from '../../settings/tutorSettings'

interface SuggestionState {
  /** An answer is running, or nothing can be asked at the moment. */
  isClosed: boolean
  counsel: boolean
  hasQuote: boolean
  isEmpty: boolean
  lastAnswer: ChatMessage | undefined
}

const mostFollowUps = 3

const none: Suggestion[] = []
const starters: Suggestion[] = composerStarters.map(({ id, label, icon }) => ({ id: `start-${id}`, label, icon }))
const commands: Suggestion[] = quotedCommands.map(({ id, hint }) => ({ id: `cmd-${id}`, label: hint, isSent: true }))

/** Returns what stands above the composer: ways to begin, commands for a quoted passage, or questions to go on with. */
export function tutorSuggestions({ isClosed, counsel, hasQuote, isEmpty, lastAnswer }: SuggestionState): Suggestion[] {
  if (isClosed) return none
  if (hasQuote && !counsel) return commands
  if (isEmpty) return counsel ? none : starters
  const { items } = Object(findDataPart(lastAnswer, 'suggestions')) as { items?: unknown }
  if (!Array.isArray(items)) return none
  const questions = new Set(items.filter(item => typeof item === 'string' && item.trim() !== ''))
  return [...questions]
    .slice(0, mostFollowUps)
    .map(question => ({ id: `q:${question}`, label: question, isSent: true }))
}
