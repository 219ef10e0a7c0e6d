import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'
import { localDayNumber } from '@/core/time/localDays'
import { dayNumberKey } from '@/core/time/tehranDays'
import type { WidgetStatus } from './homeWidget'

export const widgetOfferEvent = 'velmor:widget-offer'

const storedKey = 'velmor.widgetOffer'
const mostDeclines = 3

const widgetOfferSchema = z.object({
  /** How often the student said no. */
  declined: z.number().catch(0),
  /** The local day on which it was last shown, as 2027-02-06. */
  lastDay: z.string().nullable().catch(null),
  /** It must not show again. */
  done: z.boolean().catch(false),
})
type WidgetOfferRecord = z.infer<typeof widgetOfferSchema>

const readOffer = () => readStored(storedKey, widgetOfferSchema)

function changeOffer(change: Partial<WidgetOfferRecord>) {
  writeStored(storedKey, { declined: 0, lastDay: null, done: false, ...readOffer(), ...change })
}

/** Lets the home screen offer its widget. */
export function armWidgetOffer() {
  if (readOffer()) return
  changeOffer({})
  window.dispatchEvent(new Event(widgetOfferEvent))
}

const today = () => dayNumberKey(localDayNumber(Date.now()))

/** Returns whether the widget may be offered now. Ends the offer for good once that is settled. */
export function isWidgetOfferDue({ installed }: WidgetStatus) {
  if (!readOffer()) changeOffer({})
  const { declined, lastDay, done } = readOffer() ?? { declined: 0, lastDay: null, done: false }
  if (done) return false
  if (installed || declined >= mostDeclines) {
    endWidgetOffer()
    return false
  }
  return lastDay !== today() && shownDay !== today()
}

/** The stored day may be missing because the storage is full, and the sheet would open again as soon as it is closed. */
let shownDay: string | null = null

export function noteWidgetOfferShown() {
  shownDay = today()
  changeOffer({ lastDay: shownDay })
}

export const endWidgetOffer = () => changeOffer({ done: true })

export function noteWidgetOfferDeclined() {
  const declined = (readOffer()?.declined ?? 0) + 1
  changeOffer({ declined, done: declined >= mostDeclines })
}
