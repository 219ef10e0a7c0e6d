// Lives random days of a student, and tells on which of them minutes of study were lost or invented. Each fault is told as
// the shortest day that still leads to it, with the lines that make a case of it in `cases.ts`. Days that fall short in the
// same way are told once, and what is known and accepted is only counted (see `isKnown` in `liveDay.ts`).
import { parseArgs } from 'node:util'
import { findFault, tell } from './findFault'
import { liveDay } from './liveDay'
import { randomDay } from './randomDay'

const usage = `Lives random days of a student with two devices, about ten in a second.

  npm run simulate                               lives 300 days
  npm run simulate -- --count 2000 --from 300    lives those with the seeds 300 to 2299
  npm run simulate -- --seed 17                  lives one again, and tells all of it`

const kinds = `Those "as known": she stopped a round on a device without a network, and it ran out on another one. The server counts the
first end of a round that it hears of.
The others: she used a device that had not yet heard what she had done with the round on the other one, because it had no
network or had just woken. Both sent what she pressed there, and nothing tells the server which of it was true.`

const { values: options } = parseArgs({
  options: {
    help: { type: 'boolean', short: 'h' },
    count: { type: 'string', default: '300' },
    from: { type: 'string', default: '0' },
    seed: { type: 'string' },
  },
})

if (options.help) console.log(usage)
else if (options.seed) {
  const seed = Number(options.seed)
  console.log(tell(await liveDay(randomDay(seed), seed)))
} else {
  const from = Number(options.from)
  const alike = new Map<string, number[]>()
  for (let seed = from; seed < from + Number(options.count); seed++) {
    const found = await findFault(seed)
    if (!found) continue
    const fault = `${found.fault!.split('\n')[0]}${found.isKnown ? ', as known' : ''}`
    const kind = `${fault}: ${found.happenings.map(([, , what]) => what).join(', ')}`
    const seeds = alike.get(kind) ?? []
    alike.set(kind, [...seeds, seed])
    if (seeds.length || found.isKnown) continue
    const lines = found.happenings.map(happening => `      ${JSON.stringify(happening)},`)
    console.log(`\nSeed ${seed}\n${tell(found)}\n${lines.join('\n')}`)
  }
  const sorted = [...alike].sort(([, one], [, other]) => other.length - one.length)
  console.log(`\n${sorted.flatMap(([, seeds]) => seeds).length} of ${options.count} days fell short.`)
  for (const [kind, seeds] of sorted) console.log(`  ${seeds.length} × ${kind} (${seeds.join(', ')})`)
  if (sorted.length) console.log(`\n${kinds}`)
}
