/*
 * Turns a colour palette into a theme object, and that object into custom properties for CSS. The
 * dark and the light builder both take their common colours from sharedColors, then add an accent
 * and some tones of their own. studyThemeVars flattens the result into --study names; it derives
 * the faded glows and the gradients from the accent, and picks the navigation and shadow values by
 * the dark flag alone.
 */
import { hexToRgbChannels } from './colors'
import { type Palette, palettes } from './tokens'

/**
 * Both accents share these stops, so the gradients built from them are the same in dark and light.
 */
const grad = ['#DDF98F', '#B8F03C', '#8FC21F'] as const

/**
 * The notation matters here: primary has to be six-digit hex, because its channels are read by
 * position, and glow has to separate its parts with commas, because scaleRgbaAlpha splits on them.
 */
const accents = {
  dark: {
    name: 'ولموری',
    primary: '#B8F03C',
    primaryDeep: '#6FA51B',
    grad,
    glow: 'rgba(184, 240, 60, 0.42)',
  },
  light: {
    name: 'ولموری',
    primary: '#4F7A0F',
    primaryDeep: '#3F6408',
    grad,
    glow: 'rgba(143, 194, 31, 0.18)',
  },
}

/**
 * One palette entry can serve several names: surf is both the raised background and the card.
 */
function sharedColors(palette: Palette) {
  return {
    bg: palette.bg,
    bgElev: palette.surf,
    card: palette.surf,
    border: palette.line,
    borderStrong: palette.lineStrong,
    text: palette.ink,
    textMuted: palette.mut,
    textFaint: palette.faint,
  }
}

function darkTheme() {
  return {
    dark: true,
    accent: accents.dark,
    ...sharedColors(palettes.dark),
    surface: 'rgba(244,243,238,0.035)',
    surfaceStrong: 'rgba(244,243,238,0.065)',
    popover: palettes.dark.raised,
    muted: palettes.dark.hover,
    glassBg: 'rgba(16,21,28,0.72)',
    scrim: 'rgba(5,7,10,0.62)',
  }
}

/**
 * The shape is inferred from darkTheme, so a key added there has to be added to lightTheme too, or
 * that one no longer compiles.
 */
export type StudyTheme = ReturnType<typeof darkTheme>

function lightTheme(): StudyTheme {
  return {
    dark: false,
    accent: accents.light,
    ...sharedColors(palettes.light),
    surface: 'rgba(255,255,255,0.72)',
    surfaceStrong: palettes.light.surf,
    popover: palettes.light.surf,
    muted: palettes.light.sunk,
    glassBg: 'rgba(255,255,255,0.78)',
    scrim: 'rgba(16,21,28,0.4)',
  }
}

/**
 * Each call builds a new object. An effect that depends on the theme runs again unless the caller
 * keeps the object between renders.
 */
export function buildStudyTheme(dark: boolean): StudyTheme {
  return dark ? darkTheme() : lightTheme()
}

/**
 * Multiplies the alpha and rounds it to three decimals: 0.42 with factor 0.55 gives 0.231, and
 * 0.18 with 0.22 gives 0.0396, so 0.04. A colour without an alpha counts as 1, and a string that
 * is not rgb() or rgba() comes back unchanged.
 */
function scaleRgbaAlpha(color: string, factor: number) {
  const parts = /^rgba?\((.*)\)$/.exec(color.trim())?.[1]?.split(',')
  if (!parts) return color
  const [r, g, b, alpha = 1] = parts.map(part => part.trim())
  return `rgba(${r}, ${g}, ${b}, ${Math.round(Number(alpha) * factor * 1000) / 1000})`
}

/** The theme as custom properties for the style of an element. */
export function studyThemeVars(theme: StudyTheme): Record<string, string> {
  const { dark, accent } = theme
  // middle has to stay six-digit hex: the soft radial glow appends 55 to it, which makes an alpha
  // of 85 / 255, one third.
  const [first, middle, last] = accent.grad
  return {
    '--study-bg': theme.bg,
    '--study-bg-elev': theme.bgElev,
    '--study-surface': theme.surface,
    '--study-surface-strong': theme.surfaceStrong,
    '--study-card': theme.card,
    '--study-popover': theme.popover,
    '--study-muted': theme.muted,
    '--study-border': theme.border,
    '--study-border-strong': theme.borderStrong,
    '--study-text': theme.text,
    '--study-text-muted': theme.textMuted,
    '--study-text-faint': theme.textFaint,
    '--study-glass-bg': theme.glassBg,
    '--study-scrim': theme.scrim,
    '--study-accent-primary': accent.primary,
    '--study-accent-primary-rgb': hexToRgbChannels(accent.primary),
    '--study-accent-primary-deep': accent.primaryDeep,
    '--study-accent-glow': accent.glow,
    '--study-page-glow-strong': scaleRgbaAlpha(accent.glow, 0.55),
    '--study-page-glow-mid': scaleRgbaAlpha(accent.glow, 0.22),
    '--study-page-glow-faint': scaleRgbaAlpha(accent.glow, 0.08),
    '--study-on-accent': '#10151C',
    '--study-accent-grad-0': first,
    '--study-accent-grad-1': middle,
    '--study-accent-grad-2': last,
    '--study-accent-gradient': `linear-gradient(135deg, ${first} 0%, ${middle} 60%, ${last} 100%)`,
    '--study-accent-gradient-soft': `linear-gradient(135deg, ${first}, ${middle})`,
    '--study-accent-gradient-strong': `linear-gradient(135deg, ${first}, ${last})`,
    '--study-accent-glow-radial': `radial-gradient(circle, ${accent.glow} 0%, transparent 70%)`,
    '--study-accent-glow-radial-soft': `radial-gradient(circle, ${middle}55 0%, transparent 70%)`,
    '--study-energy-color': '#B8F03C',
    '--study-app-bg': dark
      ? 'radial-gradient(ellipse at 30% 20%, #131c0c 0%, #06080b 62%)'
      : 'radial-gradient(ellipse at 30% 20%, #f7f6f1 0%, #e2dfd5 80%)',
    '--study-nav-bg': dark ? 'rgba(16,21,28,0.8)' : 'rgba(255,255,255,0.82)',
    '--study-nav-bg-opaque': dark ? 'rgba(16,21,28,0.96)' : 'rgba(255,255,255,0.97)',
    '--study-nav-shadow': dark
      ? '0 10px 26px -16px rgba(0,0,0,0.7), inset 0 1px 0 rgba(255,255,255,0.05)'
      : '0 10px 26px -16px rgba(0,0,0,0.18), inset 0 1px 0 rgba(255,255,255,0.6)',
    '--study-nav-hairline': dark ? '#F4F3EE' : '#10151C',
    '--study-progress-track': dark ? 'rgba(244,243,238,0.08)' : 'rgba(16,21,28,0.07)',
    '--study-bar-inactive': dark ? 'rgba(244,243,238,0.06)' : 'rgba(16,21,28,0.05)',
    '--study-cover-shadow': dark ? '0 3px 6px rgba(0,0,0,0.55)' : '0 2px 5px rgba(15,15,30,0.16)',
    '--study-tool-fade-shadow': dark ? '7px 0 9px rgba(0,0,0,0.22)' : '7px 0 10px rgba(255,255,255,0.9)',
  }
}
