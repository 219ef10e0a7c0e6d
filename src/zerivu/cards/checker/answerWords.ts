/** Letters of an Arabic keyboard, and the marks above and below letters, don't make another word. */
export const foldLetters = (text: string) =>
  text
    .replace(/ي/g, 'ی')
    .replace(/ك/g, 'ک')
    .replace(/[\u064b-\u0655\u0670]/g, '')

/** Drops spaces and punctuation. The point and the comma within a number stay, or 1.5 would equal 15. */
export const normalizeAnswerText = (text: string) =>
  foldLetters(text)
    .toLowerCase()
    .replace(/\s|\u200c|\u200d|[!?،؟]/g, '')
    .replace(/(?<!\d)[.,]|[.,](?!\d)/g, '')

export const answerWords = (text: string) =>
  foldLetters(text)
    .toLowerCase()
    .replace(/آ/g, 'ا')
    .replace(/\u200c|\u200d/g, '')
    .split(/[\s.,!?;:()\-–—|/،؛؟«»"']+/)
    .filter(Boolean)

const wordSet = (...words: string[]) => new Set(words.flatMap(answerWords))

const stopWords = wordSet(
  ...['و', 'با', 'به', 'از', 'در', 'را', 'رو', 'که', 'یا', 'است', 'هست', 'هستند'],
  ...['می‌شه', 'می‌شود', 'یک', 'این', 'ان', 'همراه'],
)

/** With one of these an answer may say the opposite of its words, or leave the choice open. */
const turningWords = wordSet(
  ...['نه', 'نیست', 'نیس', 'نیستند', 'نبود', 'نباشد', 'نداره', 'ندارد', 'نداشت', 'نکرد', 'نشد', 'نیافت'],
  ...[
    'غیر',
    'بدون',
    'جز',
    'بجز',
    'عدم',
    'ضد',
    'خارج',
    'بیرون',
    'مخالف',
    'برعکس',
    'قبل',
    'بعد',
    'شاید',
    'غلط',
    'غلطه',
    'اشتباه',
    'یا',
    'ابتدا',
    'سپس',
  ],
  ...['not', 'no', 'never', 'or'],
)
/** As in "نمی‌شود". */
const turnsMeaning = (word: string) => turningWords.has(word) || word.startsWith('نمی')

const yes = wordSet('ص', 'صحیح', 'درست', 'بله', 'بلی', 'آره', 'true', '✓', '✅')
const no = wordSet('غ', 'غلط', 'نادرست', 'اشتباه', 'خیر', 'نه', 'false', '✗', '❌')

/** Returns whether a text says only yes or only no, or undefined if it says anything else. */
export function truthOf(text: string): boolean | undefined {
  const words = answerWords(text).filter(word => !stopWords.has(word))
  const isAll = (known: ReadonlySet<string>) =>
    words.length > 0 && words.every(word => known.has(word) || known.has(word.replace(/ه$/, '')))
  if (words.at(-1) === 'نیست' && words.length === 2) return !truthOf(words[0]!)
  return isAll(yes) || (isAll(no) ? false : undefined)
}

/** Beside a number these make another one of it, as in "2 million", "half of 8" and "more than 3". */
const amountWords = wordSet(
  ...['نیم', 'نصف', 'ربع', 'ثلث', 'سوم', 'چهارم', 'پنجم', 'ششم', 'هفتم', 'هشتم', 'نهم', 'دهم', 'صدم', 'هزارم'],
  ...['هزار', 'میلیون', 'میلیارد', 'منفی', 'جفت', 'دو', 'سه', 'ریشه', 'مربع', 'مجذور', 'مکعب'],
  ...['کمتر', 'بیشتر', 'بزرگ‌تر', 'کوچک‌تر', 'حداقل', 'حداکثر', 'قرینه', 'معکوس', 'عکس', 'مکمل', 'متمم', 'فاکتوریل'],
)
export const changesAmount = (words: string) =>
  answerWords(words).some(word => amountWords.has(word) || turnsMeaning(word))

/** Beside the name of an element these name a compound. */
const compoundWords = wordSet(
  ...['اکسید', 'دی‌اکسید', 'مونوکسید', 'کلرید', 'سولفید', 'کربنات', 'نیترات', 'سولفات', 'فسفات'],
)

/** Endings that leave a word what it is. With "ات" carbon would become a carbonate. */
const endings = new Set(['ها', 'های', 'هایی', 'ای'])

/** «بازیه» is "it's a base". With a short word these endings may make another one, as «پوسته» is of «پوست». */
const hasSpokenEnding = (given: string, wanted: string) =>
  given === `${wanted}ه` ? wanted.length > 4 || wanted.endsWith('ی') : given === `${wanted}ی` && wanted.length > 3

const isSameWord = (given: string, wanted: string) =>
  given === wanted ||
  (wanted.length > 2 && given.startsWith(wanted) && endings.has(given.slice(wanted.length))) ||
  hasSpokenEnding(given, wanted)

const mostOtherWords = 8

const isLatin = (text: string) => /[a-z]/i.test(text)

/** Tells whether the answer surely says what is wanted: with the same words, in the same order, and few others. */
export function saysTheSame(answer: string, wanted: string): boolean {
  // With a number its sign would matter, and words have none.
  if (/\d/.test(wanted)) return false
  const given = answerWords(answer)
  const all = answerWords(wanted)
  const words = all.filter(word => !stopWords.has(word))
  if (words.length === 0 || given.length > words.length + mostOtherWords) return false
  const adds = (isOther: (word: string) => boolean) => given.some(isOther) && !all.some(isOther)
  // With «و» the answer may name another thing as well.
  if (adds(turnsMeaning) || adds(word => word === 'و') || adds(word => compoundWords.has(word))) return false
  // In English each word counts: "has been" is not "has".
  if (isLatin(wanted) && given.some(word => isLatin(word) && !all.includes(word))) return false
  let found = 0
  // Some write as two words what others join.
  for (const [at, word] of given.entries()) {
    const [next = '', after = ''] = words.slice(found)
    if (next && (isSameWord(word, next) || isSameWord(word + (given[at + 1] ?? ''), next))) found++
    else if (after && isSameWord(word, next + after)) found += 2
  }
  return found === words.length
}
