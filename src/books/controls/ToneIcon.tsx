import { KindIcon } from '@/ui/icons/KindIcon'
import { IconTile } from '@/ui/marks/IconTile'
import { useThemeStore } from '@/ui/theme/themeStore'
import { palettes } from '@/ui/theme/tokens'
import type { SectionIcon, SectionTone } from '../page/shelfLook'

export function ToneIcon({ icon, tone, size = 40 }: { icon: SectionIcon; tone: SectionTone; size?: number }) {
  const palette = useThemeStore(theme => (theme.dark ? palettes.dark : palettes.light))
  // The brand colour itself is too pale for a line on the light theme's white.
  const color = palette[tone === 'brand' ? 'brandMark' : tone]
  return (
    <IconTile color={color} size={size}>
      <KindIcon name={icon} color={color} size={Math.round(size * 0.55)} />
    </IconTile>
  )
}
