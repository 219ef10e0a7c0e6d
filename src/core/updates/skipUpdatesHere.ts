import { isNativePlatform } from '../android/platform'
import { isOwnMachine } from './isOwnMachine'

/** A page on the developer's own machine is left as it is. */
export const skipUpdatesHere = () => import.meta.env.DEV || (!isNativePlatform() && isOwnMachine())
