import { readFileSync } from 'node:fs'
import path from 'node:path'

/**
 * What students often ask and no sample book explains. The title has the names under which it is found, parted by «،» or «و».
 */
export const generalKnowledge = readFileSync(path.join(import.meta.dirname, 'generalKnowledge.txt'), 'utf8')
  .trim()
  .split('\n')
  .map(line => {
    const [title = '', text = ''] = line.split(' | ')
    return { title, text }
  })
