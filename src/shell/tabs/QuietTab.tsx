/*
 * Shows a centred icon, title and text in place of a tab's content. The tab only selects an entry
 * from a fixed table, so the component holds no state and loads nothing.
 */
import type { TabId } from '@/core/nav/navEntry'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import { PageBody } from '@/ui/surfaces/PageBody'

/**
 * The `Record` type requires an entry for each `TabId`. A new tab without words therefore fails to
 * compile, and the lookup in `QuietTab` needs no fallback.
 */
const words: Record<TabId, { icon: IconName; title: string; body: string }> = {
  home: { icon: 'home', title: 'خوش اومدی', body: 'داریم اینجا رو برات می‌چینیم. به‌زودی روزت از همینجا شروع می‌شه.' },
  study: { icon: 'timer', title: 'تایمرت در راهه', body: 'به‌زودی برنامه و دورهای تمرکزت همینجاست.' },
  library: {
    icon: 'book',
    title: 'قفسه‌ها خالی نمی‌مونن',
    body: 'کتاب‌هات رو داریم می‌چینیم. به‌زودی همینجا ورقشون می‌زنی.',
  },
  profile: { icon: 'user', title: 'این گوشه مال توئه', body: 'به‌زودی خودت و پیشرفتت رو همینجا می‌بینی.' },
}

/** The placeholder for a tab that has no screen yet. */
export function QuietTab({ tab }: { tab: TabId }) {
  const { icon, title, body } = words[tab]
  return (
    <PageBody className="flex min-h-full flex-col justify-center">
      <EmptyState
        visual={
          <span className="grid size-18 place-items-center rounded-vm-xl bg-brand-quiet text-brand-text">
            <Icon name={icon} size={32} />
          </span>
        }
        title={title}
        body={body}
      />
    </PageBody>
  )
}
