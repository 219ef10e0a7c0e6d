import { foldPersianDigits } from '@/core/format/foldDigits'
import type { PodcastSetup } from '@/media/podcasts/setup/podcastSetup'
import { costs, podcastBySeconds } from '../economy/rules'
import { findBook } from '../library/catalog'
import type { CardRequest } from '../zerivu/answers/cardAnswers'
import type { TutorAnswer } from '../zerivu/answers/tutorAnswer'
import { episodesOf } from './episodes'

export const styleLabels = [
  { id: 'explain', label: 'توضیح ساده' },
  { id: 'summary', label: 'خلاصه' },
  { id: 'review', label: 'مرور امتحانی' },
  { id: 'qa', label: 'پرسش و پاسخ' },
]

const lengths = Object.entries(podcastBySeconds).map(([seconds, cost]) => ({ seconds: Number(seconds), cost }))

/** A length between two steps costs as much as the next one. */
export const podcastPrice = (seconds: number) =>
  (lengths.find(length => length.seconds >= seconds) ?? lengths.at(-1)!).cost

const styleWords: [words: RegExp, style: PodcastSetup['style']][] = [
  [/خلاصه/, 'summary'],
  [/مرور|امتحان|نکته/, 'review'],
  [/پرسش|سؤال و جواب|سوال و جواب/, 'qa'],
  [/توضیح|ساده/, 'explain'],
]

const ordinals = ['اول', 'دوم', 'سوم', 'چهارم', 'پنجم', 'ششم', 'هفتم', 'هشتم']

/** What a request says around its subject. */
const requestWords =
  /(?<![\p{L}\u200c])(یه|یک|برام|برای من|لطفا|لطفاً|پادکست|بساز|بسازی|می‌سازی|بده|کوتاه|خلاصه|مرور|با موسیقی|دربارهٔ|درباره|در مورد|راجع به|از|همین بخش|این بخش|از فصل|فصل|گفتار|کتاب|[۰-۹\d]+ (دقیقه|ثانیه)(‌ای)?)(?![\p{L}\u200c])/gu

/** The chapter or the lesson that the student has chosen in the composer, or names in the message. */
function placeIn({ book, question, context }: CardRequest) {
  const topics = findBook(book.slug)?.topics ?? []
  const word = ordinals.findIndex(ordinal => question.includes(`فصل ${ordinal}`)) + 1
  const number = word || Number(/فصل (\d+)/.exec(foldPersianDigits(question))?.[1])
  const named = topics
    .filter(({ label }) => question.includes(label))
    .toSorted((a, b) => b.label.length - a.label.length)
  const topic =
    topics.find(({ id }) => id === (context.goftarId ?? context.chapterId)) ??
    // Their own numbers begin again in each volume.
    topics.filter(({ parent_id }) => !parent_id)[number - 1] ??
    named[0]
  const chapter = topic?.parent_id ? topics.find(({ id }) => id === topic.parent_id) : topic
  return { chapter: chapter ?? null, goftar: topic?.parent_id ? topic : null }
}

/** Offers to make a podcast, with what the student's message says of it already filled in. */
export function offerPodcast(request: CardRequest): TutorAnswer {
  const { book, question } = request
  if (!episodesOf(book).length) {
    const text = `از «${book.label}» هنوز نمی‌تونم پادکست بسازم. می‌خوای همین بخش رو برات خلاصه کنم؟`
    return { text, free: true }
  }
  const { chapter, goftar } = placeIn(request)
  const rest = question
    .replace(requestWords, ' ')
    .replace(/[۰-۹\d.،؟!?]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim()
  const topic = chapter ? '' : rest
  const style = styleWords.find(([words]) => words.test(question))?.[1]
  const [, amount, unit] = /(\d+) (دقیقه|ثانیه)/.exec(foldPersianDigits(question)) ?? []
  const wantedSeconds = Number(amount) * (unit === 'دقیقه' ? 60 : 1)
  const usual = lengths.find(({ cost }) => cost === costs.podcast) ?? lengths[0]!
  const length = lengths.find(({ seconds }) => seconds === wantedSeconds) ?? usual
  const music = /موسیقی|آهنگ/.test(question)
  const filled = {
    topic: topic !== '',
    place: chapter !== null,
    style: style !== undefined,
    seconds: length !== usual,
    music,
  }
  const setup: PodcastSetup = {
    ...{ topic, music, question, lengths, ...length, styles: styleLabels },
    style: style ?? 'explain',
    chapterId: chapter?.id ?? null,
    goftarId: goftar?.id ?? null,
    chapter: chapter?.label ?? null,
    goftar: goftar?.label ?? null,
    prefilled: Object.entries(filled).flatMap(([name, isFilled]) => (isFilled ? [name] : [])),
  }
  return {
    text: 'با کمال میل! یه نگاه بنداز که همینی باشه که می‌خوای.',
    after: [{ kind: 'podcast-setup', data: setup }],
    free: true,
  }
}
