import { statSync } from 'node:fs'
import type { Plugin, Rolldown } from 'vite'

interface Module {
  id: string
  size: number
  importedIds: readonly string[]
  /** Whether an `import()` loads this module. It is a late part then, together with all that it imports. */
  isPart: boolean
  /** The chunk that `startScripts` puts it into. */
  group?: string
}

interface File {
  modules: Module[]
  /** The ids of the late parts that load this file. */
  parts: Set<string>
  size: number
}

/**
 * What one more file costs, in characters of source code that would load in the same time. They are about 4 kB compressed.
 * A slow network delays each request, and a weak phone handles it twice, for `fetchAhead` and for the `import()` itself.
 */
const fileCost = 20_000

/**
 * By default the build makes a file for every combination of late parts that share some code. That came to 250 files, most
 * of them so small that the request took longer than the download. This plugin joins those that are needed together.
 */
export function joinScripts(): Plugin {
  let groups: Rolldown.CodeSplittingGroup[] = []
  let names = new Map<string, string>()
  const group = { name: (id: string) => names.get(id), debugName: 'shared', includeDependenciesRecursively: false }
  return {
    name: 'join-scripts',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups: [group] } } } } }),
    configResolved({ build }) {
      const { codeSplitting } = build.rolldownOptions.output as Rolldown.OutputOptions
      groups = (codeSplitting as Rolldown.CodeSplittingOptions).groups!
    },
    renderStart() {
      const describe = (id: string): Module => {
        const { code, importedIds, dynamicImporters } = this.getModuleInfo(id)!
        return {
          id,
          // The styles are no longer in the code.
          size: /^[^?]+\.css$/.test(id) ? statSync(id).size : (code?.length ?? 0),
          importedIds,
          isPart: dynamicImporters.length > 0,
          group: groups.find(({ test }) => typeof test === 'function' && test(id))?.name as string | undefined,
        }
      }
      // Sorted, so that the same code always gives the same files.
      const modules = [...this.getModuleIds()].sort().map(describe)
      // Every page starts with these two chunks, so it costs nothing to import them.
      const files = joinFiles(modules.filter(({ group }) => group !== 'packages' && group !== 'app'))
      names = new Map(files.flatMap((ids, index) => ids.map(id => [id, `shared${index}`])))
    },
  }
}

/** Returns the files for the code that late parts share, each as the ids of its modules. */
export function joinFiles(modules: Module[]) {
  const fileOf = findFiles(modules)
  const importsOf = (file: File) =>
    file.modules.flatMap(({ importedIds }) => importedIds.flatMap(id => fileOf.get(id) ?? []))
  const sharedFiles = () =>
    [...new Set(fileOf.values())].filter(({ modules, parts }) => parts.size > 1 && modules.every(isFree))

  /** Parts that need both files save a request. The others load a file that they don't need. */
  const gainOf = (one: File, other: File) =>
    fileCost * (one.parts.size - countMissing(one.parts, other.parts)) -
    one.size * countMissing(other.parts, one.parts) -
    other.size * countMissing(one.parts, other.parts)

  const canJoin = (...pair: File[]) => {
    const direct = pair.flatMap(importsOf).filter(file => !pair.includes(file))
    const imported = [...reach(direct, importsOf)]
    // Files that import each other in a circle would run their modules in the wrong order.
    if (imported.some(file => pair.includes(file))) return false
    // Otherwise a part that needs only one of them would also load what the other imports.
    return imported.every(({ parts }) => pair.every(file => !countMissing(file.parts, parts)))
  }

  const files = sharedFiles().sort((one, other) => one.size - other.size)
  for (const [index, file] of files.entries()) {
    const best = files
      .slice(index + 1)
      .map(other => ({ other, gain: gainOf(file, other) }))
      .filter(({ gain }) => gain > 0)
      .sort((one, other) => other.gain - one.gain)
      .find(({ other }) => canJoin(file, other))?.other
    if (!best) continue
    best.modules.push(...file.modules)
    best.size += file.size
    for (const part of file.parts) best.parts.add(part)
    for (const { id } of file.modules) fileOf.set(id, best)
  }
  return sharedFiles().map(file => file.modules.map(({ id }) => id))
}

/**
 * Packages stay as they are: some have an index that imports everything, so their imports don't tell which of their modules
 * a part really loads.
 */
const isFree = ({ id, isPart, group }: Module) => !group && !isPart && !id.includes('/node_modules/')

/** Returns the file that each module would be in if none were joined. */
function findFiles(modules: Module[]) {
  const byId = new Map(modules.map(module => [module.id, module]))
  const partsOf = new Map(modules.map(module => [module, new Set<string>()]))
  for (const part of modules.filter(({ isPart }) => isPart))
    for (const module of reach([part], ({ importedIds }) => importedIds.flatMap(id => byId.get(id) ?? [])))
      partsOf.get(module)!.add(part.id)

  const files = new Map<string, File>()
  const fileOf = new Map<string, File>()
  for (const [module, parts] of partsOf) {
    if (!parts.size) continue
    const key = module.group ?? (module.isPart ? module.id : `${isFree(module)} ${[...parts]}`)
    const file = files.get(key) ?? { modules: [], parts: new Set(), size: 0 }
    file.modules.push(module)
    file.size += module.size
    for (const part of parts) file.parts.add(part)
    files.set(key, file)
    fileOf.set(module.id, file)
  }
  return fileOf
}

/** Returns the start and everything that the steps lead to from there. */
function reach<T>(start: T[], stepsFrom: (from: T) => T[]) {
  const found = new Set(start)
  // The loop also visits what is added meanwhile.
  for (const item of found) for (const next of stepsFrom(item)) found.add(next)
  return found
}

const countMissing = (wanted: Set<string>, present: Set<string>) =>
  [...wanted].filter(item => !present.has(item)).length
