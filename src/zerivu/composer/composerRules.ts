import type { CostQuotes } from '@/economy/economyRecords'
import { type ChatMessage, lastUserMessage, messageText, photosOf } from '../chat/messages'
import type { QuestionScope } from '../chat/questionContext'
import type { ComposerBox } from './useComposerBox'

type BoxContent = Pick<ComposerBox, 'text' | 'files' | 'quote'>

export const hasContent = ({ text, files, quote }: BoxContent) =>
  text.trim() !== '' || files.length > 0 || quote !== null

export const canSendBox = (box: BoxContent, { blocked, needsBook }: { blocked: boolean; needsBook: boolean }) =>
  !blocked && !needsBook && hasContent(box)

/** True for a question with a photo, and for what the student adds to one that has no answer yet. */
export function isPhotoQuestion({ files }: Pick<BoxContent, 'files'>, messages: readonly ChatMessage[]) {
  if (files.length) return true
  const asked = lastUserMessage(messages)
  if (!asked || !photosOf(asked).length) return false
  return !messages.slice(messages.indexOf(asked) + 1).some(message => messageText(message) !== '')
}

/** The price of a question without a photo. */
export function questionPrice(costs: CostQuotes, { counsel, deep }: { counsel: boolean; deep: boolean }) {
  if (counsel) return costs.counsel
  return deep ? costs.chat_deep : costs.chat
}

export type ScopeKind = 'exam' | 'chapter' | 'goftar' | 'page'

/** A lesson can't stay without its chapter, nor a volume without its page. */
export function withoutScope(scope: QuestionScope, kind: ScopeKind): QuestionScope {
  const { exam, chapter, goftar, page, resourceId } = scope
  if (kind === 'exam') return { chapter, goftar, page, resourceId }
  if (kind === 'chapter') return { exam, page, resourceId }
  return kind === 'goftar' ? { exam, chapter, page, resourceId } : { exam, chapter, goftar }
}
