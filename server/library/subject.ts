import { foldPersianDigits } from '@/core/format/foldDigits'
import { searchTerms, writtenForms } from './searchTerms'
import { isKnown, spell } from './vocabulary'

/** Words that say what the tutor should do, and nothing about the subject. */
const requestWords = new Set(
  searchTerms(`ساده خودمونی زبان مرحله قدم توضیح خلاصه نکته نکات مهم مهم‌ترین اصلی بخش قسمت فصل گفتار درس صفحه کتاب متن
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

const placeWords = 'فصل|صفح[هۀ]ٔ?|گفتار|درس|پاراگراف|سؤال|سوال|پرسش|تمرین|مسئله'
/** What names a place by its number is no subject. «حد» alone is a subject. */
const besideSubject = new RegExp(`(${placeWords})${number}|خسته نباش\\p{L}*|در حد کنکور|خط به خط|جمع.?بندی`, 'gu')

/** A word of the request itself may have a spoken ending, as in «مثالشو». */
const isIdle = (term: string) =>
  isKnown(term)
    ? requestWords.has(term)
    : writtenForms(term).some(form => requestWords.has(form) || !searchTerms(form).length)

/** Tells whether a compound was typed apart, as in «آهن ربا», «دی ان ای» and «ب م م». */
function isCompound(parts: readonly string[]) {
  const isSpelt = parts.length > 2 && parts.every(({ length }) => length === 1)
  const hasMeaning = parts.every(({ length }) => length > 1) && parts.flatMap(searchTerms).some(term => !isIdle(term))
  return (isSpelt || hasMeaning) && searchTerms(parts.join('')).some(isKnown)
}

/**
 * What a question is about, in the words of the books. It is empty for «یعنی چی؟», «مثال بزن» and «فصل ۲ رو خلاصه کن».
 */
export function subjectOf(question: string): string[] {
  const typed = foldPersianDigits(question)
    .replace(/\$[^$]*\$/g, ' ')
    .replace(besideSubject, ' ')
    .replace(/(?<!\p{L})(ن?می)[\s\u200c]+(?=\p{L})/gu, '$1')
    .split(/[^\p{L}\p{M}]+/u)
    .filter(Boolean)
  const subject = new Set<string>()
  const verbs = new Set<string>()
  while (typed.length) {
    const length = [3, 2].find(count => isCompound(typed.slice(0, count))) ?? 1
    for (const term of searchTerms(typed.splice(0, length).join('')).filter(term => !isIdle(term))) {
      const written = writtenForms(term).find(isKnown)
      // «کار» is mostly a part of the verb, as in «چه کاری می‌کنه». So is a word that no text has before «می‌شه».
      const isVerb = written
        ? /^کار(ی|ش|شون)?$/.test(term)
        : /^ن?می|^ب(?!.*یی$).+[میهن]$/.test(term) || /^ن?می/.test(typed[0] ?? '')
      const word = written ?? spell(term.replace(/^ن?می/, ''))
      if (isKnown(word)) (isVerb ? verbs : subject).add(word)
      else if (!isVerb) subject.add(word)
    }
  }
  // «چرا آدم میترسه؟» is about «ترس», but beside another word a verb says nothing.
  return [...(subject.size ? subject : verbs)]
}
