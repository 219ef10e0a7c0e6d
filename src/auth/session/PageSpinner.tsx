/** Shown while a page waits. The ring appears late, so that a short wait shows nothing. */
export function PageSpinner() {
  return (
    <div role="status" aria-label="در حال بارگذاری" className="flex h-full min-h-60 items-center justify-center">
      <span className="animate-[fadeUp_0.3s_0.35s_both]">
        <span className="block size-9 animate-spin rounded-full border-3 border-line-strong border-t-brand-mark" />
      </span>
    </div>
  )
}
