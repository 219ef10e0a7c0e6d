export const GoalTargetIcon = ({ size = 22 }: { size?: number }) => (
  <svg
    width={size}
    height={size}
    viewBox="0 0 24 24"
    fill="none"
    strokeWidth="2"
    strokeLinecap="round"
    strokeLinejoin="round"
    className="shrink-0 stroke-brand-text"
    aria-hidden
  >
    <circle cx="11" cy="13" r="8.5" />
    <circle cx="11" cy="13" r="4.5" />
    <circle cx="11" cy="13" r="1" className="fill-brand-text" stroke="none" />
    <path d="m11 13 9-9M16.5 3.8v3.7h3.7" className="stroke-ember" />
  </svg>
)
