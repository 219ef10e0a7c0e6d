import { readFileSync } from 'node:fs'
import path from 'node:path'

/**
 * What students often ask and no sample book explains. A line begins with the names under which it is found, parted by «،» or
 * «و». Those before the first «،» are its title.
 */
export const generalKnowledge = readFileSync(path.join(import.meta.dirname, 'generalKnowledge.txt'), 'utf8')
  .trim()
  .split('\n')
  .map(line => {
    const [names = '', text = ''] = line.split(' | ')
    return { title: names.split('،')[0]!, names, text }
  })
