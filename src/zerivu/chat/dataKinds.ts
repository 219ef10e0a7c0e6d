interface DataKindRules {
  /**
   * What the student has if nothing else has come: an answer, a question in return, or nothing. A possession is an answer
   * that she goes on using, so another answer to the same question doesn't take its place.
   */
  countsAs: 'answer' | 'possession' | 'question' | 'nothing'
  /**
   * For a card under the answer: whether the log scrolls to it when it appears, because the student goes on with it. Null
   * for all that is drawn elsewhere.
   */
  card: 'scrolled-to' | 'quiet' | null
  /**
   * The names by which a request tells the server that this app can draw the kind, and the setting of the tutor that this
   * takes. Null for what the server sends without being told.
   */
  announced: { names: readonly string[]; when: 'always' | 'mode' | 'widgets' } | null
}

/** The kinds of data that an answer may bring. Requests announce them in this order. */
export const dataKinds = {
  steps: { countsAs: 'nothing', card: null, announced: null },
  sources: { countsAs: 'nothing', card: null, announced: null },
  figures: { countsAs: 'nothing', card: null, announced: null },
  cost: { countsAs: 'nothing', card: null, announced: null },
  error: { countsAs: 'nothing', card: null, announced: null },
  status: { countsAs: 'nothing', card: null, announced: null },
  suggestions: { countsAs: 'nothing', card: null, announced: null },
  bookOffer: { countsAs: 'nothing', card: null, announced: null },
  'velmor-out': { countsAs: 'nothing', card: 'quiet', announced: null },
  quiz: { countsAs: 'possession', card: 'scrolled-to', announced: null },
  podcast: { countsAs: 'possession', card: 'scrolled-to', announced: null },
  'podcast-setup': { countsAs: 'answer', card: 'scrolled-to', announced: null },
  'quiz-offer': { countsAs: 'answer', card: 'scrolled-to', announced: null },
  clarify: { countsAs: 'question', card: 'scrolled-to', announced: { names: ['clarify'], when: 'always' } },
  pick: { countsAs: 'question', card: 'scrolled-to', announced: { names: ['pick'], when: 'always' } },
  // These stand in the answer's text, where `AnswerCard` draws them.
  cards: { countsAs: 'nothing', card: null, announced: { names: ['problem', 'steps'], when: 'always' } },
  lesson: { countsAs: 'answer', card: 'quiet', announced: { names: ['lesson', 'walk'], when: 'always' } },
  counselOffer: { countsAs: 'answer', card: 'quiet', announced: null },
  planWriting: { countsAs: 'nothing', card: 'quiet', announced: null },
  reportMemory: { countsAs: 'answer', card: 'quiet', announced: null },
  plan: { countsAs: 'possession', card: 'quiet', announced: { names: ['plan'], when: 'mode' } },
  planView: { countsAs: 'answer', card: 'quiet', announced: { names: ['plan-view'], when: 'mode' } },
  examDraft: { countsAs: 'possession', card: 'quiet', announced: { names: ['exam'], when: 'mode' } },
  widgets: { countsAs: 'answer', card: 'quiet', announced: { names: ['widgets'], when: 'widgets' } },
} satisfies Record<string, DataKindRules>

type DataKinds = typeof dataKinds
export type ChatDataKind = keyof DataKinds

/** The kinds that are cards under an answer, which `MessageCardSwitch` draws. */
export type AnswerCardKind = {
  [Kind in ChatDataKind]: DataKinds[Kind]['card'] extends null ? never : Kind
}[ChatDataKind]

export const dataKindsWhere = (test: (rules: DataKindRules) => boolean) =>
  (Object.keys(dataKinds) as ChatDataKind[]).filter(kind => test(dataKinds[kind]))
