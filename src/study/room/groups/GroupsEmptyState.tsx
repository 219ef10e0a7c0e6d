/*
 * Invites a student without a group to make one or to enter a friend's code, and only reports
 * which was chosen.
 */
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import type { GroupAddMode } from './GroupTabs'

/**
 * `GroupView` shows this when its `groupId` is null. The plus button of `GroupTabs` is missing
 * while the list of groups is empty, so both modes have to be offered here; dropping one would
 * leave a new student without that way in.
 */
export const GroupsEmptyState = ({ onCreate }: { onCreate: (mode: GroupAddMode) => void }) => (
  <Card pad="lg" className="flex flex-col items-center gap-2.5 text-center">
    <span className="grid size-12 place-items-center rounded-vm-lg bg-brand-quiet text-brand-text">
      <Icon name="users" size={23} strokeWidth={2.2} />
    </span>
    <h2 className="font-black text-[16px] text-ink">با دوستات یه گروه مطالعه بساز</h2>
    <p className="max-w-90 text-pretty pb-1.5 text-[12.5px] text-mut leading-7">
      هر هفته یه هدف با هم می‌ذارید، شعلهٔ روزهای پشت‌سرهم رو روشن نگه می‌دارید و جدول امروزِ خودتون رو می‌بینید. فقط اسم
      کوچیک، آواتار و دقیقه‌ها دیده می‌شه.
    </p>
    <Button block size="lg" icon={<Icon name="plus" size={18} strokeWidth={2.6} />} onClick={() => onCreate('create')}>
      ساختن گروه
    </Button>
    <Button variant="ghost" size="sm" onClick={() => onCreate('code')}>
      کد گروه دوستم رو دارم
    </Button>
  </Card>
)
