type SpeechBubbleProps = { x: number; y: number; text: string; width?: number }

/** What a widget says while it reacts; its tip is at x, y. */
export function SpeechBubble({ x, y, text, width = 26 }: SpeechBubbleProps) {
  return (
    <g className="scene_bubble" aria-hidden>
      <rect x={x - width / 2} y={y - 13} width={width} height="10.5" rx="5.25" fill="#fff" />
      <path d={`M${x - 2} ${y - 2.8}L${x} ${y - 0.2}L${x + 2} ${y - 2.8}Z`} fill="#fff" />
      <text x={x} y={y - 5.6} fontSize="6.4" fontWeight="900" textAnchor="middle" direction="rtl" fill="#22243A">
        {text}
      </text>
    </g>
  )
}
