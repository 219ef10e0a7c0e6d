/**
 * Draws the band with a faint shine, then the cups over its ends, which stop at y 72 inside cups
 * that span 68 to 89. The accent colours just the rims of the cups.
 */
export function Headphones({ accent }: { accent: string }) {
  return (
    <g fill="none" strokeLinecap="round">
      <path d="M69.6 72V59C72 44.6 82 35 96 35C110 35 120 44.6 122.4 59V72" stroke="#2D3148" strokeWidth="5" />
      <path
        d="M70.6 58.6C73.4 45.2 82.6 35.8 96 35.4C105 35.4 112.4 39 117 45"
        stroke="#fff"
        strokeWidth="1.3"
        strokeOpacity="0.18"
      />
      {[64.2, 116.8].map(x => (
        <g key={x}>
          <rect x={x} y="68" width="11" height="21" rx="5.5" fill="#2D3148" stroke={accent} strokeWidth="2.4" />
          <path d={`M${x + 4.2} 74.4v7.6`} stroke="#fff" strokeWidth="1.8" strokeOpacity="0.3" />
        </g>
      ))}
    </g>
  )
}
