/*
 * Puts the guides hub, a guided tour, a coach hint and the learning path on one page, with the
 * page's own state in place of real progress. Pressing a lesson records its id in done, and the
 * next render hands that back to the path card through wiring. The tour and the coach are started
 * by plain calls from buttons, not through this state. The tour finds its targets by name, so the
 * names in its steps have to match those given to the button and the drawer below.
 */
import { useState } from 'react'
import { builtInTours } from '@/guides/builtInTours'
import { GuidesHub } from '@/guides/GuidesHub'
import { GuidesRoot } from '@/guides/GuidesRoot'
import type { GuideTour } from '@/guides/guideRecords'
import { setCoach } from '@/guides/guideStore'
import { learnLessons } from '@/guides/learnLessons'
import { ClipCoachHint } from '@/guides/path/ClipCoachHint'
import { LearningPathCard } from '@/guides/path/LearningPathCard'
import { NewLessonCard } from '@/guides/path/NewLessonCard'
import { startTour } from '@/guides/tour/tourEngine'
import { coachAttr } from '@/ui/activity/coachTarget'
import { Button } from '@/ui/controls/Button'
import { SheetHost } from '@/ui/sheet/SheetHost'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { PageBody } from '@/ui/surfaces/PageBody'

// The list of guides and the learning path, with lessons that are done when they are pressed.

const noop = () => {}

/** Leads through a sheet that the student opens. */
const sheetTour: GuideTour = {
  ...builtInTours[0]!,
  id: 'trial',
  title: 'آزمایش',
  steps: [
    { id: 'open', target: 'trial.open', advance: 'tap', title: 'بازش کن', body: 'این دکمه رو بزن.' },
    { id: 'sheet', target: 'trial.sheet', pad: 0, title: 'این برگه', body: 'از پایین اومد بالا.' },
    { id: 'gone', target: 'trial.gone', title: 'نیست', body: 'این قدم دیده نمی‌شه.' },
    { id: 'path', target: 'home.learn', title: 'مسیر', body: 'دوباره روی صفحه.' },
  ],
}

export default function GuidesPage() {
  const [isHubOpen, setHubOpen] = useState(false)
  const [isSheetOpen, setSheetOpen] = useState(false)
  // Grows as lessons are pressed and is never emptied here. The first press also turns on cropping
  // for the clip hint, since that asks for a length above 0.
  const [done, setDone] = useState<string[]>([])
  // 'book' is added by hand because it does not come from the ids of learnLessons, yet it needs
  // wiring too.
  const ids = ['book', ...learnLessons.map(({ id }) => id)]
  // The updater form of setDone adds to the latest list, so a go kept from an earlier render does
  // not drop lessons finished since.
  const wiring = Object.fromEntries(
    ids.map(id => [id, { done: done.includes(id), go: () => setDone(before => [...before, id]) }]),
  )
  // No element here carries 'trial.gone', which gives the tour a step without a target. The
  // new-lesson card takes index 3, so learnLessons must hold at least four lessons.
  return (
    <SheetHost>
      <PageBody className="mx-auto flex h-full max-w-[560px] flex-col gap-4 overflow-y-auto px-4.5">
        <div className="flex gap-2">
          <Button size="sm" onClick={() => setHubOpen(true)}>
            راهنماها
          </Button>
          <Button size="sm" variant="secondary" onClick={() => setCoach('clip')}>
            برش
          </Button>
        </div>
        <div className="flex gap-2">
          <Button size="sm" variant="tonal" onClick={() => startTour(sheetTour, { force: true })}>
            گشت
          </Button>
          <Button size="sm" variant="secondary" onClick={() => setSheetOpen(true)} {...coachAttr('trial.open')}>
            برگه
          </Button>
        </div>
        <ClipCoachHint cropping={done.length > 0} />
        <LearningPathCard wiring={wiring} reward={rule => (rule === 'focus_full' ? 10 : 2)} />
        <NewLessonCard lesson={learnLessons[3]!} reward={2} onGo={noop} onClose={noop} />
      </PageBody>
      <StudyDrawer open={isSheetOpen} onOpenChange={setSheetOpen} coach="trial.sheet" title="برگه">
        <div className="h-64 p-5">
          <Button onClick={() => setSheetOpen(false)}>بستن</Button>
        </div>
      </StudyDrawer>
      <GuidesHub open={isHubOpen} current="home" onClose={() => setHubOpen(false)} />
      <GuidesRoot />
    </SheetHost>
  )
}
