import { foldDigits } from '@/core/format/foldDigits'
import { toPersianDigits } from '@/core/format/persian'

// An organiser writes everything into the title of a programme: the year, its own name, whom it is for. The screens show
// these apart.

interface ProgramTitleParts {
  name: string
  tagline: string | null
  /** For whom the programme is meant. */
  audience: string[]
  year: string | null
}

const year = '[1۱][34۳۴][0-9۰-۹]{2}'
const yearRange = new RegExp(`(${year})\\s*[-–—/]\\s*(${year})`)
const singleYear = new RegExp(`^${year}$`)
/** The endings that join a word to the next one. */
const endings = '[\\u0654\\u200cهی]*'
const leadingAudienceWord = new RegExp(`^(?:ویژه${endings}|مخصوص|برای)\\s+`)
const audienceClause = new RegExp(`\\sویژه${endings}\\s.*$`)

const tidy = (text: string) =>
  text
    .replace(/\s+/g, ' ')
    .replace(/\s+([،؛,)])/g, '$1')
    .replace(/^[\s،؛:,\-–—]+/, '')
    .replace(/[\s،؛:,\-–—(]+$/, '')

const clean = (text: string) => tidy(tidy(text).replace(leadingAudienceWord, ''))

/** Takes the year out of the text. A number with more than four digits is not a year. */
function takeYear(text: string): [rest: string, year: string | null] {
  const range = yearRange.exec(text)
  if (range) {
    const years = [range[1]!, range[2]!].map(foldDigits).sort()
    return [text.replace(range[0], ' '), toPersianDigits(years.join('–'))]
  }
  let single: string | null = null
  const rest = text.replace(/[0-9۰-۹]+/g, digits => {
    if (single || !singleYear.test(digits)) return digits
    single = toPersianDigits(digits)
    return ' '
  })
  return [rest, single]
}

export function parseProgramTitle(title: string, provider: string): ProgramTitleParts {
  const audience: string[] = []
  const [withoutYear, foundYear] = takeYear(` ${title} `)
  const withoutBrackets = withoutYear.replace(/\(([^()]*)\)/g, (_whole, inner: string) => {
    audience.push(clean(inner))
    return ' '
  })

  const [head = '', ...clauses] = withoutBrackets.split('؛')
  for (const clause of clauses) audience.unshift(clean(clause))

  const [namePart = '', ...taglines] = head.split(/\s[–—]\s/)
  let name = ` ${namePart} `.replace(new RegExp(`^\\s*برنامه${endings}\\s+`), ' ')
  if (provider) name = name.replace(` ${provider} `, ' ')
  name = tidy(name.replace(/\sدر(?=\s+(?:سال|تابستان|پاییز|زمستان|بهار|نیمسال))/g, ' '))
  name = tidy(
    name.replace(audienceClause, clause => {
      audience.push(clean(clause))
      return ''
    }),
  )
  return {
    name: name || tidy(title),
    tagline: tidy(taglines.join(' — ')) || null,
    audience: [...new Set(audience.filter(Boolean))],
    year: foundYear,
  }
}
