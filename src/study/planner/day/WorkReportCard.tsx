import { useState } from 'react'
import { useSession } from '@/auth/session/sessionQuery'
import { formatMinutesLong } from '@/core/format/durations'
import { settings } from '@/core/settings'
import { trackEvent } from '@/core/telemetry/telemetry'
import { Button } from '@/ui/controls/Button'
import { shareContent } from '@/ui/device/share'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { Badge } from '@/ui/surfaces/Badge'
import { Card } from '@/ui/surfaces/Card'
import { CardHead } from '../CardHead'
import { countText } from '../task/taskTexts'
import { SubjectBars } from '../week/SubjectBars'
import { type DayReport, dayReportText } from './dayReport'

const title = 'گزارش کار'
const sentTexts = { shared: 'فرستاده شد', copied: 'کپی شد؛ برای مشاورت بفرست' }

export function WorkReportCard({ report, today }: { report: DayReport; today: string }) {
  const firstName = useSession().data?.user.first_name
  const [sent, setSent] = useState<keyof typeof sentTexts | null>(null)

  async function share() {
    const text = dayReportText(report, today, firstName?.trim().split(/\s+/)[0] ?? '')
    const result = await shareContent({ title, text, url: settings.webAddress, dialogTitle: 'فرستادن گزارش کار' })
    if (result !== 'shared' && result !== 'copied') return
    trackEvent('planner_report_share')
    setSent(result)
  }

  return (
    <Card role="region" aria-label={title} className="flex flex-col gap-3">
      <CardHead icon={<Icon name="chart" size={18} />} title={title} line="از روی دورهای تمرکز و هدف‌هایی که ثبت کردی">
        <strong className="max-w-20 shrink-0 text-end font-black text-[13px] text-brand-text">
          {formatMinutesLong(report.minutes)}
        </strong>
      </CardHead>
      {(report.subjects.length > 0 || report.minutes === 0) && (
        <SubjectBars
          subjects={report.subjects}
          emptyText="هنوز دور تمرکزی ثبت نشده. روی یه کار «▶» بزن تا دقیقه‌هاش خودشون اینجا بیان."
        />
      )}
      <div className="flex flex-wrap gap-1.5">
        <ReportChip icon="check" text={countText(report.done, report.total, 'کار')} />
        {report.counts.map(({ unit, done, target }) => (
          <ReportChip key={unit} icon="target" text={countText(done, target, unit)} />
        ))}
      </div>
      <Button
        variant="secondary"
        size="sm"
        block
        icon={<Icon name={sent ? 'check' : 'share'} size={15} />}
        onClick={share}
      >
        {sent ? sentTexts[sent] : 'بفرست برای مشاور یا پشتیبان'}
      </Button>
    </Card>
  )
}

const ReportChip = ({ icon, text }: { icon: IconName; text: string }) => (
  <Badge
    icon={<Icon name={icon} size={13} className="text-brand-text" />}
    className="bg-ink/6 px-2.5 py-1 text-[11.5px]"
  >
    {text}
  </Badge>
)
