import { toPersianDigits } from '@/core/format/persian'

const persianRate = (rate: number) => `${toPersianDigits(rate).replace('.', '٫')}×`

export const coachLabels = {
  next: 'بعدی',
  back: 'قبلی',
  finish: 'فهمیدم',
  skip: 'بعداً',
  close: 'بستن راهنما',
  pass: 'رد شو',
  fresh: 'تازه',
  tapHint: 'روی بخش روشن بزن',
  heading: (tour: string) => `راهنمای ${tour}`,
  count: (index: number, total: number) => `${toPersianDigits(index + 1)} از ${toPersianDigits(total)}`,
  gift: (amount: number) => `${toPersianDigits(amount)} آفرین هدیه`,
  giftHint: (how: 'tap' | 'end' | 'later', button: string) => giftHints[how](button),

  voiceOn: 'روشن کردن صدای راهنما',
  voiceOff: 'خاموش کردن صدای راهنما',
  play: 'پخش',
  pause: 'مکث',
  replay: 'دوباره گوش بده',
  listen: 'برای شنیدن بزن',
  unavailable: 'صدا نرسید',
  captions: 'زیرنویس',
  speed: 'سرعت صدای راهنما',
  rate: persianRate,
}

const giftHints = {
  tap: () => 'بزن روی بخش روشن و بگیرش',
  end: (button: string) => `با «${button}» مال توئه`,
  later: () => 'این راهنما رو تا آخر ببین، مال توئه',
}

export type CoachLabels = typeof coachLabels
