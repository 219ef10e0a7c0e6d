import { useLatestCallback } from '@/ui/activity/useLatestCallback'
import { type SlashOption, useSlashMenu } from '../../composer/useSlashMenu'
import type { Tutor } from './useTutor'

/** The composer's slash menu. A quiz is asked for without another tap; every other command only prepares the question. */
export function useTutorSlash({ props, choices, book, prices, box, field, queue }: Tutor) {
  const onCommand = useLatestCallback((option: SlashOption) => {
    if (option.kind !== 'command' || option.action !== 'quiz') return false
    queue.submit({ text: option.text, action: 'quiz' })
    return true
  })
  return useSlashMenu({
    ...box,
    field,
    topics: props.topics,
    enabled: !book.needsBook && !choices.counsel,
    onCommand,
    costs: prices.costs,
  })
}
