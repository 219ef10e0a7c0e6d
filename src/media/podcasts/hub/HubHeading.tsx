export const HubHeading = ({ title, note }: { title: string; note: string }) => (
  <div className="flex items-baseline gap-2">
    <h2 className="font-black text-[16px] text-ink">{title}</h2>
    <span className="min-w-0 truncate text-[11.5px] text-faint">{note}</span>
  </div>
)
