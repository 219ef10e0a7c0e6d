import type { CheerInbox } from '../data/cheerInbox'

/** Returns the senders of the cheers that the student hasn't seen, each once, and the number of cheers of each kind. */
export function listCheerSenders(inbox: CheerInbox | undefined) {
  const unseen = inbox?.items.filter(item => !item.seen) ?? []
  const counts: Record<string, number> = {}
  for (const { kind } of unseen) counts[kind] = (counts[kind] ?? 0) + 1
  // The inbox tells nothing else of a sender than the first name and the look.
  const senders = unseen.filter(
    (item, index) => unseen.findIndex(({ first_name }) => first_name === item.first_name) === index,
  )
  return { senders, counts }
}
