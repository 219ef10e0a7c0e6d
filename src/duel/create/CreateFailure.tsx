/*
 * Shows a failed attempt to create a duel in one of two ways. A lack of velmor gets a message with
 * the price and a button that calls `onCharge`; everything else gets a plain error text.
 */
import { readErrorCode } from '@/auth/authApi'
import { ApiError } from '@/core/api/apiError'
import { toPersianDigits } from '@/core/format/persian'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { duelErrorText } from '../data/duelTexts'

interface CreateFailureProps {
  error: Error
  price: number
  onCharge: () => void
}

/** Says why the duel wasn't created, and offers a way to get velmor if that was missing. */
export function CreateFailure({ error, price, onCharge }: CreateFailureProps) {
  // The code is read only from an `ApiError`, since other errors, such as a lost connection, carry
  // no answer from the server. They fall through to `duelErrorText`.
  const isShortOfVelmor = error instanceof ApiError && readErrorCode(error.body) === 'DUEL_NO_VELMOR'
  if (!isShortOfVelmor) {
    return (
      <p role="alert" className="flex items-start gap-2 font-bold text-[12.5px] text-danger leading-6">
        <Icon name="warn" size={17} className="mt-0.5 shrink-0" />
        {duelErrorText(error)}
      </p>
    )
  }
  return (
    <div role="alert" className="flex flex-col gap-2.5 rounded-vm-lg bg-ember-quiet p-3">
      <p className="flex items-start gap-2 font-bold text-[12.5px] text-ember-text leading-6">
        <VelmorIcon size={20} beside="box" className="mt-0.5" />
        {`برای این دوئل ${toPersianDigits(price)} ولمور لازمه و الان کافی نداری.`}
      </p>
      <Button variant="ember" block onClick={onCharge}>
        شارژ ولمور
      </Button>
    </div>
  )
}
