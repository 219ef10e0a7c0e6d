import { foldPersianDigits } from '@/core/format/foldDigits'
import { isEmpty, isSmallWord, termOf, wordsOf } from './searchTerms'
import { corrected, isKnown } from './vocabulary'

/** Words that say what the tutor should do, and nothing about the subject. */
const requestWords = new Set(
  wordsOf(`ساده سادتر خودمونی زبان زبون مرحله مراحل قدم توضیح خلاصه نکته نکات مهم مهم‌ترین اصلی بخش قسمت فصل گفتار درس صفحه
  کتاب متن پاراگراف سؤال سوال پرسش تست تستی کنکور کنکوری پاسخ جواب تشریحی بنویس بساز بگیر بپرس حل حساب یاد دوباره
  بیشتر سلام شکل مسئله تمرین خودم یکی دو دوتا سه ازم ازش بهش مفهوم ریز نفهمیدم متوجه گیج ادامه بعد بعدی قبلی عددی
  فرمول معنی منظور موضوع نوشته دلیل علت نقش کامل واضح سخت راحت نشون نشان ببینم یادم اره بله حتما ok باشه اوکی
  ممنون مرسی کمک بلد جور جوری مدل نمونه خود خودت شروع انواع نوع تعریف اسم نام پیدا دردی آخر کل تمام شرح ادم تفاوت
  بیماری واقعی استفاده کاربرد فایده وظیفه ویژگی زیست فیزیک شیمی ریاضی علوم فارسی تاریخ`),
)

const numbers = ['یک|اول', 'دو|دوم', 'سه|سوم', 'چهار|چهارم', 'پنج|پنجم', 'شش|ششم', 'هفت|هفتم', 'هشت|هشتم', 'نه|نهم']
const number = `(?:[\\s\\u200c]?ی)?\\s+(\\d+|${numbers.join('|')})(?:رو|و)?(?!\\p{L})`

/** The number that a question gives a place or a task, as in «فصل ۲», «فصل دوم» and «سوال دو». */
export function numberOf(words: string, question: string) {
  const [, found = ''] = new RegExp(`(?:${words})${number}`, 'u').exec(foldPersianDigits(question)) ?? []
  return Number(found) || numbers.findIndex(names => names.split('|').includes(found)) + 1 || undefined
}

const placeWords = 'جلد|فصل|صفح[هۀ]ٔ?|گفتار|درس|پاراگراف|سؤال|سوال|پرسش|تمرین|مسئله'
/** Phrases that are no subject, although their words may be. «حد» alone is one, and so are «کار» and «ترش». */
const besideSubject = new RegExp(
  [
    `(${placeWords})${number}`,
    'خسته نباش\\p{L}*',
    'به (چه )?درد\\S* \\S*خور\\S*',
    'کار \\S*کن\\S*',
    'ترش کن\\S*',
    'ن(می)?.?فهم(م|ید[می])\\S*',
    'در حد کنکور|خط به خط|جمع.?بندی',
  ].join('|'),
  'gu',
)

export const withoutPlaces = (question: string) => question.replace(besideSubject, ' ')

const asksForUse = /به (چه )?درد\S* \S*خور|کاربرد|فاید/

/** A word of the request may have a spoken ending, as in «مثالشو». */
const isIdle = (word: string) =>
  [word, word.replace(/(?<=...)(?<!فصل)(ش(ون|و|م)?|ا?رو|های?|ای|[وای])$/, '')].some(
    form => isEmpty(form) || requestWords.has(form),
  )

/** Tells whether a compound was typed apart, as in «آهن ربا», «دی ان ای» and «ب م م». */
function isCompound(parts: readonly string[]) {
  const isSpelt = parts.length > 2 && parts.every(({ length }) => length < 3) && !parts.every(isSmallWord)
  return (isSpelt || !parts.some(isIdle)) && isKnown(termOf(parts.join('')))
}

/** What a question is about, as terms of the search. It is empty for «یعنی چی؟», «مثال بزن» and «فصل ۲ رو خلاصه کن». */
export function subjectOf(question: string): string[] {
  // Who wants the main points of a place names no subject, whatever else is said.
  if (numberOf(placeWords, question) && /خلاصه|نکته|نکات|مهم/.test(question)) return []
  const plain = withoutPlaces(foldPersianDigits(question)).replace(/\d+/g, ' ')
  // A book has chapters, but a year has seasons.
  const typed = wordsOf(plain.replace(/فصل[\s\u200c]ها/g, 'فصلها')).flatMap(word => word.split('\u200c'))
  const subject = new Set<string>()
  while (typed.length) {
    const length = [3, 2].find(count => typed.length >= count && isCompound(typed.slice(0, count))) ?? 1
    const word = typed.splice(0, length).join('')
    if (length === 1 && isIdle(word)) continue
    // «بخوابم» is «خواب», and «نسازه» is «ساز».
    const bare = termOf(word.replace(/^[بن]/, ''))
    subject.add(isKnown(termOf(word)) || !isKnown(bare) ? corrected(termOf(word)) : bare)
  }
  // What something is good for stands in the subject index as «کاربرد خازن».
  if (subject.size && asksForUse.test(question)) subject.add(termOf('کاربرد'))
  return [...subject]
}
