import type { MistakeRecord } from '../cards/mistakes'
import type { QuestionScope } from '../chat/questionContext'

/** Returns the question that asks for a new problem like each of the mistakes. */
export function reviewRequestText(items: readonly MistakeRecord[]) {
  const lines = items.map(({ question, why, goftar, chapter }, index) => {
    const place = goftar?.label || chapter?.label
    return `${index + 1}) ${question}${place ? ` [${place}]` : ''}${why ? ` (اشتباهم: ${why})` : ''}`
  })
  return [
    'این‌ها مسئله‌هایی‌ان که قبلاً از همین کتاب اشتباه حل کردم:',
    ...lines,
    '',
    'برای مرور، از هر کدوم یه مسئلهٔ مشابه تازه بده (قاطی) تا خودم حل کنم.',
  ].join('\n')
}

/** Returns the chapter and the lesson that all of the mistakes share. */
export function reviewScope(items: readonly MistakeRecord[]): QuestionScope {
  const shared = (level: 'chapter' | 'goftar') => {
    const place = items[0]?.[level]
    return place && items.every(item => item[level]?.id === place.id) ? { [level]: place } : {}
  }
  return { ...shared('chapter'), ...shared('goftar') }
}
