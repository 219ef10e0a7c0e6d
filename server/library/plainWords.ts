import { foldDigits } from '@/core/format/foldDigits'
import { termOf, wordsOf } from './searchTerms'
import { isKnown, isNear } from './vocabulary'

/** What students ask for, as a command, with every form of the verb that means the same: «میدی», «بدین» and «بده». */
const commands: [command: string, forms: RegExp][] = [
  ['بده', /^(بد(ی|ید|ین|هید)|مید(ه?ی|ه?ید|ین)|می?خوا(م|هم|ستم)|ب[ذز]ار(ی|ید|ین)?)$/],
  ['کن', /^(ب|می)?کن(ی|ید|ین)?$/],
  ['بگو', /^(بگ|میگ)(وی)?(ی|ید|ین)$/],
  ['بیار', /^(بی|می)او?ر(ی|ید|ین)$/],
  ...'گیر ساز زن پرس نویس چین ریز فرست خون'
    .split(' ')
    .map((stem): [string, RegExp] => [`ب${stem}`, new RegExp(`^(ب|می)${stem}(ی|ید|ین)$`)]),
]

/** Politeness says nothing about what is wanted. */
const polite = new Set(
  wordsOf(
    'میشه لطفا لطفن ببخشید ببخشین میتونی میتونید میتونین میتوانید ممکنه برام برامون واسم واسه‌م خانوم آقا استاد جان',
  ),
)

/** Words that ask for something are understood with a wrong letter, as in «خلاسه». */
const asking = wordsOf('توضیح خلاصه پادکست آزمونک مثال تمرین مسئله فرمول')
const spelt = (word: string) =>
  (word.length > 3 && !isKnown(termOf(word)) && asking.find(known => isNear(known, word))) || word

const cardinals = 'یک دو سه چهار پنج شش هفت هشت نه ده'.split(' ')
const ordinals = 'اول دوم سوم چهارم پنجم ششم هفتم هشتم نهم دهم'.split(' ')
const countOf = (number: string) => Number(number) || Math.max(cardinals.indexOf(number), ordinals.indexOf(number)) + 1

/** «درس ۵ تا تست» speaks of five tests, but «صفحهٔ ۵ تا ۸» of pages. */
const count = ' ?تا (?!\\d)'
const places = 'جلد|فصل|صفحه|گفتار|درس|پاراگراف|سوال|پرسش|تمرین|مسیله|شماره'
const number = [...cardinals, ...ordinals].join('|')
const numbered = new RegExp(
  `(?<!\\p{L})(${places})( ی)? (\\d{1,3}|${number})(ش|شو)?( ?رو| ?و)?(?![\\p{L}\\d]|${count})`,
  'gu',
)
/** «دومی» and «جواب دومی» mean the second of a page's exercises, but «فرمول دومی» doesn't. */
const nth = new RegExp(
  `(?<=^|(?:سوال|تمرین|پرسش|جواب|حالا|خب|این|اون|و) )(${ordinals.join('|')})ی(ش|شو|و)?(?!\\p{L})`,
  'gu',
)

/**
 * Reduces a message to plain words, parted by spaces: folded letters and digits, one form for each command, no politeness, and
 * a place with its number as one word. «میشه صفحهٔ ۲ رو برام توضیح بدین؟» becomes «صفحه2 رو توضیح بده».
 */
export const plainWords = (message: string) =>
  // «سلاااام» is «سلام».
  wordsOf(foldDigits(message).replace(/(\p{L})\1{2,}/gu, '$1'))
    .flatMap(word => word.split('\u200c'))
    .filter(word => word && !polite.has(word))
    .map(word => commands.find(([, forms]) => forms.test(word))?.[0] ?? spelt(word))
    .join(' ')
    .replace(/بوجود/g, 'به وجود')
    .replace(numbered, (_all, place: string, _joint, number: string) => `${place}${countOf(number)}`)
    .replace(nth, (_all, number: string) => `سوال${countOf(number)}`)

function patternOf(word: string) {
  if (commands.some(([command]) => command === word)) return word
  return `${word.replace(/(?<=....)ه$/, '').replace(/\d+/, '\\d+(?!\\d)')}\\S*`
}

/**
 * Finds any of some phrases in plain words. Phrases are parted by «،», and words that may take each other's place by «/». Every word
 * but a command may go on, as in «مثالشو», and may be written together with the next. «…» stands for up to five words between, «۲»
 * for any number, and «!» ends what must be the whole message, word for word.
 */
export function phrases(list: string) {
  const patternsOf = (written: string) => plainWords(written).split(' ').map(patternOf).join(' ?')
  const choiceOf = (choice: string) => `(${choice.split('/').map(patternsOf).join('|')})`
  function phraseOf(phrase: string) {
    const parts = phrase.split('…').map(part => part.trim().split(' ').map(choiceOf).join(' ?'))
    const pattern = parts.join(' (\\S+ ){0,5}')
    return phrase.includes('!') ? `^${pattern.replaceAll('\\S*', '')}$` : pattern
  }
  return new RegExp(`(?<!\\S)(${list.split('،').map(phraseOf).join('|')})(?!\\S)`)
}

/** The number that a message gives a place or a task, as in «فصل ۲», «فصل دوم» and «سوال آخر». */
export const numberOf = (place: string, plain: string, count?: number) =>
  new RegExp(`(?:${place})\\S* اخر`).test(plain)
    ? count
    : Number(new RegExp(`(?:${place})(\\d+)`).exec(plain)?.[1]) || undefined
