import { Icon } from '@/ui/icons/Icon'
import css from './podcastHero.module.css'

/** Invites the student to have a podcast made. */
export const PodcastHero = ({ onAsk }: { onAsk: () => void }) => (
  <section className={css.hero}>
    <div className="relative flex min-w-0 flex-1 flex-col items-start">
      <p className="flex items-center gap-1 font-extrabold text-[11.5px] text-white/80">
        <Icon name="sparkle" size={14} />
        با dazo
      </p>
      <h2 className="mt-1 font-black text-[19px] leading-snug">پادکست خودت رو بساز</h2>
      <p className="mt-1 mb-3.5 text-pretty text-[12px] text-white/80 leading-[1.8]">
        dazo از روی کتاب خودت، با دو مجری، یه پادکست کوتاه می‌سازه
      </p>
      <button type="button" onClick={onAsk} className={`press-96 ${css.ask}`}>
        <Icon name="mic" size={16} />
        برام پادکست بساز
      </button>
    </div>
    <div aria-hidden className={css.art}>
      <span className={css.disc}>
        <Icon name="headphones" size={42} />
        <span className={css.mic}>
          <Icon name="mic" size={14} />
        </span>
      </span>
      <span className={css.bars}>
        {[8, 16, 11, 20, 13].map(height => (
          <i key={height} style={{ height }} />
        ))}
      </span>
    </div>
  </section>
)
