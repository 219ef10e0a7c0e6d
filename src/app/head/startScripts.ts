import type { Plugin, Rolldown } from 'vite'

const appModules = ['src/app/App.tsx']
const homeModules = ['src/shell/RootScreen.tsx', 'src/shell/home/HomeScreen.tsx']
const signInModules = ['src/auth/SignInPages.tsx']
const onboardingModules = ['src/onboarding/OnboardingPages.tsx']

/** The modules that a page draws its first screen with. */
export function firstModulesOf(path: string) {
  if (path === '/') return [...appModules, ...homeModules]
  if (path.startsWith('/auth/')) return [...appModules, ...signInModules]
  if (path.startsWith('/onboarding/')) return [...appModules, ...onboardingModules]
  return appModules
}

/**
 * Left alone, the build cuts what the first screens share into a hundred small files: each costs a slow network a
 * request, and they compress badly. This makes three of them: the packages, which a new version of the app seldom changes,
 * what every page needs, and what only the home screen needs.
 */
export function startScripts(): Plugin {
  let app = new Set<string>()
  let home = new Set<string>()
  let otherPages = new Set<string>()
  const isForAll = (id: string) => app.has(id) || (home.has(id) && otherPages.has(id))
  const groups = [
    { name: 'packages', test: (id: string) => isForAll(id) && id.includes('/node_modules/'), priority: 3 },
    { name: 'app', test: isForAll, priority: 2 },
    { name: 'home', test: (id: string) => home.has(id), priority: 1 },
  ]
  return {
    name: 'start-scripts',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups } } } } }),
    buildEnd() {
      app = collect(this, appModules)
      home = collect(this, homeModules)
      otherPages = collect(this, [...signInModules, ...onboardingModules])
    },
  }
}

/** The modules with all that they import. */
function collect(build: Rolldown.PluginContext, modules: string[]) {
  const found = new Set<string>()
  const add = (id: string) => {
    // The first screens take little of the animation package, whose index names its whole engine.
    if (found.has(id) || /node_modules\/(framer-)?motion\//.test(id)) return
    found.add(id)
    build.getModuleInfo(id)?.importedIds.forEach(add)
  }
  for (const id of build.getModuleIds()) if (modules.some(module => id.endsWith(module))) add(id)
  return found
}
