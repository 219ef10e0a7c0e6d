import type { Starter } from '@/zerivu/entry/ZerivuStarterGrid'
import { focusQuizDraft } from '../../data/afterRound/focusQuizOffer'

/** Asks about what the student is studying, as closely as the timer knows it. */
export function deskQuestion(topicLabel: string | null, bookLabel: string | null) {
  const topic = topicLabel?.trim()
  const book = bookLabel?.trim()
  if (topic) return `سر «${topic}» گیر کردی؟ بپرس`
  return book ? `سر ${book} گیر کردی؟ بپرس` : 'هر سؤالی از کتاب‌هات داری، همینجا بپرس'
}

/** Without a topic, a draft ends in a space, so that the student can add the chapter's name. */
export function deskStarters(topicLabel: string | null): (Omit<Starter, 'onClick'> & { draft: string })[] {
  const topic = topicLabel?.trim()
  return [
    {
      id: 'summary',
      icon: 'summary',
      label: 'خلاصهٔ همین فصل',
      draft: topic ? `«${topic}» رو خلاصه کن و نکته‌های مهمش رو بگو.` : 'خلاصه کن و نکته‌های مهمش رو بگو، از فصل ',
    },
    { id: 'quiz', icon: 'quiz', label: 'ازم آزمونک بگیر', draft: focusQuizDraft(topicLabel) },
    {
      id: 'konkur',
      icon: 'key',
      label: 'نکتهٔ کنکوری',
      draft: topic ? `نکته‌های کنکوری «${topic}» چیه؟` : 'نکته‌های کنکوری فصل ',
    },
  ]
}
