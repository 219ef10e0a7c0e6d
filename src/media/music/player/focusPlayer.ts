import { hasNativeFocusAudio } from './focusAudio'
import { createNativePlayer } from './nativePlayer'
import type { FocusPlayer } from './playerState'
import { createWebPlayer } from './webPlayer'

let player: FocusPlayer | undefined

/** The app's one player of focus music: the Android shell's own, or else the page's. */
export const getFocusPlayer = () => (player ??= hasNativeFocusAudio() ? createNativePlayer() : createWebPlayer())
