/** Begins the keys of the open questions. It stands apart, because the first screen looks whether there are any. */
export const openQuestionPrefix = 'study.duel.open.v1:'
