import { ReaderScreen } from '@/reader/ReaderScreen'
import { useReaderPage } from '@/reader/useReaderPage'
import { currentBook } from '../books/currentBook'
import type { PageProps } from './pageProps'

export function ReaderPage({ entry, books }: PageProps<'reader'>) {
  return <ReaderScreen {...useReaderPage({ ...entry, book: currentBook(entry.book, books) }, books)} />
}
