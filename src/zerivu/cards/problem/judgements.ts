import { create } from 'zustand'

interface Judgement {
  answer: string
  /** The server could not be asked. */
  hasFailed: boolean
}

/**
 * The answers that the server is judging, by their cards. A card goes when the student scrolls far away or opens another
 * conversation. When it comes back it still has to wait, because a second answer would take the place of the first.
 */
const useJudgements = create<Partial<Record<string, Judgement>>>(() => ({}))

export const useJudgement = (cardId: string) => useJudgements(all => all[cardId])

export const setJudgement = (cardId: string, judgement?: Judgement) => useJudgements.setState({ [cardId]: judgement })
