import { z } from 'zod'
import { create } from 'zustand'
import { persist } from 'zustand/middleware'
import { readStored, removeStored, writeStored, writeText } from '@/core/storage/localStore'

interface ThemeStore {
  dark: boolean
  setDark: (dark: boolean) => void
  toggleDark: () => void
}

const themeRecord = z.object({ state: z.object({ dark: z.boolean() }) })

/** The student's choice. The page's head reads its record before the first paint. */
export const useThemeStore = create<ThemeStore>()(
  persist(
    set => ({
      dark: true,
      setDark: dark => set({ dark }),
      toggleDark: () => set(theme => ({ dark: !theme.dark })),
    }),
    {
      name: 'study-theme',
      partialize: ({ dark }) => ({ dark }),
      storage: {
        getItem: key => readStored(key, themeRecord),
        setItem(key, record) {
          writeStored(key, record)
          // The same choice in one word, for whatever reads only that.
          writeText('theme', record.state.dark ? 'dark' : 'light')
        },
        removeItem: removeStored,
      },
    },
  ),
)
