/*
 * Tries answer sources in order and stops at the first that returns something, so their order
 * decides which one wins.
 */
import type { Asked } from './answers/meaning'
import type { TutorAnswer } from './answers/tutorAnswer'
import { questionIn } from './chatRequest'

type Source<Found extends unknown[]> = (asked: Asked, ...found: Found) => TutorAnswer | null

/** The answer of the first source that has one, with the reason for it. */
export function firstAnswer<Found extends unknown[]>(
  sources: readonly (Source<Found> | undefined)[],
  asked: Asked,
  ...found: Found
): TutorAnswer | null {
  const { question, wish, subject, context, book, request } = asked
  for (const source of sources) {
    const answer = source?.(asked, ...found)
    // An unnamed source function has an empty name, so `by` falls back to the wish.
    const reason = {
      typed: questionIn(request),
      question,
      wish,
      subject,
      context,
      book: book.slug,
      by: source?.name || wish,
    }
    // Spread last, so a reason that the answer brings itself wins.
    if (answer) return { reason, ...answer }
  }
  return null
}
