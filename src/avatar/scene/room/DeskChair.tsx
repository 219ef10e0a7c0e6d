export function DeskChair() {
  return (
    <>
      <path d="M74 168V195M118 168V195" stroke="#1A2033" strokeWidth="3" strokeLinecap="round" />
      <rect x="64" y="103" width="64" height="66" rx="16" fill="#222A40" />
      <rect x="70" y="109" width="52" height="54" rx="12" fill="#2C3552" fillOpacity="0.7" />
    </>
  )
}
