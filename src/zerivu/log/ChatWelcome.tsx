import type { CSSProperties, ReactNode } from 'react'
import { BurningMark } from '@/ui/brand/BurningMark'
import { burningMarkVideo } from '@/ui/brand/brandVideo'
import { Logo } from '@/ui/brand/Logo'
import { KnowMeCards } from '../memory/knowMe/KnowMeCards'
import css from './log.module.css'
import { MistakesReviewCard } from './MistakesReviewCard'

interface ChatWelcomeProps {
  /** The student hasn't chosen a book yet. */
  needsBook: boolean
  studentName: string | null
}

/** Fills the log until the first question. */
export function ChatWelcome({ needsBook, studentName }: ChatWelcomeProps) {
  return (
    <div className={css.welcome}>
      <Part at={0}>
        {needsBook ? <Logo size={72} alive /> : <BurningMark size={96} label="dazo" video={burningMarkVideo} />}
      </Part>
      <Part at={1}>
        <h2 className="font-black text-[21px] text-ink leading-8">
          {needsBook ? 'بیا سخت‌ها رو ساده کنیم' : `سلام${studentName ? ` ${studentName}` : ''}! چی بپرسیم؟`}
        </h2>
      </Part>
      <Part at={2}>
        <p className="text-[14px] text-mut leading-6">
          {needsBook ? (
            <>
              سؤالت رو بنویس یا از تمرینت عکس بگیر.
              <br />
              با / هم می‌تونی فصل و گفتار رو مشخص کنی.
            </>
          ) : (
            'جواب‌ها با شمارهٔ صفحه میان تا خودت ببینی.'
          )}
        </p>
      </Part>
      {!needsBook && (
        <Part at={3}>
          <MistakesReviewCard />
        </Part>
      )}
      <Part at={4}>
        <KnowMeCards place="chat" />
      </Part>
    </div>
  )
}

/** The parts enter one after another. */
const Part = ({ at, children }: { at: number; children: ReactNode }) => (
  <div style={{ '--i': at } as CSSProperties}>{children}</div>
)
