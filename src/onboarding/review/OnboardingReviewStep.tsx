import { type ComponentProps, useState } from 'react'
import { PageSpinner } from '@/auth/session/PageSpinner'
import { canOpenBook } from '@/books/status/bookStatus'
import { toPersianDigits } from '@/core/format/persian'
import type { BookRecord } from '@/core/nav/bookRecord'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { useFinishOnboarding } from '../flow/useFinishOnboarding'
import { useOnboardingStep } from '../flow/useOnboardingStep'
import { NextButton } from '../NextButton'
import { OnboardingFrame } from '../OnboardingFrame'
import { RetryButton } from '../path/CatalogError'
import { placementForGrade } from '../placement'
import { useOnboardingBooks } from '../useOnboardingBooks'
import { BooksComingNotice } from './BooksComingNotice'
import { PathCard } from './PathCard'
import { ReviewBookTile } from './ReviewBookTile'

const firstBooks = 6
const otherBooks = 8
/** For a grade of which no book can be read yet. */
const comingTitle = 'کتاب‌هات توی راهن'

/** The books for the student's grade, already chosen; here onboarding ends. */
export function OnboardingReviewStep() {
  const { catalog, ready, draft, goTo } = useOnboardingStep('books')
  const { books, isLoading, failed, isTrying, retry, forPlacement } = useOnboardingBooks()
  const { finish, busy } = useFinishOnboarding()
  const [toggled, setToggled] = useState<readonly string[]>([])
  const [showAll, setShowAll] = useState(false)
  if (!catalog || !ready || isLoading) return <PageSpinner />

  const pathCard = <PathCard catalog={catalog} path={draft} onChange={() => goTo('grade', -1)} />
  const placement = placementForGrade(catalog, draft, draft.gradeId)
  const own = forPlacement(placement)
  const ownIds = own.map(book => book.id)

  if (failed) {
    return (
      <OnboardingFrame
        allowDone
        crumbs={pathCard}
        title="فهرست کتاب‌ها نرسید"
        description="اتصالت را بررسی کن و دوباره امتحان کن."
        footer={<LaterButton loading={busy} onClick={() => finish([], 'explore')} />}
      >
        <RetryButton busy={isTrying} onPress={retry} />
      </OnboardingFrame>
    )
  }

  if (!own.length) {
    const grade = catalog.school.grades.find(grade => grade.id === draft.gradeId)
    return (
      <OnboardingFrame
        allowDone
        onBack={null}
        hero={<div className="w-[min(400px,100cqi-40px)] pt-10 pb-4">{pathCard}</div>}
        title={comingTitle}
        description="داریم آماده‌شون می‌کنیم. تا اون موقع از dazo بپرس، با پومودورو تمرکز کن و آفرین جمع کن."
        footer={
          <NextButton loading={busy} onClick={() => finish([], 'explore')}>
            بریم شروع کنیم
          </NextButton>
        }
      >
        <BooksComingNotice gradeLabel={grade?.display_name ?? ''} />
      </OnboardingFrame>
    )
  }

  const readyCount = own.filter(canOpenBook).length
  const others = books.filter(book => !ownIds.includes(book.id)).slice(0, otherBooks)
  const isOn = ({ id }: BookRecord) => ownIds.includes(id) !== toggled.includes(id)
  const selected = [...own, ...others].filter(isOn).map(book => book.id)
  const hidden = showAll ? 0 : own.length - firstBooks

  const tile = (book: BookRecord, w: number) => (
    <ReviewBookTile
      key={book.id}
      book={book}
      w={w}
      on={isOn(book)}
      onToggle={() => setToggled(ids => (ids.includes(book.id) ? ids.filter(id => id !== book.id) : [...ids, book.id]))}
    />
  )

  return (
    <OnboardingFrame
      allowDone
      crumbs={pathCard}
      title={readyCount ? `${toPersianDigits(readyCount)} کتاب پایه‌ات آماده‌ست` : comingTitle}
      description="همه رو برات تیک زدیم؛ هرکدوم رو نخواستی، بزن تا برداشته بشه."
      footer={
        <>
          <Button
            size="xl"
            block
            icon={<Icon name="plus" size={20} strokeWidth={2.6} />}
            loading={busy}
            disabled={!selected.length}
            onClick={() => finish(selected, 'mine', { declined: ownIds.filter(id => !selected.includes(id)) })}
          >
            {selected.length
              ? `${toPersianDigits(selected.length)} کتاب بره توی کتابخونه‌ام`
              : 'هنوز کتابی انتخاب نکردی'}
          </Button>
          <LaterButton disabled={busy} onClick={() => finish([], 'explore', { declined: ownIds })} />
        </>
      }
    >
      <div className="grid grid-cols-3 gap-x-3 gap-y-5 pt-2">
        {(hidden > 0 ? own.slice(0, firstBooks) : own).map(book => tile(book, 84))}
      </div>
      {hidden > 0 && (
        <Button variant="ghost" size="sm" className="mt-4 self-center" onClick={() => setShowAll(true)}>
          +{toPersianDigits(hidden)} کتاب دیگه • همه رو ببین
        </Button>
      )}
      {others.length > 0 && (
        <section className="pt-7">
          <div className="flex items-baseline justify-between">
            <h2 className="text-[15px] font-extrabold">بقیهٔ کتاب‌های ولمور</h2>
            <span className="text-[12.5px] text-faint">اختیاری</span>
          </div>
          <div className="swipe-row -mx-5 gap-4 px-5 pt-4 pb-2">
            {others.map(book => (
              <div key={book.id} className="w-19 shrink-0">
                {tile(book, 64)}
              </div>
            ))}
          </div>
        </section>
      )}
    </OnboardingFrame>
  )
}

const LaterButton = (props: ComponentProps<typeof Button>) => (
  <Button variant="ghost" size="lg" block isFinal {...props}>
    بعداً خودم انتخاب می‌کنم
  </Button>
)
