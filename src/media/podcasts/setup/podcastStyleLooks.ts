import type { IconName } from '@/ui/icons/iconArt'

const podcastStyleLooks: Partial<Record<string, { icon: IconName; hint: string }>> = {
  explain: { icon: 'bulb', hint: 'قدم‌به‌قدم، با یه مثال' },
  summary: { icon: 'summary', hint: 'نکته‌های اصلی، پشت سر هم' },
  review: { icon: 'target', hint: 'نکته‌های امتحانی و دام‌ها' },
  qa: { icon: 'chat', hint: 'سؤال و جواب کوتاه' },
}

/** The server may offer a style that this version of the app doesn't know. */
export const podcastStyleLook = (style: string) => podcastStyleLooks[style] ?? { icon: 'headphones' as const, hint: '' }
