import { settings } from '../settings'

/** Stands before every path that begins with /api/v1/; empty when the API shares the page's origin. */
export const apiBaseUrl = settings.apiBase.replace(/\/+$/, '')
