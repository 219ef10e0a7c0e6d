/*
 * Keeps the wording of each teaching manner in one table keyed by id. The exported list gives out
 * only what describes a manner, while a lookup by tone returns the whole entry with its opening
 * and closing lines. The same table serves to recognize those lines again in a finished answer.
 */
import type { StudyContext } from '@/zerivu/entry/studyContext'

interface Teacher {
  label: string
  hint: string
  sample: string
  /** Begins an answer from the book. */
  opening: string
  /**
   * Has to stay a single line, as `opening` does: `tellsMore` splits an answer at line breaks and
   * compares whole lines, so a text with a break in it would count as new content.
   */
  closing: string
}

/**
 * The order of the entries is also the order of `teachers`.
 */
const manners: Record<string, Teacher> = {
  professor: {
    label: 'استاد',
    hint: 'دقیق و منظم، با تعریف درست',
    sample: 'اول تعریف را دقیق می‌گوییم، بعد سراغ دلیلش می‌رویم.',
    opening: 'از متن کتاب شروع می‌کنیم؛ تعریف دقیق همین‌جاست.',
    closing: 'اگر جایی از این تعریف روشن نبود، همان جمله را بپرس تا بازش کنیم.',
  },
  konkur_coach: {
    label: 'مربی کنکور',
    hint: 'سریع، نکته‌ای و تستی',
    sample: 'این رو سه‌سوته یاد بگیر که تو تست ازش نمره می‌گیری.',
    opening: 'بریم سر اصل مطلب؛ کتاب دقیقاً اینو می‌گه:',
    closing: '**نکتهٔ تستی:** جمله‌های همین صفحه رو کلمه‌به‌کلمه بلد باش؛ گزینه‌ها رو از روی همین‌ها می‌سازن.',
  },
  beginner: {
    label: 'از صفر',
    hint: 'آروم و ساده، بدون پیش‌نیاز',
    sample: 'نگران نباش؛ از اولِ اول می‌گیم و قدم‌به‌قدم جلو می‌ریم.',
    opening: 'نگران نباش، آروم می‌ریم جلو. کتابت اینو نوشته:',
    closing: 'حالا یه بار با جملهٔ خودت بگو چی فهمیدی. هر جاش گیر کردی، همون‌جا رو بپرس.',
  },
  storyteller: {
    label: 'قصه‌گو',
    hint: 'درس رو مثل داستان تعریف می‌کنه',
    sample: 'یکی بود یکی نبود، یه قطرهٔ آب بود که می‌خواست بره بالای درخت…',
    opening: 'بشین تا برات تعریف کنم؛ ماجرا توی کتابت این‌جوری شروع می‌شه:',
    closing: 'قصه همین‌جا تموم نمی‌شه. به نظرت بعدش چی می‌شه؟',
  },
  kid: {
    label: 'هم‌بازی',
    hint: 'خیلی ساده، با مثال‌های بامزه',
    sample: 'فکر کن بدنت یه شهره و قلبت پمپِ آبِ شهر!',
    opening: 'آماده‌ای؟ بیا با هم پیداش کنیم! کتابت می‌گه:',
    closing: 'آفرین که پرسیدی! حالا برو به یه نفر دیگه هم یادش بده.',
  },
}

export const teachers: StudyContext['teachers'] = Object.entries(manners).map(([id, { label, hint, sample }]) => ({
  id,
  label,
  hint,
  sample,
}))

/**
 * An unknown tone gets `konkur_coach`; without that key the `!` would hide an undefined result.
 */
export const teacherOf = (tone: string) => manners[tone] ?? manners.konkur_coach!

/** Tells whether a line is only how a teacher begins or ends. */
export const isManner = (line: string) =>
  Object.values(manners).some(({ opening, closing }) => line === opening || line === closing)
