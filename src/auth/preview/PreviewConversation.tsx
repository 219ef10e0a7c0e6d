import type { ReactNode } from 'react'
import { toPersianDigits } from '@/core/format/persian'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { Icon } from '@/ui/icons/Icon'
import css from './preview.module.css'
import type { PreviewSlide } from './previewSlides'

type Slide<Kind extends PreviewSlide['kind']> = Extract<PreviewSlide, { kind: Kind }>

/** The student's message and the tutor's reply. */
export const PreviewConversation = ({ slide }: { slide: PreviewSlide }) => (
  <>
    {slide.kind === 'photo' && (
      <div role="img" aria-label="عکس سؤال" className={`${css.sent} ${css.photo}`}>
        <span className={css.photoNum}>۴</span> {slide.sheet}
      </div>
    )}
    <p className={css.bubble}>{slide.ask}</p>
    <div className={css.reply}>
      <SparkIcon size={15} className={css.replySpark} />
      <div className={css.replyBody}>{drawReply(slide)}</div>
    </div>
  </>
)

function drawReply(slide: PreviewSlide): ReactNode {
  switch (slide.kind) {
    case 'answer':
      return (
        <>
          <p className={css.bookLine}>
            <Cover src={slide.book.cover} className={css.bookCover} width={22} height={30} />
            <b>{slide.book.name}</b> صفحهٔ {toPersianDigits(slide.page)}
          </p>
          <Answer>{slide.answer}</Answer>
        </>
      )
    case 'quiz':
      return <Quiz slide={slide} />
    case 'podcast':
      return <Podcast slide={slide} />
    case 'photo':
      return (
        <>
          <p className={css.bookLine}>
            <Icon name="camera" size={17} />
            <b>عکس رو خوندم</b> سؤال از برگهٔ امتحان
          </p>
          <Answer>{slide.answer}</Answer>
        </>
      )
  }
}

/** The Z of the atomic number stands in its own direction. */
const Answer = ({ children }: { children: string }) => (
  <p className={css.answer}>
    {children.split(/\b(Z)\b/).map((part, index) =>
      part === 'Z' ? (
        <bdi key={index} dir="ltr">
          Z
        </bdi>
      ) : (
        part
      ),
    )}
  </p>
)

const Quiz = ({ slide }: { slide: Slide<'quiz'> }) => (
  <div className={css.card}>
    <p className={css.cardBook}>
      <Cover src={slide.book.cover} className={css.cardCover} width={18} height={25} />
      <b>{slide.book.name}</b>
      <span>{slide.chapter}</span>
      <span>۱ از ۵</span>
    </p>
    <p className={css.cardQuestion}>{slide.question}</p>
    <ul className={css.options}>
      {slide.options.map((option, index) => {
        const right = index === slide.correct
        return (
          <li key={option} className={css.option} data-right={right}>
            {right ? <Icon name="check" size={14} strokeWidth={3} /> : <i>{toPersianDigits(index + 1)}</i>}
            {option}
            {right && (
              <span className={css.reward}>
                <bdi dir="ltr">+{toPersianDigits(slide.reward)}</bdi> آفرین
              </span>
            )}
          </li>
        )
      })}
    </ul>
  </div>
)

const waveBars = [6, 10, 15, 9, 13, 18, 11, 7, 14, 19, 12, 8, 16, 10, 6, 12, 17, 9, 13, 7, 11, 15, 8, 5]
const playedBars = 9

const Podcast = ({ slide }: { slide: Slide<'podcast'> }) => (
  <div className={css.card}>
    <p className={css.cardBook}>
      <b>{slide.book.name}</b>
      <span>{slide.chapter}</span>
    </p>
    <div className={css.player}>
      <span className={css.hosts}>
        {slide.hosts.map(host => (
          <Cover key={host} src={host} width={30} height={30} />
        ))}
      </span>
      <span className={css.playerText}>
        <b>{slide.title}</b>
        <span>{toPersianDigits(slide.minutes)} دقیقه • دو مجری، از کتاب خودت</span>
      </span>
      <span className={css.play}>
        <Icon name="play" size={15} />
      </span>
    </div>
    <div className={css.wave} aria-hidden="true">
      {waveBars.map((height, index) => (
        <i key={index} data-on={index < playedBars} style={{ height }} />
      ))}
    </div>
  </div>
)

interface CoverProps {
  src: string
  width: number
  height: number
  className?: string
}

const Cover = (picture: CoverProps) => <img {...picture} alt="" loading="lazy" decoding="async" />
