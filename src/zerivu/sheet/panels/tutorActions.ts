import type { CostQuotes } from '@/economy/economyRecords'
import type { IconName } from '@/ui/icons/iconArt'
import { commandCost, commandIcons, quickCommands } from '../../composer/quickCommands'

/** A row of the actions sheet. */
export interface ZerivuAction {
  id: string
  /** "ask" for a question, "make" for something that the tutor produces. */
  group: 'ask' | 'make'
  label: string
  hint: string
  icon: IconName
  /** A text that ends in a colon and a space is followed by the student's own question. */
  text: string
  /** A quiz is asked for at once. Other actions only prepare the question. */
  send?: 'quiz'
  cost: number
  /** Marked as new. */
  fresh?: boolean
}

const guideCommand = {
  id: 'guide',
  label: 'راهنماییم کن',
  hint: 'جواب رو نگو؛ قدم‌به‌قدم خودم برسم',
  text: 'جواب آخر رو نگو. قدم‌به‌قدم راهنماییم کن تا خودم حلش کنم: ',
}

export const examNightCommand = {
  id: 'exam-night',
  label: 'شب امتحان',
  hint: 'نکته‌های مهم، سؤال‌های محتمل، یه آزمونک کوتاه',
  text: 'فردا امتحان دارم. از این بخش نکته‌های مهم رو خلاصه بگو، سؤال‌های محتمل رو با جواب بیار و آخرش بپرس آزمونک می‌خوام یا نه: ',
}

export function tutorActions(costs: CostQuotes): ZerivuAction[] {
  const commands = quickCommands.map(
    (command): ZerivuAction => ({
      id: command.id,
      group: command.action ? 'make' : 'ask',
      label: command.label,
      hint: command.hint,
      icon: commandIcons[command.id] ?? 'chat',
      text: command.text,
      send: command.action === 'quiz' ? 'quiz' : undefined,
      cost: commandCost(command, costs),
    }),
  )
  const fresh = { group: 'ask', cost: costs.chat, fresh: true } as const
  const [first, ...others] = commands.filter(({ group }) => group === 'ask')
  return [
    first!,
    { ...guideCommand, ...fresh, icon: 'hand' },
    ...others,
    { ...examNightCommand, ...fresh, icon: 'moon' },
    ...commands.filter(({ group }) => group === 'make'),
  ]
}
