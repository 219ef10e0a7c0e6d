import path from 'node:path'

/** The build that browser tests open. E2E_DIST names another folder; a build that stands there is used as it is. */
export const dist = path.resolve(import.meta.dirname, '../..', process.env.E2E_DIST || 'build/test')
