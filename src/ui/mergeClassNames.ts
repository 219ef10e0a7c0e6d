import { type ClassValue, clsx } from 'clsx'
import { extendTailwindMerge } from 'tailwind-merge'

// The theme's own steps and utilities, so that they give way to a caller's class like the built-in ones.
const merge = extendTailwindMerge<'press'>({
  extend: {
    theme: {
      radius: ['vm-xs', 'vm-sm', 'vm-md', 'vm-lg', 'vm-xl'],
      shadow: ['vm-card', 'vm-brand', 'vm-ember', 'vm-ice', 'vm-float', 'vm-lift', 'vm-sheet'],
    },
    classGroups: { press: [{ press: [(value: string) => /^\d+$/.test(value)] }] },
    conflictingClassGroups: { press: ['transition', 'duration', 'ease'] },
  },
})

/** One class text; of two classes that set the same property the later one stays. */
export function mergeClassNames(...values: ClassValue[]) {
  return merge(clsx(values))
}
