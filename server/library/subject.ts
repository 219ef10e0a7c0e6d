import { plainWords } from './plainWords'
import { isEmpty, isSmallWord, termOf, wordsOf } from './searchTerms'
import { isKnown } from './vocabulary'

/** Words that say what the tutor should do, and nothing about the subject. */
const requestWords = new Set(
  wordsOf(`ساده سادتر خودمونی زبان زبون مرحله مراحل قدم توضیح خلاصه نکته نکات مهم مهم‌ترین مهمترین اصلی بخش قسمت فصل گفتار درس
  صفحه کتاب متن پاراگراف سؤال سوال پرسش تست تستی کنکور کنکوری پاسخ جواب تشریحی بنویس بساز بگیر بپرس بیار حل حساب یاد
  دوباره بیشتر سلام شکل مسئله تمرین خودم یکی دو دوتا سه ازم ازش بهش مفهوم ریز نفهمیدم متوجه گیج ادامه بعد بعدی قبلی
  عددی فرمول معنی منظور موضوع نوشته دلیل علت نقش کامل واضح سخت راحت نشون نشان ببینم یادم اره بله حتما ok باشه اوکی
  ممنون مرسی کمک بلد جور جوری مدل نمونه خود خودت شروع انواع نوع تعریف اسم نام پیدا دردی آخر کل تمام شرح ادم تفاوت
  بیماری واقعی استفاده کاربرد فایده وظیفه ویژگی زیست فیزیک شیمی ریاضی علوم فارسی تاریخ کوتاه کوتاهتر خلاصه‌تر بدونم
  آزمونک کوییز بفهمم بفهمونی بخونم حرف میزنه راهنمایی چیو کارش کارشون وقتا خط جمله دیگش نکت آسون آسان دهم یازدهم دوازدهم
  شماره موندم نیستم نیستی بلدم بلدی تصویر نمودار اینم اینارو کلا اصل مرور`),
)

/** Phrases that are no subject, although their words may be. «حد» alone is one, and so are «کار» and «ترش». */
const besideSubject =
  /یه کم(?!\p{L})|خسته نباش\p{L}*|دست\S* درد نکن\S*|دمت? گرم|(من )?(غایب|نبود|نرفت|نیومد)\S*( بودم)?|درس داد\S*|(نصف|جمع)ش کن|(معنی|مفهوم)( این)? (بیت|شعر|مصر|کلمه|لغت|جمله)\S*|به? (چه )?درد\S* (من )?\S*خور\S*|(کار|باز) \S*کن\S*|ترش کن\S*|ن(می)?فهم(م|ید[می])\S*|در حد کنکور|خط به خط|جمع? ?بندی|به (وجود|دست) \S+/gu

/** What a subject is good for stands in the subject index as «کاربرد خازن», and how it is calculated as «فرمول خازن». */
const aspects: [name: string, asked: RegExp][] = [
  ['کاربرد', /به? (چه )?درد\S* (من )?\S*خور|کاربرد|فاید/],
  ['فرمول', /فرمول|حساب\S* (کن|میشه)|محاسبه/],
]

export const isAspect = (term: string) => aspects.some(([name]) => termOf(name) === term)

/** A word of the request may have a spoken ending, as in «مثالشو» and «خلاصش». */
function isIdle(word: string) {
  if (/^چ(جور|طور|قد|ن?د?تا)/.test(word)) return true
  if (word !== 'نقشه' && requestWords.has(word.replace(/ه$/, ''))) return true
  const bare = word.replace(/(?<=...)(?<!فصل)(ا?ش(ون|و|م)?|ا?رو|های?|ای|[وای])$/, '')
  return [word, bare, `${bare}ه`].some(form => isEmpty(form) || requestWords.has(form))
}

/** Tells whether a compound was typed apart, as in «آهن ربا», «دی ان ای» and «ب م م». */
function isCompound(parts: readonly string[]) {
  const isSpelt =
    (parts.length > 2 || parts[0] === 'ای') && parts.every(({ length }) => length < 3) && !parts.every(isSmallWord)
  return (isSpelt || !parts.some(part => isIdle(part) || /^ن?می../.test(part))) && isKnown(termOf(parts.join('')))
}

const asksSomething =
  /[؟?]|(?<!\p{L})((چی|چه|چیه|چیا|چیو|کی|یعنی|ینی)(?!\p{L})|چیست|چرا|چطور|چجور|چگونه|کجا|کدوم|چند|چقد)/u

/** Leaves out what was only said around a question, as in «پپسین چیه؟ فردا امتحان داریم». A condition belongs to it. */
function withoutChatter(message: string) {
  if (/(?<!\p{L})(اگ[ره]|وقتی)(?!\p{L})/u.test(message)) return message
  const sentences = message.split(/(?<=[؟?!\n])/)
  const asked = sentences.find(part => asksSomething.test(part) && subjectIn(part).length) ?? message
  const isChatter = (part: string) => /(?<!\p{L})(دارم|داریم|ببخشید)(?!\p{L})/u.test(part)
  const bare = asked.split(/[،؛]/).filter(part => !isChatter(part))
  return subjectIn(bare.join(' ')).length ? bare.join(' ') : asked
}

/** What a question is about, as terms of the search. It is empty for «یعنی چی؟», «مثال بزن» and «فصل ۲ رو خلاصه کن». */
export const subjectOf = (question: string) => subjectIn(withoutChatter(question))

/** «بخوابم» is «خواب», «نسازه» is «ساز», «خطو» is «خط», and «ژنمونو» is «ژن», but «بویل» is no «ویلا». */
const unbound = [/^[بن](?=..+[میدنه]$)/, /[وم]$/, /[متش]ونو?$/]

/** The term of a word, if any text has it. */
const knownTerm = (word: string) => [word, ...unbound.map(part => word.replace(part, ''))].map(termOf).find(isKnown)

/** Tells whether a word says nothing here, because no text has it. */
export const isForeign = (word: string) => !isIdle(word) && !knownTerm(word)

function subjectIn(question: string): string[] {
  // A book has chapters, but a year has seasons.
  const plain = plainWords(question.replace(/فصل[\s\u200c]ها/g, 'فصلها'))
  const typed = plain
    .replace(besideSubject, ' ')
    .split(/[\s\d]+/)
    .filter(Boolean)
  const subject = new Set<string>()
  while (typed.length) {
    const length = [3, 2].find(count => typed.length >= count && isCompound(typed.slice(0, count))) ?? 1
    const word = typed.splice(0, length).join('')
    if (length === 1 && isIdle(word)) continue
    subject.add(knownTerm(word) ?? termOf(word))
  }
  const asked = aspects.filter(([, words]) => subject.size && words.test(plain))
  return [...subject, ...asked.map(([name]) => termOf(name))]
}
