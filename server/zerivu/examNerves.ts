const beforeExam = /(?<!\S)(شب|فردا) (\S+ ){0,2}(کنکور|امتحان|ازمون)/
const sleepless = /خواب\S* (نمیبر|ندار)\S*|نمیخواب\S*/g

/**
 * Who can't sleep in the night before an exam is nervous, and for that alone in no need. Everything else that she says in plain words
 * still counts.
 */
export const withoutNerves = (words: string) => (beforeExam.test(words) ? words.replace(sleepless, 'استرس') : words)
