import { settings } from '../settings'
import type { InstallStore } from './platform'

export const installStoreLabels: Record<InstallStore, string> = { bazaar: 'بازار', myket: 'مایکت' }

/** The app's page on each store. */
export const installStorePages: Record<InstallStore, string> = {
  bazaar: settings.bazaarPage || `https://cafebazaar.ir/app/${settings.androidPackage}`,
  myket: settings.myketPage || `https://myket.ir/app/${settings.androidPackage}`,
}
