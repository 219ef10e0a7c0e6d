/** The pixel widths in which the server has covers. */
const coverWidthSteps = [180, 240, 360, 480, 720]

export const withQuery = (address: string, query: string) => `${address}${address.includes('?') ? '&' : '?'}${query}`

/** The address of a cover in the smallest width that is sharp when drawn so wide. */
export function coverUrlForWidth(address: string, width: number) {
  if (!/\/cover(\?|$)/.test(address)) return address
  const ratio = Math.min(3, Math.max(1, window.devicePixelRatio || 2))
  const step = coverWidthSteps.find(step => step >= Math.ceil(width * ratio))
  return step ? withQuery(address, `w=${step}`) : address
}
