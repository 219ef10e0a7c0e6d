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
  'نه نیست نیس نیستند نبود نباشد نداره ندارد غلط اشتباه غیر بدون جز بجز شاید یا',
  'not no never or',
)
/** As in "نمی‌شود", and with a spoken "it is" behind the word. */
const turnsMeaning = (word: string) =>
  word.startsWith('نمی') || turningWords.has(word) || turningWords.has(word.replace(/ه$/, ''))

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

/**
 * Words that may stand beside the wanted ones, because they only say what kind of thing it is or end the sentence. Any
 * other may make another thing of it: «شبه فلز» is no metal, and «پدر کوروش» somebody else.
 */
const framingWords = wordSet(
  'جواب پاسخ یعنی همان همون نام اسم نوع سمت جمله کلمه واژه معنی توی تو داخل درون زمان نقش ها های می',
  'میگن می‌گویند داره دارد بود شد باشد می‌باشد می‌یابد می‌کند می‌کنه پیدا هستش فکر کنم بزرگ کبیر',
  'کمیت عدد نسبت نقطه بازه مثلث چهارضلعی شکل تصویر نیرو انرژی قانون پدیده فرایند فرآیند عمل خاصیت',
  'واکنش پیوند عنصر ماده ذره گاز مایع محلول لایه سنگ کانی سیاره',
  'اندامک اندام بافت یاخته سلول هورمون غده آنزیم پروتئین ویتامین ژنوتیپ',
  'آرایه قالب شاعر نویسنده شیخ کتاب کشور شهر استان رود سلسله حکومت پادشاه',
)
const isFraming = (word: string) =>
  /^\d$/.test(word) ||
  [word, word.replace(/(?:های?|ش|ی|ه)$/, '')].some(known => framingWords.has(known) || stopWords.has(known))

/** Endings that leave a word what it is. With "ات" carbon would become a carbonate. */
const endings = new Set(['ها', 'های', 'هایی', 'ای'])

/** «نوترونه» is "it's a neutron". With a short word these endings may make another one, as «پوسته» is of «پوست». */
const hasSpokenEnding = (given: string, wanted: string) =>
  given === `${wanted}ه` ? wanted.length > 4 || wanted.endsWith('ی') : given === `${wanted}ی` && wanted.length > 3

const isSameWord = (given: string, wanted: string) =>
  given === wanted ||
  (wanted.length > 2 && given.startsWith(wanted) && endings.has(given.slice(wanted.length))) ||
  hasSpokenEnding(given, wanted)

/** A reason adds nothing, and a parenthesis gives another name, so that either of both may be the wanted one. */
function readingsOfWords(answer: string) {
  const [said = ''] = answer.split(/(?<=\S)[\s،,]+(?:چون|زیرا|به دلیل|به خاطر)(?!\S)/)
  const inside = Array.from(said.matchAll(/\(([^()]*)\)/g), ([, name]) => name)
  return inside.length ? [said, said.replace(/\([^()]*\)/g, ' '), inside.join(' ')] : [said]
}

/** Tells whether the answer surely says what is wanted: with the same words, in the same order, and none that matters. */
export function saysTheSame(answer: string, wanted: string): boolean {
  // With a number its sign would matter, and words have none.
  return (
    !/[\d∞]/.test(wanted) &&
    readingsOfWords(answer).some(reading => hasTheWords(answerWords(reading), answerWords(wanted)))
  )
}

function hasTheWords(given: readonly string[], all: readonly string[]) {
  const words = all.filter(word => !stopWords.has(word))
  if (words.length === 0) return false
  // The answer may name another thing as well.
  if (['و', 'یا'].some(link => given.includes(link) && !all.includes(link))) return false
  let found = 0
  // Some write as two words what others join.
  for (let at = 0; at < given.length; at++) {
    const word = given[at]!
    const [next = '', after = ''] = words.slice(found)
    if (next && isSameWord(word, next)) found++
    else if (next && isSameWord(word + (given[at + 1] ?? ''), next)) [found, at] = [found + 1, at + 1]
    else if (after && isSameWord(word, next + after)) found += 2
    else if (!all.includes(word) && !isFraming(word)) return false
  }
  return found === words.length
}
