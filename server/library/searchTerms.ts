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
  نمیکنه میکنن میکنیم میکنم میشن میشود میشوند میکند میکنند میده میدن میگه میاد نمیاد میره بزن بزنی بزنم بگم نشه میگن
  برا برام بهم هنوز مگه اخه راستی بگی بگین چیز چیزا چیزای راجب راجبه بمونه باهاش باهاشون کدومه کدومش کدومشه همیشه
  انقد انقدر اینقد اینقدر نباید یهو کلی بیاد کوچیک کوچولو باشم بشه اجازه
  اومد اومده اومدن آمده آمدن آوردی آوردیش دراومد میتونه میتونم میتونیم میتونن نمیتونم نمیتونه نمیتونن میتواند میتوانند بتونم بتونه بذارم بذاره بذاریم
  بزارم میذاره میذارن میذارم برم بره برن بدم ندم نداره ندارن شم شن همش توش بودم بودیم شدم شدیم بکنم بکنه نکنم نکنه خواد میخواد میخواست
  خوبه چنده چندن اینکه داشته نمیشن میشم میشیم نمیشم نمیده نمیدن میدم هرچی هی بگه بگن باعث مامانم بابام دوستم داداشم`),
)

/** The two stems of verbs, whose forms have little in common. */
const verbs =
  `بین دید، خور خورد، سوز سوخت، ریز ریخت، گیر گرفت، ساز ساخت، شناس شناخت، پز پخت، فروش فروخت، دوز دوخت، انداز انداخت،
  افت افتاد، ایست ایستاد، نویس نوشت، گذار گذاشت، شکن شکست، نشین نشست، میر مرد، شور شست، آموز آموخت، آمیز آمیخت، گریز گریخت، پذیر پذیرفت،
  فرست فرستاد، شنو شنید، خواب خوابید، چسب چسبید، ترس ترسید، فهم فهمید، رس رسید، چرخ چرخید، لرز لرزید، پوش پوشید، نوش نوشید، جوش جوشید،
  خند خندید، جنب جنبید، تاب تابید، بار بارید، پیچ پیچید، خار خارید، خر خرید، کش کشید، پر پرید، چک چکید، دو دوید، مان ماند`
    .split('،')
    .map(pair => {
      const [now = '', past = ''] = wordsOf(pair)
      const person = '(م|ی|ه|د|یم|ید|ین|ن|ند)?'
      const forms = new RegExp(`^((ن?می|[بن]ی?)${now}${person}|(ن?می|ن)?${past}(${person}|ه(ام|ای))?)$`)
      // So short a stem is also another word, as «دو» is.
      return { term: now.length > 2 ? now : past, forms }
    })

/**
 * What is left of a word without its endings, so that «رنگارو» finds «رنگ», «بارون» finds «باران» and «سوخته» finds «می‌سوزد».
 * It is no real stem, but it is the same for the question and the book.
 */
export function termOf(word: string) {
  const spoken = word.replace(/(?<=..|^ن)ون(?=[هیاشمو]*$)|(?<!^ی)ون(?=ه$)|(?<=^م)ون(?=د)/, 'ان')
  const verb = verbs.find(({ forms }) => forms.test(word) || forms.test(spoken))
  if (verb) return verb.term
  // What bursts something makes it burst: «می‌ترکاند» is «می‌ترکد».
  const written = spoken
    .replace(/^ن?می(...+)ان(م|ی|ه|د|یم|ید|ین|ن|ند)$/, '$1')
    .replace(/^ن?می(...+)ی[مدن]$/, '$1')
    .replace(/^ن?می(?!دان)(?=..+[میدنه]$)/, '')
  // The endings in the order in which they are added: «سلول-ا-مان-ه», «پول-م-و» and «گرم-تر-ی-ه».
  return written
    .replace(/(?<=...)(رو|یه|[وه])$/, '')
    .replace(/(?<=...)([متش]ان|ا?[مش]|(?<!ی)ا?ت)$/, '')
    .replace(/(?<=..)ها(یی?)?$|(?<=...)(ای|[ای])$/, '')
    .replace(/(?<=...)(ترین|تر|گی|[یها])$/, '')
    .replace(/(?<=..[^ا])ن$/, '')
}

export const isSmallWord = (word: string) => emptyWords.has(word)

/** «کردم» and «میزنه» say no more than «کردن» and «زدن», but «زن», «ده» and «داده» are nouns. */
const lightVerb = /^((ن?می|[بن])(کن|زن|ده|ش)(م|ی|ه|د|یم|ید|ین|ن|ند)?|(ن?می|ن)?(کرد|زد|داد|شد)(م|ی|یم|ید|ین|ن|ند)?)$/

export const isEmpty = (word: string) => word.length < 2 || isSmallWord(word) || lightVerb.test(word)

/** The terms by which a text is found. A compound is found by its parts too. */
export const searchTerms = (text: string) =>
  wordsOf(text).flatMap(word => {
    const parts = word.split('\u200c').filter(part => part.length > 2)
    const forms = [...parts, word.replaceAll('\u200c', '')].filter(form => !isEmpty(form))
    return [...new Set(forms.map(termOf))]
  })
