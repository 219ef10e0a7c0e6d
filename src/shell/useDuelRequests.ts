import { useEffect } from 'react'
import { useNavStack } from '@/core/nav/navStack'
import { openDuelsHub, useOpenDuelRequest } from '@/duel/data/openDuels'
import { readPendingDuelCode } from '@/economy/pendingCodes'

/** Opens the duels that other screens ask for, and the duels hub for an invitation that came with a link. */
export function useDuelRequests(userId: string | null) {
  // The store keeps its last request, which must not be opened again when the root screen is mounted anew. So this hears
  // of new ones only.
  useEffect(
    () =>
      useOpenDuelRequest.subscribe(({ request }) => {
        const { stack, openDuels, openDuel } = useNavStack.getState()
        if (request?.target.kind === 'duel') openDuel(request.target.id)
        else if (request && stack.at(-1)?.kind !== 'duels') openDuels()
      }),
    [],
  )

  useEffect(() => {
    if (!userId) return
    const openInvitation = () => {
      if (readPendingDuelCode()) openDuelsHub()
    }
    openInvitation()
    // A link that reaches the running Android app also opens its start screen. The hub has to come after that.
    const onLink = () => queueMicrotask(openInvitation)
    window.addEventListener('velmor:gift-link', onLink)
    return () => window.removeEventListener('velmor:gift-link', onLink)
  }, [userId])
}
