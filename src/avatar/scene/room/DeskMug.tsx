import { Steam } from './Steam'

export function DeskMug({ color }: { color: string }) {
  return (
    <>
      <Steam x={144.6} y={126} step={3.4} width={1.8} rise="-14px" />
      <path d="M155.4 132.4C161.4 131.6 161.4 140.6 155 140" fill="none" stroke={color} strokeWidth="2.8" />
      <rect x="141" y="128.6" width="15" height="16" rx="4" fill={color} />
      <ellipse cx="148.5" cy="129.4" rx="5.6" ry="1.8" fill="#765143" />
      <path d="M143.8 134V139.6" stroke="#fff" strokeWidth="1.4" strokeLinecap="round" strokeOpacity="0.35" />
    </>
  )
}
