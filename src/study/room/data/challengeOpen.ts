import { createStore } from 'zustand'

/** `wanted` is true from when another screen asked for the challenge until the room's card has opened it. */
export const challengeOpenStore = createStore<{ wanted: boolean }>()(() => ({ wanted: false }))

/** Asks the study room to open its challenge the next time it is shown. */
export const requestChallengeOpen = () => challengeOpenStore.setState({ wanted: true })
