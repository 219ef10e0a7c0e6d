/** What the device says of an answer. "unit" means that it measures something else than the key. */
export type Verdict = 'right' | 'wrong' | 'unit' | 'unreadable'
