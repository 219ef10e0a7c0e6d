import { useEffect, useState } from 'react'

const awakeMs = 16_000

/**
 * Whether somebody is likely to look: for a while from the occasion on, and after each touch. A round lasts for long,
 * and what moves without end keeps the screen's chip and the battery busy all the while.
 */
export function useAwake(occasion: unknown) {
  const [isAwake, setAwake] = useState(true)
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout>
    const wake = () => {
      setAwake(true)
      clearTimeout(timer)
      timer = setTimeout(() => setAwake(false), awakeMs)
    }
    wake()
    window.addEventListener('pointerdown', wake, { passive: true })
    return () => {
      clearTimeout(timer)
      window.removeEventListener('pointerdown', wake)
    }
  }, [occasion])
  return isAwake
}
