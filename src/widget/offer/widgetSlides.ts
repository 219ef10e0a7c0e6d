import {
  type HomeWidgetData,
  isInWidgetWindow,
  type LiveStatusName,
  type StreakStatusName,
  type WidgetDesign,
} from '../data/widgetRecords'
import { widgetCandidates } from '../plan/widgetCandidates'
import type { WidgetStreak } from '../plan/widgetVars'
import { applyCheerLook, cheerLook, type WidgetVars } from '../template/fillTemplate'
import { parseWidgetHtml } from '../template/parseWidgetHtml'

export interface WidgetSlide {
  key: string
  design: WidgetDesign
  vars: WidgetVars
  caption: string
}

const sampleVars: WidgetVars = { streak: 12, streak_lost: 12, today_minutes: 35, freezes_left: 2, frozen_days: 1 }

const samples: { status: StreakStatusName | LiveStatusName; caption: string }[] = [
  { status: 'done', caption: 'روزایی که می‌خونی' },
  { status: 'focus', caption: 'وقتی تایمر روشنه' },
  { status: 'cheer', caption: 'وقتی دوستات تشویقت می‌کنن' },
  { status: 'at_risk', caption: 'اگه یه روز یادت بره' },
]

/** Shows how the widget would look right now, and then at other times. */
export function widgetSlides(
  { designs }: Pick<HomeWidgetData, 'designs'>,
  streak: WidgetStreak | null,
  now = new Date(),
): WidgetSlide[] {
  const slides: WidgetSlide[] = []
  const minute = now.getHours() * 60 + now.getMinutes()
  const current =
    streak &&
    widgetCandidates(designs, streak).find(
      ({ status, design }) => status === streak.status && isInWidgetWindow(design.when, minute),
    )
  if (current) {
    slides.push({ key: 'now', design: current.design, vars: current.vars, caption: 'الان رو صفحه‌ت اینجوریه' })
  }
  for (const { status, caption } of samples) {
    const design = designs.find(
      ({ id, when }) =>
        when.statuses.includes(status) && when.streak_min < 0 && !slides.some(slide => slide.design.id === id),
    )
    if (design) slides.push({ key: status, design: sampleDesign(design, status), vars: sampleVars, caption })
  }
  return slides
}

function sampleDesign(design: WidgetDesign, status: string): WidgetDesign {
  const isCheer = status === 'cheer'
  const body = parseWidgetHtml(isCheer ? applyCheerLook(design.html, cheerLook('fire', false)) : design.html)
  if (!isCheer) for (const layer of body.querySelectorAll('[data-layer]')) layer.remove()
  // The widget fills these itself.
  for (const slot of body.querySelectorAll('[data-slot]:empty')) slot.remove()
  return { ...design, html: body.innerHTML }
}
