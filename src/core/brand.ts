import { settings } from './settings'

export const brandInfo = {
  operator: 'تیم ولمور',
  brand: 'ولمور',
  website: settings.siteAddress,
  app: settings.webAddress,
  androidPackage: settings.androidPackage,
  bale: settings.baleLink,
  baleLabel: settings.baleHandle,
}

export const supportChannels = [
  { id: 'bale', label: 'پیام‌رسان بله', value: brandInfo.baleLabel, href: brandInfo.bale, ltr: true },
]
