export const accountOwnerKey = 'velmor.account-owner:v1'
export const unwipedKey = 'velmor.unwiped:v1'

/** Stored keys that belong to the device, not to a student: no wipe removes them. */
export const deviceKeptKeys: ReadonlySet<string> = new Set([
  accountOwnerKey,
  unwipedKey,
  'velmor.client-commands-seen:v1',
  'study-theme',
  'theme',
  'orvane-study-device-id',
  'orvane.auth.refresh.lock.v1',
  'velmor.logout-pending:v1',
  'study-forced-update',
  'velmor.ota:v1',
  'velmor-pending-invite:v1',
  'velmor-pending-group:v1',
  'velmor-pending-duel:v1',
  'velmor-pending-occasion:v1',
  'velmor-occasion-src:v1',
  'velmor.flags.device.v1',
  'velmor.reader-open:v1',
  'velmor.reader-light:v1',
])
