/*
 * Fills `PlainTutorFrame` with a fixed notice. The frame's properties are handed on unchanged, so
 * that component alone decides whether anything is shown, where it sits and how it closes.
 */
import { SparkIcon } from '@/ui/brand/SparkIcon'
import { EmptyState } from '@/ui/surfaces/EmptyState'
import type { TutorFrame } from '@/zerivu/entry/tutorProps'
import { PlainTutorFrame } from './PlainTutorFrame'

/** Takes the tutor's place until the tutor exists. */
export function QuietTutor(frame: TutorFrame) {
  return (
    <PlainTutorFrame {...frame}>
      <div className="pb-20">
        <EmptyState
          visual={
            <span className="grid size-18 place-items-center rounded-full bg-grad-ember text-on-brand shadow-vm-ember">
              <SparkIcon size={34} />
            </span>
          }
          title="dazo داره خودش رو آماده می‌کنه"
          body="به‌زودی هر سؤالی از درس‌هات داشتی، همینجا ازش می‌پرسی."
        />
      </div>
    </PlainTutorFrame>
  )
}
