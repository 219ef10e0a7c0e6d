// What the empty composer says. The text depends on what the tutor can do for the student at the moment.

interface ComposerState {
  /** The last question could not be paid for, and still can't. */
  blocked: boolean
  counsel: boolean
  needsBook: boolean
}

export function composerPlaceholder({ blocked, counsel, needsBook, modes }: ComposerState & { modes: boolean }) {
  if (blocked) return 'وقتی ولمور داشتی ادامه بدیم…'
  if (counsel) return 'از برنامه یا حال‌وهوات بگو…'
  if (needsBook) return 'اول کتاب رو انتخاب کن…'
  return modes ? 'سؤالت رو بنویس…' : 'سؤالت رو بنویس یا / بزن…'
}

/** A hint in several lengths, the longest first. The longest one that fits into the field is shown. */
export type TypingHint = readonly string[]

/** What the composer types into itself while a conversation is empty, to show what can be asked. */
export function composerHints(
  { blocked, counsel, needsBook }: ComposerState,
  bookLabel: string | null,
): readonly TypingHint[] | null {
  if (blocked) return null
  if (counsel) return counselHints
  if (needsBook) return null
  return [bookHint(bookLabel), subjectHint(bookLabel ?? ''), ...lessonHints]
}

const counselHints: readonly TypingHint[] = [
  ['من مشاورتم؛ از برنامه تا استرس بپرس', 'من مشاورتم؛ هر چی خواستی بپرس', 'من مشاورتم؛ بپرس!'],
  ['امروز چی بخونم که عقب نیفتم؟', 'امروز چی بخونم؟'],
  ['تا آزمون بعدی برام برنامه بچین', 'برنامه تا آزمون بعدی'],
  ['عکس کارنامه‌ات رو بفرست تا تحلیلش کنیم', 'عکس کارنامه‌ات رو بفرست'],
  ['یه هفته عقب افتادم؛ چطوری جبران کنم؟', 'یه هفته عقبم؛ چی کار کنم؟'],
  ['شب امتحانه و خیلی استرس دارم', 'استرس شب امتحان دارم'],
]

const lessonHints: readonly TypingHint[] = [
  ['فصل ۱ رو قدم‌به‌قدم بهم درس بده', 'فصل ۱ رو بهم درس بده'],
  ['از گفتار ۲ یه آزمونک پنج‌سؤالی بگیر', 'از گفتار ۲ آزمونک بگیر', 'آزمونک از فصل ۱'],
  ['عکس تمرینت رو بفرست تا با هم حلش کنیم', 'عکس تمرینت رو بفرست'],
  ['از فصل ۳ یه پادکست دونفره بساز', 'پادکست از فصل ۳'],
  ['نکته‌های کنکوری این فصل رو بگو', 'نکته‌های کنکوری این فصل'],
]

function bookHint(book: string | null): TypingHint {
  const short = 'هر سؤالی داری بپرس'
  if (!book) return ['هر سؤالی داری بپرس؛ با شمارهٔ صفحه', short]
  return [`از «${book}» بپرس؛ با شمارهٔ صفحه`, `از «${book}» بپرس`, short]
}

/** The first word that the book's name contains decides. */
const subjectHints: readonly { words: string[]; hint: TypingHint }[] = [
  { words: ['زیست'], hint: ['میتوز و میوز چه فرقی با هم دارن؟', 'فرق میتوز و میوز چیه؟'] },
  { words: ['شیمی'], hint: ['استوکیومتری رو با یه مثال یادم بده', 'اسید و باز چه فرقی دارن؟'] },
  { words: ['فیزیک'], hint: ['قانون دوم نیوتون رو با یه مثال توضیح بده', 'قانون دوم نیوتون یعنی چی؟'] },
  { words: ['ریاضی', 'حسابان', 'هندسه', 'آمار'], hint: ['این مسئله رو قدم‌به‌قدم حل کن', 'این مسئله رو حل کن'] },
  { words: ['عربی'], hint: ['این عبارت رو ترجمه و تجزیه کن', 'این عبارت رو ترجمه کن'] },
  { words: ['فارسی', 'ادبیات'], hint: ['آرایه‌های این بیت رو برام پیدا کن', 'آرایه‌های این بیت چیه؟'] },
]

function subjectHint(book: string): TypingHint {
  const subject = subjectHints.find(({ words }) => words.some(word => book.includes(word)))
  return subject?.hint ?? ['این مفهوم رو ساده و با مثال توضیح بده', 'این رو با مثال توضیح بده']
}
