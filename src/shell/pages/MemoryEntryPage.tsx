/*
 * Opens the memory page from the stack, passing on only the back action.
 */
import { MemoryPage } from '@/zerivu/memory/page/MemoryPage'
import type { PageProps } from './pageProps'

export const MemoryEntryPage = ({ actions }: PageProps<'memory'>) => <MemoryPage onBack={actions.onBack} />
