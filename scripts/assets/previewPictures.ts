// Draws the small pictures of the sign-in page's preview: npx tsx scripts/assets/previewPictures.ts
import { readFileSync } from 'node:fs'
import path from 'node:path'
import { sampleBooks } from '../../server/library/sampleBooks'
import { coverArt } from '../books/covers'
import { root } from '../prepare.mjs'
import { writeWebpPictures } from './writeWebpPictures'

const portrait = (ground: string, head: string) => `
  <svg viewBox="0 0 120 120" width="120" height="120">
    <rect width="120" height="120" fill="${ground}"/>${head}
  </svg>`

const professor = portrait(
  '#2F6FB3',
  `<path d="M16 124q4-34 44-34t44 34Z" fill="#22303F"/><path d="m46 92 14 16 14-16-3-10H49Z" fill="#F4F3EE"/>
  <path d="m60 104-6 5 6 15 6-15Z" fill="#FF8A3D"/>
  <path d="M50 72h20v18q-10 9-20 0Z" fill="#D9A27E"/>
  <path d="M32 54q-4-38 28-38t28 38l-4 12H36Z" fill="#E4E3DF"/>
  <rect x="36" y="30" width="48" height="54" rx="24" fill="#EDBB98"/>
  <path d="M36 50q2-18 24-18t24 18q-2-26-24-26T36 50Z" fill="#E4E3DF"/>
  <path d="M44 69q16-9 32 0 2 17-16 17T44 69Z" fill="#E4E3DF"/><path d="M54 74q6 4 12 0" stroke="#8A4B35" stroke-width="3" stroke-linecap="round" fill="none"/>
  <g fill="none" stroke="#22303F" stroke-width="3"><circle cx="49" cy="56" r="8.5"/><circle cx="71" cy="56" r="8.5"/><path d="M57.5 55q2.5-2 5 0"/></g>
  <circle cx="49" cy="57" r="2.6" fill="#22303F"/><circle cx="71" cy="57" r="2.6" fill="#22303F"/>`,
)

const storyteller = portrait(
  '#B03A4A',
  `<path d="M12 124q4-36 48-36t48 36Z" fill="#FFC24D"/>
  <path d="M26 62q-2-48 34-48t34 48q0 22-10 36-24 14-48 0-10-14-10-36Z" fill="#FFD978"/>
  <rect x="38" y="32" width="44" height="52" rx="22" fill="#F0C3A0"/>
  <path d="M38 52q0-22 22-22t22 22q-8-12-24-13-12 2-20 13Z" fill="#3A2418"/>
  <path d="M34 46q2-26 26-26t26 26" stroke="#22303F" stroke-width="5" fill="none"/>
  <rect x="27" y="46" width="12" height="22" rx="6" fill="#22303F"/><rect x="81" y="46" width="12" height="22" rx="6" fill="#22303F"/>
  <circle cx="51" cy="58" r="3" fill="#22303F"/><circle cx="69" cy="58" r="3" fill="#22303F"/>
  <path d="M52 70q8 8 16 0Z" fill="#fff" stroke="#8A3B35" stroke-width="2.5" stroke-linejoin="round"/>`,
)

const bookStyles = readFileSync(path.join(root, 'scripts/books/book.css'), 'utf8')
const covers = ['chem-10', 'bio-11', 'bio-10'].map(slug => {
  const art = coverArt(sampleBooks.find(book => book.slug === slug)!)
  return {
    name: `cover-${slug}`,
    width: 100,
    height: 140,
    drawing: `<style>.art { width: 100px; height: 140px }</style>${art}`,
  }
})
const hosts = [
  { name: 'host-professor', drawing: professor },
  { name: 'host-storyteller', drawing: storyteller },
].map(host => ({ ...host, width: 120, height: 120 }))

const pictures = [...covers, ...hosts].map(picture => ({
  ...picture,
  drawing: `<style>${bookStyles}</style>${picture.drawing}`,
}))
await writeWebpPictures('public/images/preview', 88, pictures)
