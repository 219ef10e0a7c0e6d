import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'

export default defineConfig({
  plugins: [react({ compiler: true }), tailwind()],
  resolve: { tsconfigPaths: true },
  build: { outDir: 'dist', sourcemap: false },
})
