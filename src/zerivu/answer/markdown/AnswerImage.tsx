import { parseUrl } from '@/core/links/parseUrl'

/** Returns the address if it is an absolute one with https. Anything else in an answer isn't followed. */
function safeAddress(address: unknown) {
  const url = typeof address === 'string' ? parseUrl(address) : null
  return url?.protocol === 'https:' ? url.href : null
}

/** A picture of an answer, which leads to itself. */
export function AnswerImage({ src, alt }: { src?: unknown; alt?: string }) {
  const address = safeAddress(src)
  if (!address) {
    const label = alt || 'تصویر قابل نمایش نیست'
    return (
      <span role="img" aria-label={label}>
        {label}
      </span>
    )
  }
  return (
    <a href={address} target="_blank" rel="noopener noreferrer">
      <img src={address} alt={alt || 'تصویر آموزشی'} loading="lazy" referrerPolicy="no-referrer" />
    </a>
  )
}
