// Books are written in plain text, a line for each thing:
//
//     > subtitle, or the words that open a chapter    ~ foreword
//     # chapter    ## lesson    ### heading    = the chapter's review
//     ! note | text                   @ figure | caption
//     + experiment | text | column | column
//     ? question                      % exercises count
//     : term = meaning                - point of a review
//     * test | right answer | wrong | wrong | wrong
//     $ formula | what its letters mean
//     & worked problem | step | step
//
// A lesson begins on a new page, unless its title ends in `| follows`; with `| turned` its pages lie on their side. A
// lesson with nothing under its title has no pages. Any line may hold LaTeX between dollar signs.

export type Block =
  | { kind: 'text' | 'heading' | 'question' | 'point'; text: string }
  | { kind: 'note' | 'figure' | 'formula'; name: string; text: string }
  | { kind: 'experiment'; name: string; text: string; columns: string[] }
  | { kind: 'example'; text: string; steps: string[] }
  | { kind: 'exercises'; name: string; count: number }
  | { kind: 'test'; text: string; answers: string[] }

export interface Lesson {
  title: string
  layout?: 'follows' | 'turned'
  blocks: Block[]
}

export interface Chapter {
  title: string
  opening: string
  lessons: Lesson[]
  review: Block[]
}

export interface BookText {
  subtitle: string
  foreword: string[]
  chapters: Chapter[]
  /** With the number of the chapter that explains them. */
  terms: { term: string; meaning: string; chapter: number }[]
}

export function readBookText(source: string): BookText {
  const book: BookText = { subtitle: '', foreword: [], chapters: [], terms: [] }
  let chapter: Chapter | undefined
  let blocks: Block[] = []
  for (const line of source.split('\n').filter(line => line.trim())) {
    const [, sign = '', rest = ''] = /^(#{1,3}|[>~=!@+?%:*$&-]) (.*)$/.exec(line) ?? [null, '', line]
    const [name = '', text = '', ...more] = rest.split(' | ')
    if (sign === '#') book.chapters.push((chapter = { title: rest, opening: '', lessons: [], review: [] }))
    else if (sign === '##') {
      const layout = text === 'follows' || text === 'turned' ? text : undefined
      chapter?.lessons.push({ title: name, layout, blocks: (blocks = []) })
    } else if (sign === '=') blocks = chapter?.review ?? []
    else if (sign === '>' && chapter) chapter.opening = rest
    else if (sign === '>') book.subtitle = rest
    else if (sign === '~') book.foreword.push(rest)
    else if (sign === ':') {
      const [term = '', meaning = ''] = rest.split(' = ')
      book.terms.push({ term, meaning, chapter: book.chapters.length })
    } else blocks.push(blockOf(sign, rest, name, text, more))
  }
  return book
}

function blockOf(sign: string, rest: string, name: string, text: string, more: string[]): Block {
  switch (sign) {
    case '###':
      return { kind: 'heading', text: rest }
    case '?':
      return { kind: 'question', text: rest }
    case '-':
      return { kind: 'point', text: rest }
    case '!':
      return { kind: 'note', name, text }
    case '@':
      return { kind: 'figure', name, text }
    case '$':
      return { kind: 'formula', name, text }
    case '&':
      return { kind: 'example', text: name, steps: [text, ...more] }
    case '+':
      return { kind: 'experiment', name, text, columns: more }
    case '*':
      return { kind: 'test', text: name, answers: [text, ...more] }
    case '%': {
      const [kind = '', count] = rest.split(' ')
      return { kind: 'exercises', name: kind, count: Number(count) }
    }
    default:
      return { kind: 'text', text: rest }
  }
}
