/** The app's public addresses; the build makes a static page for each. */
export const appPaths = [
  '/',
  '/auth/mobile',
  '/auth/password',
  '/auth/otp',
  '/onboarding/name',
  '/onboarding/avatar',
  '/onboarding/stage',
  '/onboarding/track',
  '/onboarding/field',
  '/onboarding/group',
  '/onboarding/major',
  '/onboarding/grade',
  '/onboarding/review',
  '/legal/privacy',
  '/legal/terms',
  '/profile/education',
  '/profile/security',
  '/gift',
  '/jozve/connect',
  // These pages are empty, and nothing links to them.
  '/dev/board',
  '/dev/coach',
  '/dev/duel',
  '/dev/invite',
  '/dev/league',
  '/dev/news',
  '/dev/performance',
  '/dev/podcast',
  '/dev/streak',
] as const

export type AppPath = (typeof appPaths)[number]
