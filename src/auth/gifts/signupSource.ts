import { z } from 'zod'
import { lenientOptionalText } from '@/core/records/lenientFields'
import { readStored, writeStored } from '@/core/storage/localStore'

const sourceKey = 'velmor-signup-source:v1'
const utmNames = ['utm_source', 'utm_medium', 'utm_campaign', 'utm_content', 'utm_term'] as const
const clickNames = ['gclid', 'gbraid', 'wbraid', 'fbclid', 'igshid']
const inAppBrowsers = [
  { app: 'instagram', mark: /Instagram/i },
  { app: 'facebook', mark: /FBAN|FBAV|FB_IAB/i },
  { app: 'linkedin', mark: /LinkedInApp/i },
  { app: 'twitter', mark: /Twitter/i },
]
const localHosts = ['localhost', '127.0.0.1', '[::1]']

const signupSourceSchema = z.object({
  utm_source: lenientOptionalText,
  utm_medium: lenientOptionalText,
  utm_campaign: lenientOptionalText,
  utm_content: lenientOptionalText,
  utm_term: lenientOptionalText,
  /** Which kind of advertisement's mark the link carried, not the mark itself. */
  click_id: lenientOptionalText,
  site_referrer: lenientOptionalText,
  site_page: lenientOptionalText,
  landing: lenientOptionalText,
  referrer: lenientOptionalText,
  in_app: lenientOptionalText,
})
/** Where the student first heard of the app. */
type SignupSource = z.infer<typeof signupSourceSchema>

export const readSignupSource = () => readStored(sourceKey, signupSourceSchema)

/** Stores where the student came from. The first visit that has a source decides it for good. */
export function captureSignupSource(
  address: string = location.href,
  referrer: string = document.referrer,
  userAgent: string = navigator.userAgent,
) {
  const stored = readSignupSource()
  if (stored && isMeaningful(stored)) return
  const source = readSource(address, referrer, userAgent)
  if (source && (!stored || isMeaningful(source))) writeStored(sourceKey, source)
}

const isMeaningful = (source: SignupSource) =>
  Boolean(
    source.utm_source ||
      source.click_id ||
      source.referrer ||
      source.site_referrer ||
      source.site_page ||
      source.in_app,
  )

function readSource(address: string, referrer: string, userAgent: string): SignupSource | null {
  const page = parseAddress(address)
  if (!page) return null
  const parameter = (name: string) => page.searchParams.get(name)?.trim() || undefined
  const sitePage = parameter('src_page')
  const from = parseAddress(referrer)
  const isOwn = from && (from.host === page.host || localHosts.includes(from.hostname))
  return {
    ...Object.fromEntries(utmNames.map(name => [name, parameter(name)?.slice(0, 128)])),
    click_id: clickNames.find(parameter),
    site_referrer: cleanReferrer(parameter('src_ref')),
    site_page: sitePage?.startsWith('/') ? sitePage.slice(0, 200) : undefined,
    landing: localHosts.includes(page.hostname) ? undefined : page.pathname.slice(0, 200),
    referrer: isOwn ? undefined : cleanReferrer(referrer),
    in_app: inAppBrowsers.find(({ mark }) => mark.test(userAgent))?.app,
  }
}

/** Without query and fragment, which may tell more than where the student came from. */
function cleanReferrer(address: string | undefined) {
  const from = parseAddress(address)
  if (from?.protocol === 'android-app:') return `android-app://${from.host}`
  if (from?.protocol !== 'https:' && from?.protocol !== 'http:') return undefined
  return (from.origin + from.pathname).slice(0, 300)
}

function parseAddress(address: string | undefined) {
  try {
    return address ? new URL(address) : null
  } catch {
    return null
  }
}
