import { renderToString } from 'react-dom/server'
import { appVersion } from '@/core/appVersion'
import { brandInfo } from '@/core/brand'
import { firstLaunchState, launchLabel } from '@/core/launch/launchProgress'
import { LaunchSplash } from '../launch/LaunchSplash'

// The build imports this file to put the splash into the static pages and to write the web manifest.

/** Returns the HTML of the splash in its initial state. */
export const splashMarkup = () =>
  renderToString(<LaunchSplash readProgress={() => 0} label={launchLabel(firstLaunchState)} ready={false} />)

const icon = (file: string, size: number, purpose = 'any') => ({
  src: `/logo/${file}.png?v=${appVersion}`,
  sizes: `${size}x${size}`,
  type: 'image/png',
  purpose,
})

export const webManifest = {
  name: brandInfo.brand,
  short_name: brandInfo.brand,
  description: 'ولمور — همراه درس‌خواندن: کتاب، تمرکز و dazo.',
  dir: 'rtl',
  lang: 'fa',
  start_url: '/',
  scope: '/',
  display: 'standalone',
  orientation: 'portrait',
  background_color: '#0B0F14',
  theme_color: '#0B0F14',
  prefer_related_applications: false,
  related_applications: [{ platform: 'play', id: brandInfo.androidPackage }],
  icons: [icon('icon-192', 192), icon('icon-512', 512), icon('icon-512-maskable', 512, 'maskable')],
}
