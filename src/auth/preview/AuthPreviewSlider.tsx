import { toPersianDigits } from '@/core/format/persian'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { PreviewConversation } from './PreviewConversation'
import css from './preview.module.css'
import { previewSlides } from './previewSlides'
import { useSlideShow } from './useSlideShow'
import { useStudyRoomHere } from './useStudyRoomHere'

/** A smaller crowd is nothing to boast of. */
const crowdWorthTelling = 3

/** Sample conversations with the tutor, for visitors who have not signed in yet. */
export function AuthPreviewSlider() {
  const { section, strip, active, hold, choose } = useSlideShow(previewSlides.length)
  const here = useStudyRoomHere() ?? 0
  return (
    <section ref={section} aria-label="نمونهٔ جواب‌های dazo" aria-roledescription="اسلایدر" className={css.window}>
      <div className={css.head}>
        <SparkIcon size={18} className={css.spark} />
        <span className={css.name}>dazo</span>
        {here >= crowdWorthTelling ? (
          <span key="live" className={`${css.headNote} ${css.live} ${css.arrive}`}>
            {toPersianDigits(Math.floor(here))} نفر الان تو اتاق مطالعه‌ان
          </span>
        ) : (
          <span className={css.headNote}>از روی کتاب خودت جواب می‌ده</span>
        )}
      </div>
      <div role="tablist" aria-label="کارهای dazo" className={css.tabs}>
        {previewSlides.map(({ id, label }, index) => (
          <button
            key={id}
            type="button"
            role="tab"
            aria-selected={index === active}
            data-on={index === active}
            className={css.tab}
            onClick={() => choose(index)}
          >
            {label}
          </button>
        ))}
      </div>
      <div
        ref={strip}
        role="tabpanel"
        aria-label={previewSlides[active]?.label}
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the strip scrolls, which the keyboard can do only with the focus on it
        tabIndex={0}
        className={css.strip}
        data-active={active}
        onPointerDown={hold}
        onKeyDown={hold}
        onWheel={hold}
      >
        {previewSlides.map(slide => (
          <div key={slide.id} role="group" aria-roledescription="نمونه" aria-label={slide.label} className={css.slide}>
            <PreviewConversation slide={slide} />
          </div>
        ))}
      </div>
    </section>
  )
}
