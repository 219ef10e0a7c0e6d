import { version } from '../../package.json'

/** The version of the web bundle. It stands in package.json alone, so that a release can't raise only one of two. */
export const appVersion = version
