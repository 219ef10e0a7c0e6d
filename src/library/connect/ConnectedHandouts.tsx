/*
 * Lists the handouts that hold a token and lets the student disconnect one or all of them. It
 * keeps no copy of the list: after each request it calls onChange, and the parent passes down new
 * tokens. The button for all appears only from two tokens on, as with one it would repeat the
 * row's own button.
 */
import { describeError } from '@/core/api/apiError'
import { countLabel } from '@/core/format/lines'
import { formatPersianDayMonth } from '@/core/format/times'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { Card } from '@/ui/surfaces/Card'
import { showToast } from '@/ui/toast/toast'
import { type HandoutAiToken, revokeAllHandoutAiTokens, revokeHandoutAiToken } from './handoutAiApi'

/**
 * The end of a connection comes first: an expired token that was used last week is still shown as
 * ended.
 */
function usageLine({ expired, lastUsedAt }: HandoutAiToken) {
  if (expired) return 'اتصال تمام شده'
  return lastUsedAt ? `آخرین بار ${formatPersianDayMonth(lastUsedAt)}` : 'هنوز استفاده نشده'
}

const tellFailure = (error: unknown) => showToast.error('قطع نشد', { id: 'revoke', description: describeError(error) })

export function ConnectedHandouts({ tokens, onChange }: { tokens: readonly HandoutAiToken[]; onChange: () => void }) {
  // The request is already under way when it is passed in. The catch turns a failure into a toast
  // and a settled promise, so onChange runs after failures too and the list shows what the server
  // really holds.
  const disconnect = (request: Promise<unknown>) => request.catch(tellFailure).then(onChange)
  return (
    <Card tone="sunk">
      <div className="flex h-7 items-center justify-between">
        <h2 className="font-extrabold text-[13.5px] text-ink">جزوه‌های وصل‌شده</h2>
        {tokens.length > 1 && (
          <Button variant="ghost" size="xs" isFinal onClick={() => disconnect(revokeAllHandoutAiTokens())}>
            قطع همه
          </Button>
        )}
      </div>
      <ul className="divide-y divide-line">
        {tokens.map(token => (
          <li key={token.id} className="flex items-center gap-2.5 py-2.5">
            <Icon name="doc" size={18} className="shrink-0 text-faint" />
            <div className="min-w-0 flex-1">
              <p className="truncate font-bold text-[13px] text-ink">{token.label}</p>
              <p className="text-[11px] text-faint">{usageLine(token)}</p>
            </div>
            <Button variant="ghost" size="xs" isFinal onClick={() => disconnect(revokeHandoutAiToken(token.id))}>
              قطع
            </Button>
          </li>
        ))}
      </ul>
      <p className="text-[11px] text-faint">{countLabel(tokens.length, 'جزوه')}</p>
    </Card>
  )
}
