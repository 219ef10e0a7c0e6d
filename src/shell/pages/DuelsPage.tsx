/*
 * Opens the duels hub as a stack page, passing on only the back action.
 */
import { DuelsHubPage } from '@/duel/hub/DuelsHubPage'
import type { PageProps } from './pageProps'

export const DuelsPage = ({ actions }: PageProps<'duels'>) => <DuelsHubPage onBack={actions.onBack} />
