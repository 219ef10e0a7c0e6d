import { settings } from '../settings'

/** The prefix for every path that begins with /api/v1/. It is empty when the API shares the page's origin. */
export const apiBaseUrl = settings.apiBase.replace(/\/+$/, '')
