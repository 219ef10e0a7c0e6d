/**
 * Draws the lenses, then bridge and temples, then the glints. The round shape uses a corner radius
 * of 6.2, half the lens height of 12.4, which turns the short sides into half circles.
 */
export function Glasses({ shape }: { shape: 'round' | 'square' }) {
  return (
    <g fill="none" strokeLinecap="round">
      {[79, 97.4].map(x => (
        <rect
          key={x}
          x={x}
          y="71"
          width="15.6"
          height="12.4"
          rx={shape === 'round' ? 6.2 : 2.6}
          fill="#fff"
          fillOpacity="0.14"
          stroke="#2F2E45"
          strokeWidth="1.8"
        />
      ))}
      <path
        d="M94.6 76.2C95.4 75.4 96.6 75.4 97.4 76.2M79 76L75.4 75M113 76L116.6 75"
        stroke="#2F2E45"
        strokeWidth="1.8"
      />
      <path d="M82 76.4L84.4 73.6M100.4 76.4L102.8 73.6" stroke="#fff" strokeWidth="1.2" strokeOpacity="0.55" />
    </g>
  )
}
