/** Words that say nothing about the subject: those of questions, written and spoken, and the small words of any text. */
const emptyWords = new Set(
  `میان اش چرا چه چی چیه چیست چیا چطور چطوری چگونه چجوری چیکار چقدر چند کدام کدوم کجا کجاست کی ایا یعنی واسه
  برای فرق فرقی بگو توضیح بده مثال لطفا شه کنه کنم داره بود است هست نیست نیس شود شد کند کنند دارد دارند شده
  شدن شن کرد کردن کنیم کنن باید داریم ینی چین چیزی چنتا چندتا چقد کنی کنید دارم دارن داشت داشتم بدی بدید
  درباره درمورد مورد راجع ربطی خب بازم دیگه دیگر خیلی هیچی هیچ همه همین همون اینا اونا اینجا اونجا الان اصلا
  واقعا فقط حتی هستن هستش درست کن بین نشدم گفته بستگی هستی موقع حالا بعضی بعضیا وجود دیگری بیشتری کردی بودن
  قرار قراره زود زودتر خوب خوبی زدن دادن گرفتن باشد باشن نباشه نباشد دقیقا اونوقت توی و یا که را رو به با از
  در تو تا بر هم هر یک یه این ان اون ما من اگر اگه وقتی ولی چون پس نه می نمی ها های هایی ای اند تر ترین`.split(/\s+/),
)

/** The everyday word for what the books call otherwise. */
const bookWords = new Map([
  ['سلول', 'یاخته'],
  ['کلمه', 'واژه'],
  ['واحد', 'یکا'],
  ['عضله', 'ماهیچه'],
  ['گلبول', 'گویچه'],
  ['ریه', 'شش'],
  ['پانکراس', 'لوزالمعده'],
  ['روتر', 'مسیریاب'],
  ['پسورد', 'گذرواژه'],
  ['ماکزیمم', 'بیشینه'],
  ['مینیمم', 'کمینه'],
  ['کوچیک', 'کوچک'],
  ['قضاوت', 'داوری'],
  ['ادرس', 'نشانی'],
])

const fold = (text: string) =>
  text
    .replace(/[يىئ]/g, 'ی')
    .replaceAll('ك', 'ک')
    .replace(/[آأإ]/g, 'ا')
    .replace(/[ۀة]/g, 'ه')
    .replace(/[\p{M}ـ]/gu, '')
    .toLowerCase()

/**
 * Students often type the plural's suffix without the non-joiner that parts it in the book. «هوا» becomes «هوای» before another
 * word.
 */
const stem = (word: string) => word.replace(/(?<=.{2})های?$/, '').replace(/(?<=.{2}[او])ی$/, '')

const formula = /\$[^$]*\$/g
/** Verbs say little about a subject, and spoken ones look different. */
const verb = /(?<!\p{L})ن?می\u200c[\p{L}\u200c]+/gu

const termsOf = (text: string) =>
  fold(text)
    .split(/[^\p{L}\p{N}]+/u)
    .filter(word => word.length > 1 && !emptyWords.has(word))
    .map(stem)
    .filter(word => !emptyWords.has(word))
    .map(word => bookWords.get(word) ?? word)

/** The words by which a text is found, split at the non-joiner too. Formulas and most verbs are left out. */
export const searchTerms = (text: string) => termsOf(text.replace(formula, ' ').replace(verb, ' '))

/** The same, and each compound as one word too. */
export const compoundTerms = (text: string) => {
  const words = text.replace(formula, ' ').replace(verb, ' ')
  // «آنتی‌ژن» is no «ژن», and the suffix of «حافظه‌ای» would make a plural of it.
  const parts = words.replace(/(?<=\u200c)\p{L}{2}(?!\p{L})|(?<!\p{L})\p{L}{2}(?=\u200c)/gu, '')
  return [...termsOf(parts), ...termsOf(words.replace(/\u200cای(?!\p{L})/gu, '').replaceAll('\u200c', ''))]
}

const spokenEnding = /(?<=.{3})ا?(?:[متش]ون|رو|ش[وم]|[اوهمشنس])$|(?<=.{2})ا$/

/**
 * What a spoken word may be in writing: «رنگارو» is «رنگ», «بارون» is «باران», and «ادامش» is «ادامه». The ending may also belong
 * to the word, so the whole word comes first.
 */
export const writtenForms = (word: string) =>
  [word, word.replace(/ون(ه?)$/, 'ان$1'), word.replace(spokenEnding, ''), word.replace(/[متشس]$/, 'ه')].map(
    form => bookWords.get(form) ?? form,
  )
