import { useNavStack } from '@/core/nav/navStack'
import type { useOpenDuelRequest } from '@/duel/data/openDuels'

/** Opens the duels hub or the duel that another screen has just asked for. */
export function answerDuelRequest({ request }: ReturnType<typeof useOpenDuelRequest.getState>) {
  const { stack, openDuels, openDuel } = useNavStack.getState()
  if (request?.target.kind === 'duel') openDuel(request.target.id)
  else if (request && stack.at(-1)?.kind !== 'duels') openDuels()
}
