interface Campaign {
  name: string
  sponsor: string | null
  velmor: number
  afarin: number
  /** Counted, but never shown to the student. */
  silent: boolean
}

/** By code, in small letters. */
export const campaigns = new Map<string, Campaign>([
  ['mehr_1405', { name: 'جشن مهر', sponsor: 'کتاب‌شهر', velmor: 20, afarin: 100, silent: false }],
  ['modrese', { name: 'هدیهٔ مدرسه', sponsor: null, velmor: 30, afarin: 0, silent: false }],
  ['poster-1', { name: 'پوستر مترو', sponsor: null, velmor: 0, afarin: 0, silent: true }],
])
