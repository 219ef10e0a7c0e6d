import { useInfiniteQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { failsAtOnce } from '@/core/api/failsAtOnce'
import { useLocalDay } from '@/core/time/useLocalDay'
import { Button } from '@/ui/controls/Button'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { Icon } from '@/ui/icons/Icon'
import { Skeleton } from '@/ui/indicators/Skeleton'
import { Card } from '@/ui/surfaces/Card'
import { findScrollFrame } from '@/ui/surfaces/findScrollFrame'
import { type AfarinDirection, fetchAfarinHistory } from '../../economyApi'
import type { AfarinEntry } from '../../economyRecords'
import { AfarinHistoryRun } from './AfarinHistoryRun'
import { type AfarinDayGroup, groupAfarinHistory, historyDayName, type WayTitles } from './historyGroups'
import { SignedAmount } from './SignedAmount'

const segments = [
  { value: 'all', label: 'همه' },
  { value: 'in', label: 'گرفتم' },
  { value: 'out', label: 'خرج کردم' },
] as const

const emptyLines = {
  all: 'هنوز آفرینی نگرفتی؛ اولین گفتار رو تا آخر بخون',
  in: 'هنوز آفرینی نگرفتی',
  out: 'هنوز آفرینی خرج نکردی',
}

const passes = (filter: AfarinDirection, { amount }: AfarinEntry) =>
  filter === 'all' || (filter === 'in' ? amount > 0 : amount < 0)

/** The ledger, page by page. `recent` stands in until the first page has arrived. */
export function AfarinHistory({ recent, titles }: { recent: AfarinEntry[]; titles: WayTitles }) {
  const [filter, setFilter] = useState<AfarinDirection>('all')
  const { data, isLoading, isError, hasNextPage, isFetchingNextPage, fetchNextPage, refetch } = useInfiniteQuery({
    queryKey: ['afarin', 'history', filter],
    queryFn: ({ pageParam }) => fetchAfarinHistory(pageParam, filter),
    initialPageParam: null as string | null,
    getNextPageParam: page => page.next_cursor,
    staleTime: 30_000,
    ...failsAtOnce,
  })
  const days = groupAfarinHistory(
    data ? data.pages.flatMap(page => page.items) : recent.filter(entry => passes(filter, entry)),
    titles,
  )

  return (
    <>
      <SegmentedControl
        aria-label="کدوم تراکنش‌ها"
        segments={segments}
        value={filter}
        onChange={setFilter}
        className="bg-raised shadow-none inset-ring inset-ring-line-strong"
      />
      {days.map(day => (
        <HistoryDay key={day.key} day={day} titles={titles} />
      ))}
      {days.length === 0 && isLoading && <AfarinHistorySkeleton />}
      {days.length === 0 && data && <p className="py-6 text-center text-[12.5px] text-mut">{emptyLines[filter]}</p>}
      {isFetchingNextPage && <AfarinHistorySkeleton rows={2} />}
      {isError && !isFetchingNextPage && (
        <Button
          variant="secondary"
          size="sm"
          className="self-center"
          icon={<Icon name="refresh" size={15} />}
          onClick={() => (hasNextPage ? fetchNextPage() : refetch())}
        >
          تاریخچه نیومد؛ دوباره
        </Button>
      )}
      {hasNextPage && !isFetchingNextPage && !isError && (
        <OlderButton key={`${filter}:${data?.pages.length}`} onLoad={() => fetchNextPage()} />
      )}
      {data && !hasNextPage && days.length > 0 && (
        <p className="py-2 text-center text-[11.5px] text-faint">تاریخچه از اینجا شروع شد</p>
      )}
    </>
  )
}

function HistoryDay({ day, titles }: { day: AfarinDayGroup; titles: WayTitles }) {
  return (
    <div className="pt-1 [contain-intrinsic-size:auto_160px] [content-visibility:auto]">
      <div className="mb-1.5 flex items-baseline justify-between px-1 text-mut">
        <h4 className="font-extrabold text-[12.5px]">{historyDayName(day.start, useLocalDay())}</h4>
        <span className="text-[11px]">
          جمع روز <SignedAmount value={day.net} size={11.5} />
        </span>
      </div>
      <ul className="divide-y divide-line rounded-vm-xl bg-raised px-3.5 inset-ring inset-ring-line-strong">
        {day.runs.map(run => (
          <AfarinHistoryRun key={run.key} run={run} titles={titles} />
        ))}
      </ul>
    </div>
  )
}

/** Loads the next page when it is pressed, or by itself when scrolling comes near it. */
function OlderButton({ onLoad }: { onLoad: () => void }) {
  const button = useRef<HTMLButtonElement>(null)
  const load = useEffectEvent(onLoad)
  useEffect(() => {
    const watch = new IntersectionObserver(entries => entries.some(entry => entry.isIntersecting) && load(), {
      root: findScrollFrame(button.current),
      rootMargin: '240px 0px',
    })
    watch.observe(button.current!)
    return () => watch.disconnect()
  }, [])
  return (
    <Button ref={button} variant="ghost" size="sm" className="self-center" onClick={onLoad}>
      قدیمی‌ترها
    </Button>
  )
}

function AfarinHistorySkeleton({ rows = 3 }: { rows?: number }) {
  return (
    <Card tone="raised" aria-busy pad="none" className="divide-y divide-line px-3.5">
      {Array.from({ length: rows }, (_, row) => row).map(row => (
        <div key={row} className="flex items-center gap-2.5 py-3">
          <Skeleton rounded="sm" className="size-8" />
          <div className="flex-1 space-y-2">
            <Skeleton className="h-3 w-2/5" />
            <Skeleton className="h-2.5 w-1/5" />
          </div>
          <Skeleton className="h-3.5 w-8" />
        </div>
      ))}
    </Card>
  )
}
