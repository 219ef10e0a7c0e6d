import { useState } from 'react'
import { settings } from '@/core/settings'
import css from './answer.module.css'

/** An emoji looks the same on every device when its picture is there. Otherwise the device draws its own. */
export function EmojiImage({ code, sign }: { code: string; sign: string }) {
  const [hasFailed, setHasFailed] = useState(false)
  if (!code || !settings.emojiOrigin || hasFailed) return <span className={css.emoji}>{sign}</span>
  return (
    <img
      src={`${settings.emojiOrigin}/s/e/notoemoji/latest/${code}/emoji.svg`}
      alt={sign}
      width={24}
      height={24}
      decoding="async"
      draggable={false}
      className={css.emojiImage}
      onError={() => setHasFailed(true)}
    />
  )
}
