import css from './auroraTile.module.css'
import { BackdropClockMock, BackdropSelectionRing, BackdropTileCaption, tileClasses } from './tileParts'

interface AuroraBackdropTileProps {
  selected: boolean
  onPick: () => void
}

export function AuroraBackdropTile({ selected, onPick }: AuroraBackdropTileProps) {
  return (
    <button
      type="button"
      aria-pressed={selected}
      aria-label="پس‌زمینهٔ شفق (پیش‌فرض، بدون ویدیو)"
      onClick={onPick}
      className={tileClasses}
    >
      <span className={css.aurora} />
      <span className={css.shade} />
      <BackdropClockMock />
      <BackdropTileCaption title="شفق">پیش‌فرض</BackdropTileCaption>
      <BackdropSelectionRing selected={selected} />
    </button>
  )
}
