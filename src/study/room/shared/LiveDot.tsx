/** Marks what is happening right now. */
export const LiveDot = () => <span aria-hidden className="vm-live size-2 shrink-0 rounded-full bg-brand-mark" />
