import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { mergeClassNames } from '@/ui/mergeClassNames'
import { Card } from '@/ui/surfaces/Card'

const webScheme = /^https?:\/\//

export type InviteCopy = 'code' | 'link'

interface InviteCodeCardProps {
  code: string
  /** The address, or the line that stands in for it. */
  link: string
  /** What was copied a moment ago. */
  copied: InviteCopy | null
  onCopy: (which: InviteCopy) => void
  /** There is nothing to copy yet. */
  disabled: boolean
}

export function InviteCodeCard({ code, link, copied, onCopy, disabled }: InviteCodeCardProps) {
  const isAddress = webScheme.test(link)
  const copyButton = (which: InviteCopy, label: string) => ({
    icon: <Icon name={copied === which ? 'check' : 'copy'} size={15} strokeWidth={2.3} />,
    onClick: () => onCopy(which),
    disabled,
    children: copied === which ? 'کپی شد' : label,
  })
  return (
    <Card tone="raised" pad="none">
      <div className="flex items-center justify-between gap-3 p-3.5">
        <div className="min-w-0">
          <p className="text-[11.5px] text-mut">کد دعوت تو</p>
          <bdi dir="ltr" className="select-all font-bold font-mono text-[22px] text-ink tracking-[0.16em]">
            {code}
          </bdi>
        </div>
        <Button size="sm" variant={copied === 'code' ? 'tonal' : 'secondary'} {...copyButton('code', 'کپی کد')} />
      </div>
      <div className="flex items-center gap-2 border-line-strong border-t border-dashed py-1.5 ps-3.5 pe-1.5">
        <Icon name="link" size={15} className="shrink-0 text-faint" />
        <span
          dir={isAddress ? 'ltr' : undefined}
          className={mergeClassNames('min-w-0 flex-1 truncate text-[12px] text-mut', isAddress && 'text-end font-mono')}
        >
          {link.replace(webScheme, '')}
        </span>
        <Button size="sm" variant="ghost" className="px-2 text-brand-text" {...copyButton('link', 'کپی لینک')} />
      </div>
    </Card>
  )
}
