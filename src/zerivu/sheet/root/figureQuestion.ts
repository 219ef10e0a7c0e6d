import type { FigureMode } from '../../chat/questionContext'
import type { ZerivuSendInput } from '../../chat/useZerivuChat'
import type { FigureRef } from '../../figures/figureRecords'

/** Returns the student's question about a figure of an answer. */
export function figureQuestion(figure: FigureRef, mode: FigureMode): ZerivuSendInput {
  const caption = figure.caption.trim()
  const name = caption ? `«${caption}»` : 'این شکل'
  const text =
    mode === 'konkur' ? `نکته‌های ریز و کنکوری ${name} رو بهم یاد بده.` : `${name} رو ساده و قدم‌به‌قدم برام توضیح بده.`
  const { id, page, resourceId } = figure
  return { text, figure: { figure: { id, caption, page, resourceId }, mode } }
}
