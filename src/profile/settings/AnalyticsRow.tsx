/*
 * Draws the settings row that turns anonymous usage analytics on or off for this device. The
 * stored choice is the source of truth: it gives the first state, and after each change it is read
 * back to decide what the switch and the subtitle show. The link in the subtitle only calls
 * onReadMore and leaves the navigation to the parent.
 */
import { useState } from 'react'
import { isAnalyticsEnabled } from '@/core/telemetry/analyticsSwitch'
import { setAnalyticsEnabled } from '@/core/telemetry/replay/replayAnalytics'
import { Switch } from '@/ui/controls/Switch'
import { ListRow } from '@/ui/surfaces/ListRow'
import { ToneTile } from '../rows/ToneTile'
import { WholeText } from './WholeText'

/**
 * Names the switch for screen readers by pointing at the visible title.
 */
const titleId = 'analytics-row-title'

export function AnalyticsRow({ onReadMore }: { onReadMore: () => void }) {
  const [isOn, setIsOn] = useState(isAnalyticsEnabled)
  return (
    <ListRow
      leading={<ToneTile tone="brand" icon="chart" />}
      title={
        <WholeText>
          <span id={titleId}>بهبود ولمور با ثبت ناشناس استفاده</span>
        </WholeText>
      }
      subtitle={
        <WholeText>
          {isOn ? 'لمس‌ها و صفحه‌ها، بدون متن سؤال‌ها و یادداشت‌هات. ' : 'خاموش؛ از این دستگاه چیزی ثبت نمی‌شه. '}
          <button
            type="button"
            onClick={onReadMore}
            className="relative font-bold text-brand-text underline underline-offset-3 after:absolute after:-inset-2"
          >
            بیشتر بدان
          </button>
        </WholeText>
      }
      trailing={
        <Switch
          checked={isOn}
          labelledBy={titleId}
          onChange={next => {
            // The write has to come before the reading below, which would otherwise return the old
            // choice.
            setAnalyticsEnabled(next)
            // A full storage can't keep the choice, and the switch must not claim that it did.
            setIsOn(isAnalyticsEnabled())
          }}
        />
      }
    />
  )
}
