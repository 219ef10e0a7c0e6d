/*
 * Shows an offer as a form while it is live, and as a small label afterwards. The form starts from
 * choices that were left earlier or from the offer itself, holds them in local state, and hands
 * them to `useKeptForm` on each render. A submit checks that there is a subject and then calls the
 * mutation. Success drops the kept form, while a lack of velmors keeps the choices under a second
 * name, where the next offer for the same question and book looks first.
 */
import { type FormEvent, type ReactNode, useRef, useState } from 'react'
import { ChapterPickerSheet } from '@/books/picker/ChapterPickerSheet'
import { toPersianDigits } from '@/core/format/persian'
import { dropForm, keepForm, startForm, useKeptForm } from '@/study/planner/data/unsavedForms'
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { VelmorIcon } from '@/ui/brand/VelmorIcon'
import { Button } from '@/ui/controls/Button'
import { SegmentedControl } from '@/ui/controls/SegmentedControl'
import { Switch } from '@/ui/controls/Switch'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { m } from '@/ui/motion/m'
import { Badge } from '@/ui/surfaces/Badge'
import { PodcastCover } from '../card/PodcastCover'
import type { Podcast } from '../data/podcastRecords'
import { formatPodcastLength } from '../data/podcastTexts'
import { PlaceRow, TopicField } from './AboutFields'
import {
  choicesOf,
  type PodcastSetup,
  placeOfTopic,
  podcastChoicesSchema,
  type SetupTopic,
  topicVolumes,
  wholeBook,
} from './podcastSetup'
import { podcastStyleLook } from './podcastStyleLooks'
import { useCreatePodcast } from './useCreatePodcast'

interface PodcastSetupCardProps {
  /**
   * Its proposed choices are read once, when the form mounts; its styles, lengths and prefilled
   * names are read on each render.
   */
  setup: PodcastSetup
  messageId: string
  /** It stays the same when the question is asked again, while the next offer comes in another message. */
  questionId: string | null
  /** The tutor's current book, by its id in the catalogue, and its outline. */
  bookId: number | null
  /**
   * With an empty list the row for a place in the book is not shown, and a typed topic is the way
   * to name a subject.
   */
  topics: readonly SetupTopic[]
  /** False once the conversation has gone on. */
  live: boolean
  /** The lowest z-index for the chapter picker. */
  layer: number
  onCreated: (podcast: Podcast) => void
  onVelmorOut: (needed: number, wallet: object) => void
}

/** The tutor's offer to make a podcast, which the student can change before it is made. */
export function PodcastSetupCard(props: PodcastSetupCardProps) {
  // The hooks sit in `SetupForm`, so this early return can't change their order. Going from live
  // to not live unmounts the form and its local state.
  if (props.live) return <SetupForm {...props} />
  return (
    <p className="flex w-fit items-center gap-2 rounded-full bg-surf px-3 py-1.5 text-[12.5px] text-faint">
      <Icon name="headphones" size={15} className="shrink-0" />
      پیشنهاد ساخت پادکست
    </p>
  )
}

function SetupForm(props: PodcastSetupCardProps) {
  const { setup, messageId, questionId, bookId, topics, layer, onCreated, onVelmorOut } = props
  const field = useRef<HTMLInputElement>(null)
  // The first name belongs to this one message, the second to the question and book. For message
  // m2, question q1 and book 7 they are "podcast m2" and "podcast q1 7"; an offer in message m3
  // for the same question shares just the second.
  const [name, refusedName] = [`podcast ${messageId}`, `podcast ${questionId} ${bookId}`]
  // The initialiser runs once per mount, so later renders can't swap the form that the student is
  // editing for another one.
  const [started] = useState(() => {
    const start = (name: string) => startForm(name, podcastChoicesSchema, choicesOf(setup))
    const refused = start(refusedName)
    // Choices left by a refused attempt win over those of this message. They go on under this
    // message's name, while the rest of `refused`, its key included, stays as it is.
    return refused.wasLeft ? { ...refused, name } : start(name)
  })
  const [topic, setTopic] = useState(started.form.topic)
  const [place, setPlace] = useState(started.form.place)
  const [style, setStyle] = useState(started.form.style)
  const [seconds, setSeconds] = useState(started.form.seconds)
  const [music, setMusic] = useState(started.form.music)
  // Holds the topic as it was typed, spaces included; trimming waits for the submit, so a kept
  // form gives back the same text.
  const choices = { topic, place, style, seconds, music }
  useKeptForm(started, choices)
  const [isPicking, setIsPicking] = useState(false)
  // Set by a submit without a subject, and cleared by typing or by picking a place. It is not
  // worked out from the fields, so an untouched form shows no error.
  const [isSubjectMissing, setIsSubjectMissing] = useState(false)
  const { mutate: create, isPending } = useCreatePodcast({
    messageId,
    onCreated(podcast) {
      // Dropped before the parent hears of the podcast, so the choices don't come back as unsaved
      // ones.
      dropForm(started.key)
      onCreated(podcast)
    },
    onVelmorOut(needed, wallet) {
      // The choices wait for the next offer about the same.
      keepForm({ ...started, name: refusedName }, choices)
      onVelmorOut(needed, wallet)
    },
  })

  // An offer without a list still gets one entry, made of its own seconds and cost. The list is
  // therefore never empty, which the `!` below relies on; with a single entry the length section
  // is hidden.
  const lengths = setup.lengths.length ? setup.lengths : [{ seconds: setup.seconds, cost: setup.cost }]
  // Kept seconds may not be on offer any more: with 300 kept and 120 and 600 offered, the 120 is
  // taken. The button's text, its cost and the request all read `length` and not `seconds`, so
  // they agree.
  const length = lengths.find(one => one.seconds === seconds) ?? lengths[0]!
  // True if at least one of the names was prefilled, as the subject section covers both the topic
  // and the place.
  const isPrefilled = (...names: string[]) => names.some(name => setup.prefilled.includes(name))

  function submit(event: FormEvent) {
    // Without this the browser would send the form itself and load a page.
    event.preventDefault()
    // A second submit while the first is under way would ask for another podcast.
    if (isPending) return
    // A subject is a topic of two or more characters after trimming, or a chapter or goftar. " a "
    // trims to one character and fails alone, but passes once a chapter is picked.
    if (topic.trim().length < 2 && !place.chapterId && !place.goftarId) {
      setIsSubjectMissing(true)
      field.current?.focus()
      return
    }
    create({
      bookId,
      topic: topic.trim(),
      style,
      ...place,
      music,
      seconds: length.seconds,
    })
  }

  return (
    <m.form
      initial={{ opacity: 0, y: 10 }}
      animate={{ opacity: 1, y: 0 }}
      onSubmit={submit}
      className="flex flex-col gap-5 rounded-vm-xl bg-surf p-4 text-ink shadow-vm-card"
    >
      <header className="flex items-center gap-3">
        <PodcastCover id="setup" />
        <div className="min-w-0">
          <p className="font-extrabold text-[11px] text-violet">پادکست dazo</p>
          <h3 className="font-black text-[16px] leading-7">پادکستت رو آماده کنم؟</h3>
          <p className="text-[12px] text-mut leading-relaxed">
            {setup.prefilled.length > 0 ? (
              <>
                <SparkIcon size={12} className="me-1 inline text-violet" />
                از پیامت پرش کردم؛ هر جا خواستی عوضش کن
              </>
            ) : (
              'دو مجری از روی کتابت گپ می‌زنن'
            )}
          </p>
        </div>
      </header>

      <Section icon="book" title="دربارهٔ چی؟" fromMessage={isPrefilled('topic', 'place')}>
        <TopicField
          ref={field}
          value={topic}
          isMissing={isSubjectMissing}
          onChange={text => {
            setTopic(text)
            // Any edit takes the error away, even one that leaves the topic too short; the next
            // submit checks again.
            setIsSubjectMissing(false)
          }}
        />
        {topics.length > 0 && (
          <PlaceRow
            setup={setup}
            topics={topics}
            place={place}
            isMissing={isSubjectMissing}
            onOpen={() => setIsPicking(true)}
            onClear={() => setPlace(wholeBook)}
          />
        )}
        {isSubjectMissing && (
          <p role="alert" className="flex items-start gap-1.5 font-bold text-[12px] text-danger leading-relaxed">
            <Icon name="info" size={15} className="mt-0.5 shrink-0" />
            اول بگو دربارهٔ چی باشه: یه موضوع بنویس یا یه فصل و گفتار انتخاب کن.
          </p>
        )}
      </Section>

      {setup.styles.length > 0 && (
        <Section icon="layers" title="چه جوری؟" note={podcastStyleLook(style).hint} fromMessage={isPrefilled('style')}>
          <fieldset aria-label="نوع پادکست" className="grid grid-cols-2 gap-2">
            {setup.styles.map(({ id, label }) => (
              <button
                key={id}
                type="button"
                aria-pressed={id === style}
                onClick={() => setStyle(id)}
                className={`press-98 flex min-h-11 items-center gap-2 rounded-vm-md px-3 text-start font-extrabold text-[13px] transition-colors ${
                  id === style
                    ? 'bg-violet-quiet text-violet inset-ring-[1.5px] inset-ring-violet/55'
                    : 'bg-ink/4 text-mut'
                }`}
              >
                <Icon name={podcastStyleLook(id).icon} size={17} className="shrink-0" />
                <span className="truncate">{label}</span>
              </button>
            ))}
          </fieldset>
        </Section>
      )}

      {lengths.length > 1 && (
        <Section icon="clock" title="چقدر؟" fromMessage={isPrefilled('seconds')}>
          <SegmentedControl
            aria-label="طول پادکست"
            tone="brand"
            value={String(length.seconds)}
            onChange={value => setSeconds(Number(value))}
            segments={lengths.map(({ seconds, cost }) => ({
              value: String(seconds),
              label: formatPodcastLength(seconds),
              hint: (
                <>
                  <VelmorIcon size={12} /> {toPersianDigits(cost)}
                </>
              ),
            }))}
            className="shadow-none inset-ring inset-ring-line"
          />
        </Section>
      )}

      <div className="flex items-center gap-2">
        <Icon name="music" size={17} className="text-violet" />
        <span className="flex min-w-0 flex-1 items-center gap-2 font-extrabold text-[13.5px]">
          موسیقی پس‌زمینه
          {isPrefilled('music') && <Badge tone="violet">از پیامت</Badge>}
        </span>
        <Switch label="موسیقی پس‌زمینه" checked={music} onChange={setMusic} />
      </div>

      <Button
        type="submit"
        block
        size="lg"
        isFinal
        loading={isPending}
        icon={<Icon name="headphones" size={19} />}
        trailing={
          <span className="flex items-center gap-1 ps-1">
            <VelmorIcon mono size={16} beside="box" />
            {toPersianDigits(length.cost)}
          </span>
        }
      >
        {`بساز، حدود ${formatPodcastLength(length.seconds)}`}
      </Button>

      <ChapterPickerSheet
        open={isPicking}
        title="از کدوم بخش کتاب؟"
        topics={topics}
        volumes={topicVolumes(topics)}
        current={place.goftarId ?? place.chapterId}
        layer={layer}
        onClose={() => setIsPicking(false)}
        onPick={id => {
          // The whole place is replaced, so no goftar from an earlier pick is left beside a new
          // chapter. Picking also answers the missing subject, so the error goes with it.
          setPlace(placeOfTopic(topics, id))
          setIsPicking(false)
          setIsSubjectMissing(false)
        }}
      />
    </m.form>
  )
}

interface SectionProps {
  icon: IconName
  title: string
  /**
   * Stands at the end of the heading and is cut to one line; the style section puts the hint of
   * the chosen style here.
   */
  note?: string
  /** The choice comes from the student's message. */
  fromMessage: boolean
  children: ReactNode
}

/**
 * Gives the form's sections one heading row, with the badge for a prefilled choice, above whatever
 * control is passed in.
 */
const Section = ({ icon, title, note, fromMessage, children }: SectionProps) => (
  <section className="flex flex-col gap-2">
    <div className="flex items-center gap-2">
      <Icon name={icon} size={16} className="shrink-0 text-violet" />
      <h4 className="font-extrabold text-[13.5px]">{title}</h4>
      {fromMessage && (
        <Badge tone="violet" icon={<SparkIcon size={10} />}>
          از پیامت
        </Badge>
      )}
      {note && <span className="ms-auto truncate text-[11.5px] text-faint">{note}</span>}
    </div>
    {children}
  </section>
)
