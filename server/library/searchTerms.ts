const fold = (text: string) =>
  text
    .replace(/[يىئ]/g, 'ی')
    .replaceAll('ك', 'ک')
    .replace(/[آأإ]/g, 'ا')
    .replace(/[ۀة]/g, 'ه')
    .replaceAll('ؤ', 'و')
    .replace(/[\p{M}ـ]/gu, '')
    .toLowerCase()

const formula = /\$[^$]*\$/g

/** The words of a text, with the non-joiners in them. A verb's «می» is joined to it, however it was typed. */
export const wordsOf = (text: string) =>
  fold(text.replace(formula, ' '))
    .replace(/(?<!\p{L})(ن?می)[\s\u200c]+(?=\p{L})/gu, '$1')
    .split(/[^\p{L}\p{N}\u200c]+/u)
    .filter(Boolean)

/** Words that say nothing about the subject: those of questions, written and spoken, and the small words of any text. */
const emptyWords = new Set(
  wordsOf(`میان اش چرا چه چی چیه چیست چیا چطور چطوری چگونه چجوری چیکار چقدر چقدره چند کدام کدوم کجا کجاست کی ایا یعنی واسه
  برای فرق فرقی بگو توضیح بده مثال لطفا شه کنه کنم داره بود است هست نیست نیس شود شد کند کنند دارد دارند شده شدن شن
  کرد کردن کنیم کنن باید داریم ینی چین چیزی چنتا چندتا چقد کنی کنید دارم دارن داشت داشتم ندارم بدی بدید درباره
  درمورد مورد راجع ربطی خب بازم دیگه دیگر خیلی هیچی هیچ همه همین همون اینا اونا اینجا اونجا الان اصلا اصن واقعا
  فقط حتی هستن هستش درست کن بین نشدم گفته بستگی هستی موقع حالا بعضی بعضیا وجود دیگری بیشتری کردی بودن قرار قراره
  زود زودتر خوب خوبی زدن دادن گرفتن باشد باشن نباشه نباشد دقیقا اونوقت توی و یا که را رو به با از باشه در تو تا بر
  هم هر یک یه این ان اون ما من اگر اگه وقتی ولی چون پس نه می نمی ها های هایی ای اند تر ترین میشه نمیشه میکنه
  نمیکنه میکنن میکنیم میکنم میشن میشود میشوند میکند میکنند میده میدن میگه میاد نمیاد میره بزن بزنی بزنم بگم نشه
  برا برام بهم هنوز مگه اخه راستی بگی بگین چیز چیزا چیزای راجب راجبه بمونه باهاش باهاشون`),
)

const ending =
  /(?<=...)(?:هایی|های|ها|ترین|تر|اش|ام|ات|ای|رو|گی)$|(?<=....)(?:مان|تان|شان|ند|یم|ید|ین)$|(?<=...)[ویمتشهدا]$|(?<=..[^ا])ن$/

/**
 * What is left of a word without its endings, so that «رنگارو» finds «رنگ», «بارون» finds «باران» and «می‌خوابیم» finds «خواب».
 * It is no real stem, but it is the same for the question and the book.
 */
export function termOf(word: string) {
  const written = word.replace(/(?<=..)ون([هیاشمو]?)$|ون(ه)$/, 'ان$1$2').replace(/^ن?می(?=..+[میدنه]$)/, '')
  const once = written.replace(ending, '')
  return once.length > 4 ? once.replace(ending, '') : once
}

export const isSmallWord = (word: string) => emptyWords.has(word)

export const isEmpty = (word: string) => word.length < 2 || isSmallWord(word)

/** The terms by which a text is found. A compound is found by its parts too. */
export const searchTerms = (text: string) =>
  wordsOf(text).flatMap(word => {
    const parts = word.split('\u200c').filter(part => part.length > 2)
    const forms = [...parts, word.replaceAll('\u200c', '')].filter(form => !isEmpty(form))
    return [...new Set(forms.map(termOf))]
  })
