/**
 * Names the reader's tools and describes how they are presented: a group, a Persian label and
 * hint, and the style controls on offer. The id unions are the contract on which the toolbar, the
 * icons and the mark styling build. Tools fall into two sets, those that draw in the chosen style
 * and those in `stylelessTools`, and type guards narrow a plain string to either set.
 * `readerTools` holds the data, which `getReaderTool` and `hasControls` look up by id.
 */
export type TextToolId = 'highlight' | 'underline' | 'squiggly' | 'strikeout'

/** The tools that draw a mark in the chosen style. Each has the id of the viewer's annotation tool. */
export type StyledToolId =
  | TextToolId
  | 'ink'
  | 'inkHighlighter'
  | 'square'
  | 'circle'
  | 'line'
  | 'lineArrow'
  | 'polyline'
  | 'polygon'
  | 'freeText'
  | 'freeTextCallout'

/**
 * One list serves both the types and the run-time check. `as const` keeps the literal ids, so a
 * tool added here joins `StylelessToolId` and `isStylelessTool` together.
 */
const stylelessTools = ['read', 'select', 'snapshot', 'eraser', 'note'] as const
type StylelessToolId = (typeof stylelessTools)[number]

export type ReaderToolId = StyledToolId | StylelessToolId

/**
 * Names a row of the options card, not a field of `ToolStyle`: there, `width` is stored as
 * `strokeWidth`. A new control also needs an entry in `styleFields`, through which
 * `changedControls` compares two styles.
 */
export type StyleControl = 'color' | 'fill' | 'width' | 'fontSize'

/** The groups in the order in which the tool sheet shows them. */
export const toolGroupLabels = { basic: 'پایه', text: 'روی متن', draw: 'دست‌آزاد', shape: 'شکل', note: 'یادداشت' }
/**
 * Comes from the keys of the labels, so a tool can't be put in a group that has no label.
 */
type ToolGroup = keyof typeof toolGroupLabels

export interface ReaderToolInfo {
  id: ReaderToolId
  group: ToolGroup
  label: string
  hint: string
  /** The rows of the tool's options card. */
  controls: readonly StyleControl[]
  /** The tool marks selected text. */
  needsText?: true
}

/**
 * The compiler checks the id of an entry, but not that every id has an entry. A tool left out here
 * still type-checks, and then makes `getReaderTool` throw.
 */
export const readerTools: readonly ReaderToolInfo[] = [
  {
    id: 'read',
    group: 'basic',
    label: 'خواندن',
    hint: 'فقط ورق بزن و بخون؛ هیچ ابزاری روی صفحه فعال نیست.',
    controls: [],
  },
  {
    id: 'snapshot',
    group: 'basic',
    label: 'برش تصویر',
    hint: 'یه تیکه از صفحه رو بِبُر و همونو از هوش مصنوعی بپرس.',
    controls: [],
  },
  {
    id: 'select',
    group: 'basic',
    label: 'انتخاب متن',
    hint: 'انگشتتو روی متن بکش تا انتخاب بشه و منوی کارها باز بشه.',
    controls: [],
  },
  { id: 'eraser', group: 'basic', label: 'پاک‌کن', hint: 'روی هر نشونه بزنی، پاک می‌شه.', controls: [] },
  {
    id: 'highlight',
    group: 'text',
    label: 'هایلایت',
    hint: 'مهم‌ترین جمله‌ها رو رنگی کن.',
    controls: ['color'],
    needsText: true,
  },
  {
    id: 'underline',
    group: 'text',
    label: 'زیرخط',
    hint: 'زیر تعریف‌ها و نکته‌های مهم خط بکش.',
    controls: ['color'],
    needsText: true,
  },
  {
    id: 'squiggly',
    group: 'text',
    label: 'خط موج‌دار',
    hint: 'واسه چیزی که مطمئن نیستی یا باید دوباره مرورش کنی.',
    controls: ['color'],
    needsText: true,
  },
  {
    id: 'strikeout',
    group: 'text',
    label: 'خط‌خورده',
    hint: 'روی چیزی که حذف شده یا تو امتحان نمیاد خط بکش.',
    controls: ['color'],
    needsText: true,
  },
  { id: 'ink', group: 'draw', label: 'قلم', hint: 'با انگشتت هرچی خواستی بنویس و بکش.', controls: ['color', 'width'] },
  {
    id: 'inkHighlighter',
    group: 'draw',
    label: 'ماژیک',
    hint: 'قلم پهن و کم‌رنگ، عین ماژیک روی کاغذ.',
    controls: ['color', 'width'],
  },
  {
    id: 'square',
    group: 'shape',
    label: 'مستطیل',
    hint: 'دور شکل یا جدول یه کادر بکش.',
    controls: ['color', 'fill', 'width'],
  },
  {
    id: 'circle',
    group: 'shape',
    label: 'بیضی',
    hint: 'دور یه بخش از شکل دایره بکش.',
    controls: ['color', 'fill', 'width'],
  },
  {
    id: 'line',
    group: 'shape',
    label: 'خط',
    hint: 'یه خط ساده واسه وصل کردن دو تا بخش.',
    controls: ['color', 'width'],
  },
  {
    id: 'lineArrow',
    group: 'shape',
    label: 'فلش',
    hint: 'با فلش به یه بخش از شکل اشاره کن.',
    controls: ['color', 'width'],
  },
  {
    id: 'polyline',
    group: 'shape',
    label: 'خط شکسته',
    hint: 'چند تا خط پشت‌سرهم؛ واسه مسیر و فلوچارت.',
    controls: ['color', 'width'],
  },
  {
    id: 'polygon',
    group: 'shape',
    label: 'چندضلعی',
    hint: 'دور یه جا با هر چند تا گوشه که خواستی خط بکش.',
    controls: ['color', 'fill', 'width'],
  },
  {
    id: 'note',
    group: 'note',
    label: 'یادداشت هوشمند',
    hint: 'هر جای صفحه بزن و متن، دست‌نوشته، عکس، ویدیو یا صدا بچسبون.',
    controls: ['color'],
  },
  {
    id: 'freeText',
    group: 'note',
    label: 'متن روی صفحه',
    hint: 'هر جای صفحه که خواستی متن بنویس.',
    controls: ['color', 'fill', 'fontSize'],
  },
  {
    id: 'freeTextCallout',
    group: 'note',
    label: 'بالن توضیح',
    hint: 'یه متن با فلشی که به همون بخش اشاره می‌کنه.',
    controls: ['color', 'fill', 'width', 'fontSize'],
  },
]

/**
 * Returns the catalogue's own entry, not a copy. Throwing keeps the return type free of undefined,
 * so callers can read `label` or `controls` straight away.
 */
export function getReaderTool(id: ReaderToolId): ReaderToolInfo {
  const tool = readerTools.find(tool => tool.id === id)
  if (!tool) throw new Error(`unknown reader tool: ${id}`)
  return tool
}

/**
 * Uses `some` because `includes` on this tuple would accept just the literal ids as its argument,
 * and not a plain string.
 */
const isStylelessTool = (id: string): id is StylelessToolId => stylelessTools.some(tool => tool === id)

/**
 * The first test rules out `note`, which is in the catalogue and has a colour control, but has no
 * case in `toolDefaults`. The second rules out strings that name no tool: 'stamp' isn't styleless
 * either, and would otherwise pass as styled.
 */
export const isStyledTool = (id: string): id is StyledToolId =>
  !isStylelessTool(id) && readerTools.some(tool => tool.id === id)

/** These tools put ink on the paper, where a light colour can hardly be read. */
export const isWritingTool = (id: ReaderToolId) => id === 'ink' || id === 'freeText' || id === 'freeTextCallout'

/**
 * Goes by the catalogue entry and not by `isStyledTool`, and the two can differ: `note` is
 * styleless but gives true, while `read`, `snapshot`, `select` and `eraser` give false.
 */
export const hasControls = (id: ReaderToolId) => getReaderTool(id).controls.length > 0
