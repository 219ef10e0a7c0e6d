import { z } from 'zod'
import type { HomeLine } from '@/zerivu/homeLine'

export const homeLineRequestSchema = z.object({
  threads: z.array(z.object({ title: z.string(), book: z.string().nullable(), scope: z.string().nullable() })).max(5),
  books: z.array(z.string()).max(5),
  grade: z.string().nullable(),
})

type About = (name: string) => Pick<HomeLine, 'line' | 'prompt'>

// The app doesn't send whether a conversation has its whole answer, so no line may call one unfinished.
const aboutThreads: About[] = [
  title => ({ line: `بازم سراغ «${title}» بریم؟`, prompt: `بیا «${title}» رو از همون‌جا ادامه بدیم.` }),
  title => ({ line: `از «${title}» چی یادت مونده؟`, prompt: `درباره‌ی «${title}» سه سؤال کوتاه ازم بپرس.` }),
]
const aboutBooks: About[] = [
  title => ({ line: `یه سؤال از ${title} دارم؛ پایه‌ای؟`, prompt: `یه سؤال خوب از ${title} ازم بپرس.` }),
  title => ({ line: `سخت‌ترین جای ${title} کجاست؟`, prompt: `توی ${title} این‌جا گیر کردم: ` }),
  title => ({ line: `${title} رو پنج دقیقه‌ای مرور کنیم؟`, prompt: `${title} رو توی پنج دقیقه با من مرور کن.` }),
]

/** What the app names in place of a book for a conversation with the counsellor. */
const counsellor = 'مشاور'

/** A line about what the student does, another one each day; where nothing is known, one for everybody. */
export function writeHomeLine({ threads, books }: z.infer<typeof homeLineRequestSchema>, day: number): HomeLine {
  // Nobody can be asked what they remember of "plan my week".
  const lessons = threads.filter(({ book }) => book !== counsellor)
  const [names, lines] = lessons.length ? [lessons.map(({ title }) => title), aboutThreads] : [books, aboutBooks]
  const name = names[day % names.length]
  if (!name) return { line: 'امروز از کدوم درس شروع کنیم؟', prompt: 'امروز از کجا شروع کنم؟', generated: false }
  return { ...lines[day % lines.length]!(name), generated: true }
}
