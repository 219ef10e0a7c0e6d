import { foldPersianDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'
import type { PodcastSetup } from '@/media/podcasts/setup/podcastSetup'
import { costs, podcastBySeconds } from '../economy/rules'
import { findBook } from '../library/catalog'
import { numberOf, phrases, plainWords } from '../library/plainWords'
import { subjectOf } from '../library/subject'
import type { Asked } from '../zerivu/answers/meaning'
import type { TutorAnswer } from '../zerivu/answers/tutorAnswer'
import { episodesOf, nearestEpisode } from './episodes'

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

type PodcastRequest = Pick<Asked, 'book' | 'question' | 'context'>

/** What a request for something to hear says around its subject. */
const aroundTopic = phrases(
  'پادکست، موسیقی، آهنگ، دقیقه، ثانیه، صوتی، فایل، ویس، صدا، گوش، بدم، بشنوم، پخش، بخون، بخونم، خوندن، بلند، مرور، امتحان، حال، حوصله، راه، مدرسه',
)

function topicIn(question: string) {
  // What stands before «دربارهٔ» is no subject, as in «حال ندارم، یه چیزی دربارهٔ قلب پخش کن».
  const words = question.replace(/.*(درباره|راجب|راجع به|در مورد)\S*/, '').split(/[\s،.؟!?]+/)
  const isTopic = (word: string) => subjectOf(word).length > 0 && !aroundTopic.test(plainWords(word))
  return words.slice(Math.max(0, words.findIndex(isTopic)), words.findLastIndex(isTopic) + 1).join(' ')
}

/** The chapter or the lesson that the student has chosen in the composer, or names in the message. */
function placeIn({ book, question, context }: PodcastRequest) {
  const topics = findBook(book.slug)?.topics ?? []
  const number = numberOf('فصل', plainWords(question)) ?? 0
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

/** What has no podcast can still be explained or summed up. */
const offerInstead = (text: string, item: string): TutorAnswer => ({
  text,
  after: [{ kind: 'suggestions', data: { items: [item] } }],
  free: true,
})

/** Offers to make a podcast, with what the student's message says of it already filled in. */
export function offerPodcast(request: PodcastRequest): TutorAnswer {
  const { book, question } = request
  const { chapter, goftar } = placeIn(request)
  if (!episodesOf(book).length) {
    const text = `از «${book.label}» هنوز نمی‌تونم پادکست بسازم. می‌خوای همین بخش رو برات خلاصه کنم؟`
    return offerInstead(text, `فصل ${toPersianDigits(chapter?.number ?? 1)} رو خلاصه کن`)
  }
  const topic = chapter ? '' : topicIn(question)
  // It would cost something, and then speak of something else.
  if (topic && !nearestEpisode(book, { topic, chapterId: null, goftarId: null })) {
    return offerInstead(`دربارهٔ «${topic}» پادکستی ندارم. می‌خوای به‌جاش توضیحش بدم؟`, `${topic} رو توضیح بده`)
  }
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
