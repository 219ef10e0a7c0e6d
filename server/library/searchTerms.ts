/** Words that say nothing about the subject: those of questions, written and spoken, and the small words of any text. */
const emptyWords = new Set(
  `چرا چه چی چیه چیست چیا چطور چطوری چگونه چجوری چیکار چقدر چند کدام کدوم کجا کجاست کی ایا یعنی واسه برای فرق فرقی
  بگو توضیح بده مثال لطفا میشه شه میکنه کنه کنم داره بود است هست نیست نیس شود شد کند کنند دارد دارند
  شده شدن شدم میشن شن کرد کردن کنیم کنن باید داریم بستگی
  و یا که را رو به با از در تو تا بر هم هر یک یه این ان اون ما من اگر اگه وقتی ولی چون پس نه
  می نمی ها های هایی ای اند تر ترین`.split(/\s+/),
)

/** The everyday word for what the books call otherwise. */
const bookWords = new Map([
  ['سلول', 'یاخته'],
  ['عضله', 'ماهیچه'],
  ['گلبول', 'گویچه'],
  ['ریه', 'شش'],
  ['پانکراس', 'لوزالمعده'],
])

const fold = (text: string) =>
  text
    .replace(/[يى]/g, 'ی')
    .replaceAll('ك', 'ک')
    .replace(/[آأإ]/g, 'ا')
    .replace(/[ۀة]/g, 'ه')
    .replace(/[\p{M}ـ]/gu, '')
    .toLowerCase()

/** Students often type a verb's prefix and the plural's suffix without the non-joiner that parts them in the book. */
const stem = (word: string) => word.replace(/^ن?می(?=.{3})/, '').replace(/(?<=.{2})های?$/, '')

/** The words by which a text is found. They are split at the non-joiner too, and formulas are left out. */
export const searchTerms = (text: string) =>
  fold(text.replace(/\$[^$]*\$/g, ' '))
    .split(/[^\p{L}\p{N}]+/u)
    .filter(word => word.length > 1 && !emptyWords.has(word))
    .map(stem)
    .filter(word => !emptyWords.has(word))
    .map(word => bookWords.get(word) ?? word)

/** A word as it stands, and without a spoken ending, as in «برگا» and «نورشو». The ending may also belong to the word. */
export const spokenForms = (term: string) => [term, term.replace(/(?<=.{2})(?:[متش]ون|شو|[اوهمشن])$/, '')]
