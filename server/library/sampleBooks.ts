// The books of the catalogue. Their texts stand in scripts/books/texts, from which the files are printed.

export type Subject = keyof typeof subjects

/** A subject's key or name, and the colours of its covers: ground, depth, light. */
export const subjects = {
  bio: { subject: 'bio', color: '#15803d', shade: '#052e16', light: '#fde68a' },
  chem: { subject: 'chem', color: '#c2410c', shade: '#431407', light: '#fed7aa' },
  phys: { subject: 'phys', color: '#2563eb', shade: '#172554', light: '#fcd34d' },
  math: { subject: 'math', color: '#7c3aed', shade: '#2e1065', light: '#f9a8d4' },
  geo: { subject: 'geo', color: '#0d9488', shade: '#042f2e', light: '#fdba74' },
  persian: { subject: 'فارسی', color: '#be185d', shade: '#4a0424', light: '#fbcfe8' },
  science: { subject: 'علوم تجربی', color: '#0284c7', shade: '#082f49', light: '#fde047' },
  health: { subject: 'سلامت', color: '#e11d48', shade: '#4c0519', light: '#fecdd3' },
  history: { subject: 'تاریخ', color: '#a16207', shade: '#422006', light: '#fef3c7' },
  psychology: { subject: 'روان‌شناسی', color: '#6d28d9', shade: '#1e1b4b', light: '#a5f3fc' },
  network: { subject: 'رایانه', color: '#334155', shade: '#020617', light: '#67e8f9' },
  accounting: { subject: 'حسابداری', color: '#3f6212', shade: '#1a2e05', light: '#d9f99d' },
  reference: { subject: 'مرجع', color: '#475569', shade: '#0f172a', light: '#e2e8f0' },
} as const

/**
 * One file of a book. `readVolume` builds everything from `text`: for `sky-9-1` it looks up
 * `sky-9-1.pdf` among the printed files, reads `sky-9-1.jsonl` and gives the resource id
 * `sky-9-1-pdf`. A volume therefore needs both the printed entry and the text file, or reading the
 * book throws.
 */
export interface SampleVolume {
  /** The file and its text. In a collection it is the member's own. */
  text: string
  /**
   * Joined to the book's label to make the volume's title, as in «فیزیک یازدهم، جلد یک». Without
   * it the title is the book's label alone, which suits a book of one volume.
   */
  label?: string
  /** In a collection: the book that this volume is. */
  member?: string
}

/**
 * One entry of the catalogue. `blocksOf` caches a book's text by the object itself, not by its id,
 * so pass on the entry from `sampleBooks`: a copy would be read from disk again.
 */
export interface SampleBook {
  /**
   * Must be unique, and no slug may spell another book's id: `findSampleBook` compares both as
   * text and takes the first match, so 1103 and '1103' both find `math-11`.
   */
  id: number
  /**
   * For a book made with `single` this is also the name of its files, so a new slug needs renamed
   * files too. Books that list their own volumes, such as `sky-9`, are free of that tie.
   */
  slug: string
  /**
   * Also serves as the topic of a block that belongs to no chapter.
   */
  label: string
  /**
   * Optional, so whoever shows it must have an answer for books without one: `bio-11` has a short
   * label, `math-11` has none.
   */
  short?: string
  description: string
  /**
   * The key in `subjects`, not the name found there: 'persian', whose entry says 'فارسی'. A new
   * subject needs its entry there first, or the book doesn't compile.
   */
  subject: Subject
  /**
   * Grade numbers, more than one when a book serves several years, as `health-789` does with 7, 8
   * and 9. No book here names grade 1, and the library's test expects that to be the one grade
   * with a gap; taking away a grade's last book can break it.
   */
  grades: number[]
  /** Keys of the majors that are taught it; without them all are. */
  majors?: string[]
  /** None while the book is being prepared. */
  volumes: SampleVolume[]
  /**
   * Either absent or false, so a book with a cover says nothing. The library's test counts on
   * `words` having none and expects 404 for its cover.
   */
  cover?: false
  /** The files carry an outline of their own. */
  bookmarks?: true
  /**
   * Left out for a book in its ordinary state. `phys-12` is being prepared and has no volumes, so
   * `blocksOf` gives an empty list for it, while `chem-11` is being updated and keeps its volume.
   * The library's test expects three different statuses among the books served.
   */
  status?: 'preparing' | 'updating'
  /**
   * Tells the student why the book is in its status and what comes next. The type doesn't tie the
   * two together, so set or remove them as a pair.
   */
  note?: string
}

/**
 * Makes a book of one unlabelled volume whose file is named after the slug: `single('bio-11', …)`
 * gets `volumes: [{ text: 'bio-11' }]`. `book` is spread last, and its type leaves out `slug` and
 * `volumes` so that it can't replace the two set here.
 */
const single = (slug: string, book: Omit<SampleBook, 'slug' | 'volumes'>): SampleBook => ({
  slug,
  volumes: [{ text: slug }],
  ...book,
})

/**
 * One array shared by all the books that name it, not a copy for each. Changing it in place would
 * change the majors of every one of them.
 */
const sciences = ['riazi', 'tajrobi']

/**
 * A collection such as `bio-konkur` has no files of its own: its volumes name the texts of
 * `bio-10` and `bio-11`, so a change to either book's files shows in both places. The resource ids
 * are the same too, but titles start with the collection's label. Volumes are listed in reading
 * order, since `blocksOf` joins their blocks as they stand. Tests refer to some entries by slug or
 * id, among them `bio-11`, `math-11` and `words`.
 */
export const sampleBooks: SampleBook[] = [
  single('fa-2', {
    id: 201,
    label: 'فارسی دوم',
    description: 'شش قصهٔ کوتاه از خانه، کوچه و فصل‌ها برای خواندن با صدای بلند.',
    subject: 'persian',
    grades: [2],
  }),
  single('math-2', {
    id: 202,
    label: 'ریاضی دوم',
    description: 'شمردن، شکل‌ها و ساعت با چیزهایی که در خانه پیدا می‌شود.',
    subject: 'math',
    grades: [2],
  }),
  single('math-3', {
    id: 301,
    label: 'ریاضی سوم',
    description: 'ضرب و تقسیم از باغ پدربزرگ تا دور باغچه، با تمرین‌های فراوان.',
    subject: 'math',
    grades: [3],
  }),
  single('sci-4', {
    id: 401,
    label: 'علوم چهارم',
    description: 'آب، گیاه، نیرو و آسمان؛ هر درس با یک آزمایش کوچک.',
    subject: 'science',
    grades: [4],
  }),
  single('fa-5', {
    id: 501,
    label: 'فارسی پنجم',
    description: 'داستان‌هایی دربارهٔ راه و دوستی و چند راز کوچک زبان.',
    subject: 'persian',
    grades: [5],
  }),
  single('math-6', {
    id: 601,
    label: 'ریاضی ششم',
    description: 'کسر، درصد و ممیز، بی‌حفظ کردن و با مثال‌های بازار.',
    subject: 'math',
    grades: [6],
  }),
  single('sci-7', {
    id: 701,
    label: 'علوم هفتم',
    description: 'ماده، انرژی، یاخته و زمین در آزمایشگاهی به اندازهٔ آشپزخانه.',
    subject: 'science',
    grades: [7],
  }),
  single('math-7', {
    id: 702,
    label: 'ریاضی هفتم',
    description: 'از عددهای زیر صفر تا نخستین معادله‌ها.',
    subject: 'math',
    grades: [7],
  }),
  single('sci-8', {
    id: 801,
    label: 'علوم هشتم',
    description: 'چرا این‌طور شد؟ تغییر، برق و نور با پرسش‌های هر روز.',
    subject: 'science',
    grades: [8],
  }),
  single('math-9', {
    id: 901,
    label: 'ریاضی نهم',
    description: 'مجموعه، توان و معادله برای کسی که می‌خواهد دلیلش را بداند.',
    subject: 'math',
    grades: [9],
  }),
  single('health-789', {
    id: 902,
    label: 'حال خوب',
    description: 'خواب، حرکت، احساس و دوستی؛ برای هر سه سال متوسطهٔ اول.',
    subject: 'health',
    grades: [7, 8, 9],
  }),
  // This book has what screens easily get wrong: two lessons on one page, a lesson without pages, a chapter without
  // lessons, three volumes, a turned page, an outline in the file, and a teacher's guide in no category.
  {
    id: 903,
    slug: 'sky-9',
    label: 'آسمان شب',
    description: 'در سه جلد: زمین و ماه، سیاره‌ها، ستاره‌ها.',
    subject: 'science',
    grades: [9],
    volumes: [
      { text: 'sky-9-1', label: 'جلد یک' },
      { text: 'sky-9-2', label: 'جلد دو' },
      { text: 'sky-9-3', label: 'جلد سه' },
    ],
    bookmarks: true,
  },
  single('fa-10', {
    id: 1001,
    label: 'فارسی دهم',
    description: 'شعر، داستان و نوشتن؛ خواندن برای بهتر دیدن.',
    subject: 'persian',
    grades: [10],
  }),
  single('bio-10', {
    id: 1002,
    label: 'زیست‌شناسی دهم',
    short: 'زیست دهم',
    description: 'از مولکول تا بدن: یاخته، گوارش، گردش خون و گیاه.',
    subject: 'bio',
    grades: [10],
    majors: ['tajrobi'],
  }),
  single('chem-10', {
    id: 1003,
    label: 'شیمی دهم',
    description: 'اتم، پیوند، هوا و آب؛ از گرد ستاره تا قاشق نمک.',
    subject: 'chem',
    grades: [10],
    majors: sciences,
  }),
  single('bio-11', {
    id: 1101,
    label: 'زیست‌شناسی یازدهم',
    short: 'زیست یازدهم',
    description: 'بدنی که با خودش حرف می‌زند: عصب، حس، حرکت، هورمون، ایمنی و تقسیم یاخته.',
    subject: 'bio',
    grades: [11],
    majors: ['tajrobi'],
  }),
  {
    id: 1102,
    slug: 'phys-11',
    label: 'فیزیک یازدهم',
    description: 'در دو جلد: بار و جریان، مغناطیس و القا.',
    subject: 'phys',
    grades: [11],
    majors: sciences,
    volumes: [
      { text: 'phys-11-1', label: 'جلد یک' },
      { text: 'phys-11-2', label: 'جلد دو' },
    ],
  },
  single('math-11', {
    id: 1103,
    label: 'ریاضی یازدهم',
    description: 'تابع، مثلثات، لگاریتم و آماری که گول نمی‌زند.',
    subject: 'math',
    grades: [11],
    majors: sciences,
  }),
  single('chem-11', {
    id: 1104,
    label: 'شیمی یازدهم',
    description: 'گرما، سرعت واکنش و هدیه‌های زمین.',
    subject: 'chem',
    grades: [11],
    majors: sciences,
    status: 'updating',
    note: 'فصل آخر دارد بازنویسی می‌شود؛ چند روز دیگر کامل‌تر برمی‌گردد.',
  }),
  single('geo-11', {
    id: 1105,
    label: 'جغرافیای یازدهم',
    description: 'زمینی که رویش ایستاده‌ای: کوه، باران، قنات و شهر.',
    subject: 'geo',
    grades: [11],
  }),
  single('history-11', {
    id: 1106,
    label: 'تاریخ یازدهم',
    description: 'سند، راه و زندگی روزمره؛ گذشته از نزدیک.',
    subject: 'history',
    grades: [11],
    majors: ['ensani', 'maaref'],
  }),
  single('psych-11', {
    id: 1107,
    label: 'روان‌شناسی یازدهم',
    description: 'توجه، هیجان و دیگران، با آزمایش‌هایی روی خودت.',
    subject: 'psychology',
    grades: [11],
    majors: ['ensani'],
  }),
  single('network-11', {
    id: 1108,
    label: 'شبکه‌های رایانه‌ای',
    description: 'بسته‌ها، ابزارها و امنیت؛ کامپیوترها چطور با هم حرف می‌زنند.',
    subject: 'network',
    grades: [10, 11],
    majors: ['shabake', 'barname', 'web'],
  }),
  single('accounting-11', {
    id: 1109,
    label: 'حسابداری',
    description: 'دفتر، ترازنامه و بودجه؛ هر پولی جایی دارد.',
    subject: 'accounting',
    grades: [10, 11, 12],
    majors: ['hesabdari', 'bazaryabi'],
    cover: false,
  }),
  {
    id: 1201,
    slug: 'bio-konkur',
    label: 'مجموعهٔ زیست دهم و یازدهم',
    short: 'مجموعهٔ زیست',
    description: 'هر دو کتاب زیست‌شناسی کنار هم، برای جمع‌بندی.',
    subject: 'bio',
    grades: [12],
    majors: ['tajrobi'],
    volumes: [
      { text: 'bio-10', label: 'زیست دهم', member: 'bio-10' },
      { text: 'bio-11', label: 'زیست یازدهم', member: 'bio-11' },
    ],
  },
  single('math-12', {
    id: 1202,
    label: 'ریاضی دوازدهم',
    description: 'حد، مشتق و بیشینه؛ یک قدم نزدیک‌تر.',
    subject: 'math',
    grades: [12],
    majors: sciences,
  }),
  single('health-12', {
    id: 1203,
    label: 'سلامت دوازدهم',
    description: 'یک سال شلوغ، یک بدن؛ برنامه، خواب و دل‌شوره.',
    subject: 'health',
    grades: [12],
  }),
  {
    id: 1204,
    slug: 'phys-12',
    label: 'فیزیک دوازدهم',
    description: 'حرکت، نوسان و موج.',
    subject: 'phys',
    grades: [12],
    majors: sciences,
    volumes: [],
    status: 'preparing',
    note: 'داریم شکل‌های این کتاب را می‌کشیم؛ وقتی آماده شد خبرت می‌کنیم.',
  },
  single('words', {
    id: 1301,
    label: 'واژه‌نامهٔ جیبی علوم',
    short: 'واژه‌نامه',
    description: 'معنی کوتاه واژه‌هایی که در کتاب‌های علوم و ریاضی زیاد می‌بینی.',
    subject: 'reference',
    grades: [10, 11, 12],
    cover: false,
  }),
]

/** By slug, or by id. */
export const findSampleBook = (ref: string | number) =>
  sampleBooks.find(({ slug, id }) => slug === ref || String(id) === String(ref))
