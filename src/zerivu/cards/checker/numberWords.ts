import { foldDigits } from '@/core/format/foldDigits'
import { foldLetters } from './answerWords'

// Many students write a number as they say it: «دو و نیم», «سه دهم», «۲ هزار», «ده به توان منفی سه».

const numbers = new Map(
  Object.entries({
    ...{ صفر: 0, یک: 1, یه: 1, دو: 2, سه: 3, چهار: 4, چار: 4, پنج: 5, شش: 6, شیش: 6, هفت: 7, هشت: 8, نه: 9, ده: 10 },
    ...{ یازده: 11, دوازده: 12, سیزده: 13, چهارده: 14, پانزده: 15, پونزده: 15, شانزده: 16, شونزده: 16 },
    ...{ هفده: 17, هیفده: 17, هجده: 18, هیجده: 18, نوزده: 19, بیست: 20, سی: 30, چهل: 40, پنجاه: 50, شصت: 60 },
    ...{ هفتاد: 70, هشتاد: 80, نود: 90, صد: 100, یکصد: 100, دویست: 200, سیصد: 300, چهارصد: 400, پانصد: 500 },
    ...{ پونصد: 500, ششصد: 600, شیشصد: 600, هفتصد: 700, هشتصد: 800, نهصد: 900 },
  }),
)
const multipliers = new Map(Object.entries({ هزار: 1e3, میلیون: 1e6, میلیارد: 1e9 }))
const lonePart = new Map(Object.entries({ نیم: 2, نیمه: 2, نصف: 2, ثلث: 3, ربع: 4 }))

/** Returns the lower number of a fraction: 10 for «دهم». Two and a half may be «دو نیم», but «سه ربع» is no sum. */
function partName(word: string | undefined, isOne: boolean) {
  const part = lonePart.get(word ?? '')
  if (part && (isOne || part > 2)) return part
  if (!word?.endsWith('م')) return undefined
  const name = word === 'سوم' ? 'سه' : word.slice(0, -1)
  return numbers.get(name) ?? multipliers.get(name)
}

interface Found {
  /** What is written in place of the words. */
  text: string
  /** The place after the last word. */
  end: number
}

/** The words, numerals and signs of a text, without the gaps between them. */
const splitWords = (text: string) =>
  Array.from(text.matchAll(/\d+(?:[.٫]\d+)?|[\u0620-\u06d3]+|[^\s\u200c]/g), ({ 0: word, index }) => ({
    word,
    start: index,
    end: index + word.length,
  }))

/** Writes the numbers of a text in digits. With `isList`, an «و» before a fraction separates two values. */
function writeNumbers(text: string, isList: boolean): string {
  const tokens = splitWords(text)
  const wordAt = (at: number) => tokens[at]?.word
  const numeralAt = (at: number) => (/^\d/.test(wordAt(at) ?? '') ? wordAt(at)!.replace('٫', '.') : undefined)

  /** «دو هزار و سیصد و پنج»: after «و» only a number fits that the one before has left room for. */
  function readWhole(from: number): Found | null {
    let [total, group, room, largest] = [0, 0, Number.POSITIVE_INFINITY, Number.POSITIVE_INFINITY]
    let end = from
    for (let at = from; ; at = wordAt(end) === 'و' ? end + 1 : end) {
      const multiplier = multipliers.get(wordAt(at) ?? '')
      const isJoined = at > end
      const numeral = end === from || room >= 1000 ? numeralAt(at) : undefined
      const value = numbers.get(wordAt(at) ?? '') ?? (numeral === undefined ? undefined : Number(numeral))
      if (multiplier && multiplier < largest && (!isJoined || room >= 1000)) {
        total += (group || (room === 0 ? 0 : 1)) * multiplier
        ;[group, room, largest] = [0, multiplier, multiplier]
      } else if (value !== undefined && value < room && (end === from || isJoined)) {
        group += value
        room = numeral !== undefined || value < 20 ? (value === 0 ? 0 : 1) : value < 100 ? 10 : 100
      } else break
      end = at + 1
    }
    if (end === from) return null
    // A numeral alone keeps its zeros, or the 02 of 6/02 would lose one.
    return { text: (end === from + 1 && numeralAt(from)) || String(total + group), end }
  }

  /** «سه دهم», «نیم», and behind a whole number also 1/3. */
  function readPart(from: number, isBehindWhole = false): Found | null {
    const lone = lonePart.get(wordAt(from) ?? '')
    // «نصف ۸» is four.
    if (lone)
      return readWhole(from + 1) || wordAt(from + 1) === 'از' ? null : { text: `((1)/(${lone}))`, end: from + 1 }
    const [above, below] = [numeralAt(from), numeralAt(from + 2)]
    if (isBehindWhole && above && below && wordAt(from + 1) === '/' && Number(above) < Number(below))
      return { text: `((${above})/(${below}))`, end: from + 3 }
    const whole = readWhole(from)
    const name = whole && partName(wordAt(whole.end), whole.text === '1')
    return name ? { text: `((${whole.text})/(${name}))`, end: whole.end + 1 } : null
  }

  function readNumber(from: number): Found | null {
    const part = readPart(from)
    if (part) return part
    const whole = readWhole(from)
    if (!whole) return null
    if (wordAt(whole.end) === 'ممیز') {
      const decimals = readPart(whole.end + 1) ?? readWhole(whole.end + 1)
      if (!decimals) return null
      const isNamed = decimals.text.startsWith('(')
      return {
        text: isNamed ? `(${whole.text}+${decimals.text})` : `${whole.text}.${decimals.text}`,
        end: decimals.end,
      }
    }
    // «۱ صحیح و ۵ دوازدهم» is one number in any case.
    const isNamed = wordAt(whole.end) === 'صحیح'
    const and = isNamed ? whole.end + 1 : whole.end
    const rest = (isNamed || !isList) && wordAt(and) === 'و' ? readPart(and + 1, true) : null
    return rest ? { text: `(${whole.text}+${rest.text})`, end: rest.end } : whole
  }

  let written = ''
  let copied = 0
  for (let at = 0; at < tokens.length; ) {
    const found = readNumber(at)
    if (found) {
      written += text.slice(copied, tokens[at]!.start) + found.text
      copied = tokens[found.end - 1]!.end
    }
    at = found?.end ?? at + 1
  }
  return written + text.slice(copied)
}

const gap = '[\\s\\u200c]*'
/** A word stands between two values if no letter touches it. Behind a digit there is often no space. */
const between = (words: string) =>
  new RegExp(`(?<=[\\da-z)])${gap}(?<![\\u0620-\\u06d3])(?:${words})${gap}(?=[-\\d(a-z√±])`, 'gi')
const word = (words: string) => new RegExp(`(?<![\\u0620-\\u06d3])(?:${words})(?![\\u0620-\\u06d3])`, 'g')

/** «ایکس بزرگ‌تر از ۲» */
const comparison = (words: string, isOrEqual = false) => {
  const equal = isOrEqual ? `(?:یا|و)?${gap}مساوی${gap}` : ''
  return new RegExp(`(?<=[a-z]${gap})(?:${words})${gap}تر${gap}${equal}(?:از)?${gap}(?=[-\\d])`, 'gi')
}

const signs: [RegExp, string][] = [
  [word('رادیکال|جذر'), '√'],
  [word(`پی${gap}اچ`), 'pH'],
  [word('تومن'), 'تومان'],
  [word('ایکس'), 'x'],
  [word('ایگرگ|وای'), 'y'],
  [word('پی'), 'pi'],
  [comparison('بزرگ|بیش', true), '≥'],
  [comparison('بزرگ|بیش'), '>'],
  [comparison('کوچک|کم', true), '≤'],
  [comparison('کوچک|کم'), '<'],
  [word('سینوس'), 'sin'],
  [word('کسینوس'), 'cos'],
  [word('تانژانت'), 'tan'],
  [new RegExp(`(?:مثبت${gap}(?:و${gap})?منفی|منفی${gap}(?:و${gap})?مثبت)${gap}(?=[\\d(a-z√])`, 'gi'), '±'],
  [new RegExp(`(?<=\\d)${gap}مثبت\\s*$`), '+'],
  [new RegExp(`(?<=\\d)${gap}منفی\\s*$`), '-'],
  [new RegExp(`مثبت${gap}(?=[\\d(a-z√∞]|بی)`, 'gi'), '+'],
  [between('به[\\s\\u200c]*علاوه[\\u200cی]*|بعلاوه[\\u200cی]*|به[\\s\\u200c]*اضافه[\\u200cی]*|جمع'), '+'],
  [new RegExp(`(?:منفی|منهای|منها)${gap}(?=[\\d(a-z√∞]|بی)`, 'gi'), '-'],
  [new RegExp(`${gap}(?:به${gap}توان|بتوان|توان)${gap}(?=[-\\d(a-z])`, 'gi'), '^'],
  [between('ضرب[\\s\\u200c]*در|در'), '*'],
  [between('تقسیم[\\s\\u200c]*بر|بخش[\\s\\u200c]*بر|بر|روی|از'), '/'],
  [between('به'), ':'],
  [/(?<=[a-z]\s*)برابر\s*(?=\d)/gi, '='],
  [between('مساوی|برابر[\\s\\u200c]*با|میشه|می[\\s\\u200c]شه|می[\\s\\u200c]*شود'), '='],
  // «۱۲ می‌شه» is 12.
  [/(?<=\S)[\s\u200c]+(?:است|هست|هستش|شد|می[\s\u200c]*شه|می[\s\u200c]*شود|می[\s\u200c]*باشد)[\s.!]*$/, ''],
]

/** Writes what is said in words with digits and signs. Other words stay. */
export function writeInDigits(text: string, isList = false): string {
  // In «۴/۶ میلیارد» the slash is a decimal point.
  const decimal = text.replace(/([۰-۹])\/([۰-۹]+\s*(?:هزار|میلی))/g, '$1٫$2')
  let written = writeNumbers(foldLetters(foldDigits(decimal)).replace(/سی[\s\u200c]*سی/g, 'سیسی'), isList)
  for (const [said, sign] of signs) written = written.replace(said, sign)
  return written
}
