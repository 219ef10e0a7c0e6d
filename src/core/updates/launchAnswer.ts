import { createSignal } from '../signal'
import type { LaunchCheckAnswer } from './check/launchCheck'

/** The answer of the launch's check, from which the update screens go on. Nothing is given if there was none. */
export const launchAnswer = createSignal<LaunchCheckAnswer | undefined>()
