import { toPersianDigits } from '@/core/format/persian'

/** The next sitting of an exam that the student prepares for. */
export interface FollowedExam {
  title: string
  daysLeft: number
  isBehind: boolean
  /** The percentage covered minus the percentage planned by now. It is negative when the student is behind. */
  paceDelta: number | null
}

/** Returns the texts of the counsellor's card, and the request that it puts into the composer. */
export function counselOffer(exam: FollowedExam | null) {
  const general = {
    title: 'برنامه‌ات رو با مشاور بچین',
    line: 'با وقت آزادت و درس‌هات، برنامهٔ هفته رو برات می‌چینه و هر هفته مرورش می‌کنه',
    request: '',
  }
  if (!exam) return general

  const { title, daysLeft, isBehind, paceDelta } = exam
  const name = title.startsWith('آزمون') ? title : `آزمون ${title}`
  if (isBehind) {
    const gap = paceDelta !== null && paceDelta < 0 ? `${toPersianDigits(-paceDelta)}٪ ` : ''
    return {
      title: 'عقب افتادی؟ با هم جبرانش کنیم',
      line: `${gap}از برنامهٔ ${title} عقبی؛ مشاور جبرانش رو روزبه‌روز می‌چینه`,
      request: `از برنامهٔ ${name} عقبم؛ یه برنامهٔ جبرانی تا روز آزمون برام بچین`,
    }
  }
  return {
    ...general,
    ...(daysLeft > 0 && { line: `${toPersianDigits(daysLeft)} روز تا ${title}؛ برنامهٔ هر روزش رو با وقت خودت بچینه` }),
    request: `برای ${name} یه برنامهٔ روزبه‌روز برام بچین`,
  }
}
