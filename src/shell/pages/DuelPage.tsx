/*
 * Adapts the duel screen to the page stack, swapping the arguments of `onAsk` into the action's
 * order.
 */
import { DuelDetailPage } from '@/duel/page/DuelDetailPage'
import type { PageProps } from './pageProps'

export const DuelPage = ({ entry, actions }: PageProps<'duel'>) => (
  <DuelDetailPage
    id={entry.id}
    onBack={actions.onBack}
    onOpenPage={actions.onOpenBookPage}
    onAsk={(bookId, text) => actions.onAskAboutQuestion(text, bookId)}
  />
)
