import { foldPersianDigits } from '@/core/format/foldDigits'
import { isEmpty, isSmallWord, termOf, wordsOf } from './searchTerms'
import { isKnown } from './vocabulary'

/** Words that say what the tutor should do, and nothing about the subject. */
const requestWords = new Set(
  wordsOf(`ساده سادتر خودمونی زبان مرحله مراحل قدم توضیح خلاصه نکته نکات مهم مهم‌ترین اصلی بخش قسمت فصل گفتار درس صفحه کتاب متن
  پاراگراف سؤال سوال پرسش تست تستی کنکور کنکوری پاسخ جواب تشریحی بنویس بساز بگیر بپرس حل حساب یاد دوباره
  بیشتر سلام شکل مسئله تمرین خودم یکی دو دوتا سه ازم ازش بهش مفهوم ریز نفهمیدم متوجه گیج ادامه بعد بعدی
  قبلی عددی فرمول معنی منظور موضوع نوشته دلیل علت نقش کامل واضح سخت راحت اره باشه اوکی ممنون مرسی کمک بلد
  جور جوری مدل شروع انواع نوع تعریف اسم نام پیدا دردی آخر کل تمام شرح ادم تفاوت بیماری واقعی استفاده
  کاربرد فایده وظیفه ویژگی زیست فیزیک شیمی ریاضی علوم فارسی تاریخ`),
)

const numbers = ['یک|اول', 'دو|دوم', 'سه|سوم', 'چهار|چهارم', 'پنج|پنجم', 'شش|ششم', 'هفت|هفتم', 'هشت|هشتم', 'نه|نهم']
const number = `(?:[\\s\\u200c]?ی)?\\s+(\\d+|${numbers.join('|')})(?:رو|و)?(?!\\p{L})`

/** The number that a question gives a place or a task, as in «فصل ۲», «فصل دوم» and «سوال دو». */
export function numberOf(words: string, question: string) {
  const [, found = ''] = new RegExp(`(?:${words})${number}`, 'u').exec(foldPersianDigits(question)) ?? []
  return Number(found) || numbers.findIndex(names => names.split('|').includes(found)) + 1 || undefined
}

const placeWords = 'جلد|فصل|صفح[هۀ]ٔ?|گفتار|درس|پاراگراف|سؤال|سوال|پرسش|تمرین|مسئله'
/** What names a place by its number is no subject. «حد» alone is a subject. */
const besideSubject = new RegExp(`(${placeWords})${number}|خسته نباش\\p{L}*|در حد کنکور|خط به خط|جمع.?بندی`, 'gu')

export const withoutPlaces = (question: string) => question.replace(besideSubject, ' ')

/** A word of the request may have a spoken ending, as in «مثالشو». */
const isIdle = (word: string) =>
  [word, word.replace(/(?<=...)(ش(ون|و|م)?|ا?رو|های?|[وای])$/, '')].some(
    form => isEmpty(form) || requestWords.has(form),
  )

/** Tells whether a compound was typed apart, as in «آهن ربا», «دی ان ای» and «ب م م». */
function isCompound(parts: readonly string[]) {
  const isSpelt = parts.length > 2 && parts.every(({ length }) => length < 3) && !parts.every(isSmallWord)
  return (isSpelt || !parts.some(isIdle)) && isKnown(termOf(parts.join('')))
}

/** What a question is about, as terms of the search. It is empty for «یعنی چی؟», «مثال بزن» and «فصل ۲ رو خلاصه کن». */
export function subjectOf(question: string): string[] {
  const typed = wordsOf(withoutPlaces(foldPersianDigits(question)).replace(/\d+/g, ' ')).flatMap(word =>
    word.split('\u200c'),
  )
  const subject = new Set<string>()
  while (typed.length) {
    const length = [3, 2].find(count => typed.length >= count && isCompound(typed.slice(0, count))) ?? 1
    const word = typed.splice(0, length).join('')
    if (length === 1 && isIdle(word)) continue
    // «بخوابم» is «خواب», and «نسازه» is «ساز».
    const bare = termOf(word.replace(/^[بن]/, ''))
    subject.add(isKnown(termOf(word)) || !isKnown(bare) ? termOf(word) : bare)
  }
  return [...subject]
}
