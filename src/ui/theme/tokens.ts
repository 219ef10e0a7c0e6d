/**
 * Holds the design values that the rest of the interface draws on: two palettes with the same
 * keys, gradients, window widths and motion settings. The theme builder copies part of a palette
 * under its own names. Two pure functions choose among the values, one giving a chapter its
 * gradient and the other giving a window width its class.
 */
export const palettes = {
  dark: {
    bg: '#0B0F14',
    surf: '#10151C',
    raised: '#171E27',
    sunk: '#070A0E',
    field: '#131A22',
    hover: '#1F2833',
    line: '#1F2833',
    lineStrong: '#2D3947',
    ink: '#F4F3EE',
    mut: '#A7B2BD',
    faint: '#7C8894',
    brand: '#B8F03C',
    brandQuiet: '#1D2A0E',
    brandText: '#B8F03C',
    brandMark: '#B8F03C',
    brandGlint: '#F4FFD2',
    brandPick: '#1D271F',
    onBrand: '#10151C',
    ember: '#FF8A3D',
    emberQuiet: '#2A170C',
    emberText: '#FF8A3D',
    gold: '#FFC24D',
    goldQuiet: '#2A2110',
    goldText: '#FFC24D',
    danger: '#F2506B',
    dangerQuiet: '#2B0F16',
    info: '#6BB6FF',
    infoQuiet: '#0D1B2A',
    violet: '#A78BFA',
    violetQuiet: '#1F1830',
    strip1: '#3A5C12',
    strip2: '#86BA1E',
    strip3: '#E6FF9E',
    paper: '#FFFFFF',
    stage: '#0B0F14',
    surfDim: '#0E131A',
    inkSoft: '#ECECE9',
    brandLine: '#6C8B42',
    tealQuiet: '#15221C',
    goldWarm: '#FFB649',
    slotBoard: '#2C2F33',
    slotBoardSoft: '#1B1F23',
  },
  light: {
    bg: '#F4F3EE',
    surf: '#FFFFFF',
    raised: '#FFFFFF',
    sunk: '#EDEBE3',
    field: '#F8F7F3',
    hover: '#E7E5DC',
    line: '#E6E3DA',
    lineStrong: '#D8D4C8',
    ink: '#10151C',
    mut: '#4A5560',
    faint: '#6B7580',
    brand: '#B8F03C',
    brandQuiet: '#EDF7D4',
    brandText: '#4F6B15',
    brandMark: '#679F15',
    brandGlint: '#D9FA82',
    brandPick: '#F9FEEF',
    onBrand: '#10151C',
    ember: '#FF8A3D',
    emberQuiet: '#FFEEE0',
    emberText: '#A9430E',
    gold: '#E0962A',
    goldQuiet: '#FFF3D6',
    goldText: '#8A5A00',
    danger: '#B01238',
    dangerQuiet: '#FDE7EC',
    info: '#0B5FB8',
    infoQuiet: '#E4F0FF',
    violet: '#6D4BD8',
    violetQuiet: '#EFEAFF',
    strip1: '#D4ECA0',
    strip2: '#9BCB3A',
    strip3: '#4F7A0F',
    paper: '#FFFFFF',
    stage: '#0B0F14',
    surfDim: '#FCFBFA',
    inkSoft: '#161B23',
    brandLine: '#A5BC77',
    tealQuiet: '#E8F4EA',
    goldWarm: '#E7932E',
    slotBoard: '#D4D4D1',
    slotBoardSoft: '#E4E3DF',
  },
}

/** The colours of one theme. Each is also a style token: lineStrong is --vm-line-strong. */
export type Palette = (typeof palettes)['dark']

/**
 * The strings are complete CSS gradients, while the arrays are bare colours that still have to be
 * put into one, as chapterGradient does with a pair from chapters. Appending a pair leaves the
 * first six chapters alone but can recolour later ones, since the number of pairs sets where the
 * turn starts over.
 */
export const gradients = {
  brand: 'linear-gradient(135deg, #DDF98F 0%, #B8F03C 48%, #8FC21F 100%)',
  orb: 'linear-gradient(145deg, #DDF98F, #B8F03C 50%, #6FA51B)',
  ember: 'linear-gradient(135deg, #FFC07A 0%, #FF8A3D 50%, #E8651C 100%)',
  gold: 'linear-gradient(145deg, #FFD978, #FFC24D 55%, #E0962A)',
  /** Colour stops of the free and the reserve part of the balance. */
  free: ['#F1FDC4', '#D4F77A', '#B8F03C'],
  reserve: ['#7FE04A', '#1FB07A', '#0B4D46'],
  chapters: [
    ['#3E9A4E', '#1E6B34'],
    ['#2F6FB3', '#173A66'],
    ['#A0582A', '#4A2410'],
    ['#B03A4A', '#5C1822'],
    ['#6B3FA0', '#351B57'],
    ['#1F8A7A', '#0E4A42'],
  ],
} as const

/** The tile of a chapter; chapters count from 1 and take the colours in turn. */
export function chapterGradient(chapter: number) {
  // Chapter 6 gives index 5, and chapter 7 gives 6 % 6 = 0, the first pair again. Without
  // Math.max, chapter 0 would give index -1, and taking a pair apart from undefined would throw.
  // Chapters have to be whole numbers, as a fraction finds no pair either.
  const [from, to] = gradients.chapters[(Math.max(1, chapter) - 1) % gradients.chapters.length]!
  return `linear-gradient(160deg, ${from}, ${to})`
}

/** Window widths in px. From dockZerivu on, the tutor stands beside the page. */
export const widthBreakpoints = { medium: 600, expanded: 840, large: 1200, dockZerivu: 1024 } as const

/**
 * dockZerivu has no class of its own: a window of 1024 is still expanded, so code that needs that
 * threshold has to compare the width itself.
 */
type WidthClass = 'compact' | 'medium' | 'expanded' | 'large'

/**
 * Tests the widest threshold first, so the first one reached decides; in the opposite order 1300
 * would stop at medium. Each threshold belongs to the class it opens: 839 is medium and 840 is
 * expanded.
 */
export function widthClassOf(width: number): WidthClass {
  if (width >= widthBreakpoints.large) return 'large'
  if (width >= widthBreakpoints.expanded) return 'expanded'
  return width >= widthBreakpoints.medium ? 'medium' : 'compact'
}

/** Durations in seconds, curves as cubic Bézier points. */
export const motionTokens = {
  duration: { instant: 0.1, fast: 0.15, base: 0.25, slow: 0.4, slower: 0.6 },
  ease: { standard: [0.4, 0, 0.2, 1], out: [0.16, 1, 0.3, 1], inOut: [0.45, 0, 0.55, 1] },
  spring: {
    snappy: { type: 'spring', stiffness: 520, damping: 34, mass: 0.7 },
    soft: { type: 'spring', stiffness: 260, damping: 30 },
    bouncy: { type: 'spring', stiffness: 420, damping: 14 },
  },
} as const
