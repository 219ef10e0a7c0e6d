import { AnimatePresence, m } from '@/ui/motion/m'
import { nudgeByDirection } from '@/ui/motion/presets'
import { FigureMetaLine } from '../FigureMetaLine'
import type { FigureRef } from '../figureRecords'
import { figureCaptionText } from '../figureTexts'

/** It is as high as two lines of text, so that the answer below stays still while the student turns the pages. */
export const GalleryCaption = ({ figure, direction }: { figure: FigureRef; direction: number }) => (
  <div className="grid min-h-19 overflow-x-clip pt-2.5">
    <AnimatePresence initial={false} custom={direction}>
      <m.div
        key={figure.id}
        className="grid min-w-0 content-start gap-1.5 [grid-area:1/1]"
        custom={direction}
        variants={nudgeByDirection}
        initial="enter"
        animate="center"
        exit="exit"
      >
        <p className="line-clamp-2 font-semibold text-[13.5px] text-ink leading-[1.6]">
          {figureCaptionText(figure.caption)}
        </p>
        <FigureMetaLine figure={figure} />
      </m.div>
    </AnimatePresence>
  </div>
)
