import { createSignal } from '../signal'
import type { LaunchCheckAnswer } from './check/launchCheck'

/**
 * The server's answer to the update check at launch, which the update screens use too. It is undefined if there was
 * none.
 */
export const launchAnswer = createSignal<LaunchCheckAnswer | undefined>()
