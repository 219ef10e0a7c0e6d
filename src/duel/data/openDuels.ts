import { create } from 'zustand'

type DuelTarget = { kind: 'duels' } | { kind: 'duel'; id: string }

interface OpenDuelRequest {
  /** Stays set once it is answered. Each call makes a new one, so asking twice for the same duel opens it twice. */
  request: { target: DuelTarget; seq: number } | null
  open: (target: DuelTarget) => void
}

/** Lets any screen ask the root screen for the duels hub or a duel's page. */
export const useOpenDuelRequest = create<OpenDuelRequest>()((set, get) => ({
  request: null,
  open: target => set({ request: { target, seq: (get().request?.seq ?? 0) + 1 } }),
}))

const { open } = useOpenDuelRequest.getState()

export const openDuelsHub = () => open({ kind: 'duels' })

export const openDuelPage = (id: string) => open({ kind: 'duel', id })
