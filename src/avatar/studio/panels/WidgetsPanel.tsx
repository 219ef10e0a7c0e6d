import { toPersianDigits } from '@/core/format/persian'
import { Icon } from '@/ui/icons/Icon'
import {
  isWidgetPlaced,
  placedWidgets,
  roomWidgetById,
  roomWidgets,
  type WidgetId,
  widgetCategories,
  widgetCategoryLabels,
} from '../../data/roomWidgets'
import { StudioSection } from '../controls/StudioSection'
import type { StudioLook } from '../studioLook'
import { WidgetCard } from './WidgetCard'

interface WidgetsPanelProps {
  studio: StudioLook
  onToggle: (id: WidgetId) => void
}

/** The small things that live in the room. */
export function WidgetsPanel({ studio, onToggle }: WidgetsPanelProps) {
  const { look, owned, balance, priceOf } = studio
  const placedCount = placedWidgets(look.widgets).length
  return (
    <>
      <p className="flex items-center gap-2.5 rounded-vm-lg bg-sunk px-3.5 py-2.5 text-[12px] text-mut leading-5">
        <Icon name="layers" size={17} className="shrink-0" />
        <span className="flex-1">هرچندتا بخوای بذار؛ همه با هم تو اتاق جا می‌شن.</span>
        {placedCount > 0 && (
          <span className="shrink-0 font-extrabold text-ink">{toPersianDigits(placedCount)} تا تو اتاق</span>
        )}
      </p>
      {widgetCategories.map(category => {
        const listed = roomWidgets.filter(widget => widget.category === category)
        const ownedCount = listed.filter(({ id }) => owned.has(id)).length
        const count = toPersianDigits(listed.length)
        return (
          <StudioSection
            key={category}
            label={widgetCategoryLabels[category]}
            aside={ownedCount ? `${toPersianDigits(ownedCount)} از ${count} مال توئه` : `${count} تا`}
          >
            <div className="grid grid-cols-3 gap-2">
              {listed.map(widget => {
                const holder = look.widgets[widget.slot]
                return (
                  <WidgetCard
                    key={widget.id}
                    widget={widget}
                    look={look}
                    isInRoom={isWidgetPlaced(look.widgets, widget.id)}
                    isOwned={owned.has(widget.id)}
                    price={priceOf(widget.id)}
                    isAffordable={balance !== null && balance >= priceOf(widget.id)}
                    replaces={holder && holder !== widget.id ? roomWidgetById[holder].name : undefined}
                    onToggle={() => onToggle(widget.id)}
                  />
                )
              })}
            </div>
          </StudioSection>
        )
      })}
    </>
  )
}
