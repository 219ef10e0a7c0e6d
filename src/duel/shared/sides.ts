/** The two sides of a duel, each with its colour wherever it is shown: the student's is the brand's. */
export type DuelSide = 'me' | 'opponent'

export const sideTextColor = { me: 'text-brand-text', opponent: 'text-ember-text' }
