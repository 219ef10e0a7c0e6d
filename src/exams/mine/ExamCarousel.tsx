import { mergeClassNames } from '@/ui/mergeClassNames'
import type { MyExam } from '../data/examRecords'
import { ExamCarouselCard } from './ExamCarouselCard'
import { useExamCarousel } from './useExamCarousel'

interface ExamCarouselProps {
  exams: readonly MyExam[]
  onOpen: (programId: string) => void
  onPick: () => void
}

export function ExamCarousel({ exams, ...rest }: ExamCarouselProps) {
  const [first] = exams
  return exams.length > 1 ? <Slides exams={exams} {...rest} /> : <ExamCarouselCard exam={first} {...rest} />
}

/** One card per exam. A copy of the first card follows the last one, so that the carousel never rewinds. */
function Slides({ exams, ...rest }: ExamCarouselProps) {
  const { active, trackProps, bar, showSlide } = useExamCarousel(exams.length)
  return (
    <section aria-label="آزمون‌هات" aria-roledescription="carousel" className="flex flex-col gap-2">
      <div
        {...trackProps}
        className="no-scrollbar flex snap-x snap-mandatory gap-2.5 overflow-x-auto overscroll-x-contain"
      >
        {[...exams, exams[0]!].map((exam, index) => {
          const isCopy = index === exams.length
          return (
            <div
              key={isCopy ? 'copy' : exam.program.id}
              aria-hidden={isCopy || undefined}
              data-slide
              className="flex w-[calc(100%-26px)] shrink-0 snap-start snap-always"
            >
              <ExamCarouselCard exam={exam} isCopy={isCopy} {...rest} />
            </div>
          )
        })}
        <span aria-hidden className="w-4 shrink-0" />
      </div>
      <div role="tablist" aria-label="آزمون‌ها" className="flex items-center justify-center gap-1.5">
        {exams.map(({ program }, index) => (
          <button
            key={program.id}
            type="button"
            role="tab"
            aria-label={program.title}
            aria-selected={index === active}
            onClick={() => showSlide(index)}
            className={mergeClassNames(
              'relative h-1.5 rounded-full bg-ink/14 transition-[width] duration-250 after:absolute after:-inset-x-1 after:-inset-y-3',
              index === active ? 'w-6' : 'w-1.5',
            )}
          >
            {index === active && (
              <span className="absolute inset-0 overflow-clip rounded-full">
                <span
                  ref={bar}
                  className="block size-full origin-right bg-brand-mark"
                  style={{ transform: 'scaleX(0)' }}
                />
              </span>
            )}
          </button>
        ))}
      </div>
    </section>
  )
}
