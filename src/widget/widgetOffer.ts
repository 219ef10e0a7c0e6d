import { z } from 'zod'
import { readStored, writeStored } from '@/core/storage/localStore'

const storedKey = 'velmor.widgetOffer'

const widgetOfferSchema = z.object({
  /** How often the student said no. */
  declined: z.number().catch(0),
  /** The local day on which it was last shown, as 2027-02-06. */
  lastDay: z.string().nullable().catch(null),
  /** It must not show again. */
  done: z.boolean().catch(false),
})

/** Lets the home screen offer its widget. */
export function armWidgetOffer() {
  if (readStored(storedKey, widgetOfferSchema)) return
  writeStored(storedKey, { declined: 0, lastDay: null, done: false })
  window.dispatchEvent(new Event('velmor:widget-offer'))
}
