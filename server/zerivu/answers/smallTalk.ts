const replies: [words: string, reply: string][] = [
  [
    'کی هستی|چی هستی|اسمت چیه|رباتی|چی بلدی|چی ?کار می ?(تونی|کنی)|بدی|بلد نیستی|اشتباه( گفتی)?|غلط( گفتی)?',
    'من فقط از روی کتاب‌هات جواب می‌دم. یه موضوع یا شمارهٔ صفحه بگو، یا بنویس «آزمونک بگیر».',
  ],
  ['سلام|درود|خوبی|چطوری|چه خبر|(صبح|ظهر|عصر|شب|روز|وقت)(ت|تون)? ?بخیر', 'سلام! هر جای کتابت گیر کردی، همون رو بپرس.'],
  [
    'ممنونم?|مرسی|دمت گرم|خسته نباشی|دستت درد نکنه|عالی|خوب|جالب|فهمیدم|آها|آهان|اها|خداحافظ|نه|بیخیال|هیچی',
    'خواهش می‌کنم! سؤال بعدی رو هم بپرس.',
  ],
]
const fillers = 'تو|من|یه|خیلی|خب|اوکی|باشه|بود|بکنی|سؤال|سوال|دارم|داشتم|جان|عزیزم'

const isOnly = new RegExp(`^((${replies.map(([words]) => words).join('|')}|${fillers})(?!\\p{L})[^\\p{L}]*)+$`, 'u')

/** The reply to a message that is nothing but small talk. */
export function replyToSmallTalk(message: string): string | undefined {
  const plain = message.replaceAll('\u200c', ' ')
  return isOnly.test(plain) ? replies.find(([words]) => new RegExp(words).test(plain))?.[1] : undefined
}
