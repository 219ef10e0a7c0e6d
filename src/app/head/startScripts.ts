import type { Plugin, Rolldown } from 'vite'

const appModules = ['src/app/App.tsx']
const homeModules = ['src/shell/RootScreen.tsx', 'src/shell/home/HomeScreen.tsx']
const signInModules = ['src/auth/SignInPages.tsx']
const onboardingModules = ['src/onboarding/OnboardingPages.tsx']
const workModules = ['src/shell/AppWork.tsx']

/** Returns the modules that the page at this path needs to render its first screen. */
export function firstModulesOf(path: string) {
  if (path === '/') return [...appModules, ...homeModules]
  if (path.startsWith('/auth/')) return [...appModules, ...signInModules]
  if (path.startsWith('/onboarding/')) return [...appModules, ...onboardingModules]
  return appModules
}

/**
 * By default the build splits the code that the first screens share into about a hundred small files. Each costs a
 * request on a slow network, and small files compress badly. This plugin groups the code into chunks: the packages,
 * which seldom change between versions, the code that every page needs, the home screen's own code, and what loads the
 * student's data.
 */
export function startScripts(): Plugin {
  let app = new Set<string>()
  let home = new Set<string>()
  let otherPages = new Set<string>()
  let work = new Set<string>()
  const isForAll = (id: string) => app.has(id) || (home.has(id) && otherPages.has(id))
  const groups = [
    { name: 'packages', test: (id: string) => isForAll(id) && id.includes('/node_modules/'), priority: 3 },
    { name: 'app', test: isForAll, priority: 2 },
    { name: 'home', test: (id: string) => home.has(id), priority: 1 },
    { name: 'work', test: (id: string) => work.has(id), priority: 0 },
  ]
  return {
    name: 'start-scripts',
    apply: 'build',
    config: () => ({
      build: { rolldownOptions: { output: { codeSplitting: { groups }, chunkFileNames: nameOf } } },
    }),
    buildEnd() {
      app = collect(this, appModules)
      home = collect(this, homeModules)
      otherPages = collect(this, [...signInModules, ...onboardingModules])
      work = collect(this, workModules)
    },
  }
}

/**
 * The first screen lists every file that a late part needs. Those that several parts share have no name of their own, so
 * that the list stays short.
 */
const nameOf = ({ isDynamicEntry, name }: Rolldown.PreRenderedChunk) =>
  isDynamicEntry || ['packages', 'app', 'home'].includes(name) ? 'assets/[name]-[hash].js' : 'assets/s-[hash].js'

/** Returns the ids of the modules and of everything that they import statically. */
function collect(build: Rolldown.PluginContext, modules: string[]) {
  const found = new Set<string>()
  const add = (id: string) => {
    // Some packages have an index that imports everything, of which the first screens use little: of the animation package
    // nearly nothing, and of the query package no lists of pages or of queries.
    if (found.has(id) || /node_modules\/((framer-)?motion\/|@tanstack\/.*(infinite|queries))/i.test(id)) return
    found.add(id)
    build.getModuleInfo(id)?.importedIds.forEach(add)
  }
  for (const id of build.getModuleIds()) if (modules.some(module => id.endsWith(module))) add(id)
  return found
}
