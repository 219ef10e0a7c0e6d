// Draws the tutor's teachers: npx tsx scripts/assets/teacherPictures.ts
import { createElement } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import type { AvatarConfig, AvatarHair } from '../../src/avatar/data/avatar'
import { shadeHex, tintHex } from '../../src/avatar/scene/artColors'
import { FaceBase } from '../../src/avatar/scene/figure/FaceBase'
import type { FigurePaints } from '../../src/avatar/scene/figure/figurePaints'
import { HairFront } from '../../src/avatar/scene/figure/HairFront'
import { torso } from '../../src/avatar/scene/figure/torso'
import { writeWebpPictures } from './writeWebpPictures'

// The teachers stand where the students' avatars stand, in the same units: the face is around (96, 72), the shoulders
// end at 104. Faces, hair and light are the avatar's own. Eyes and mouths are larger, because a teacher is mostly seen
// at the size of a letter.

interface Look {
  skin: string
  hair: string
  outfit: string
}

interface Teacher extends Look {
  name: string
  /** Hair in one of the avatar's styles. */
  style?: AvatarHair
  /** Behind the head, over the shoulders, over the face, and over the hair. */
  back?: string
  clothes: string
  face: string
  front?: string
}

const ink = '#2A2027'
const line = (d: string, color: string, width: number, more = '') =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`
const shape = (d: string, color: string, more = '') => `<path d="${d}" fill="${color}" ${more}/>`

const eyes = (y = 77.4, radius = 2.9) =>
  [87, 105]
    .map(
      x => `<ellipse cx="${x}" cy="${y}" rx="${radius}" ry="${radius * 1.1}" fill="${ink}"/>
        <circle cx="${x + 1}" cy="${y - 1.2}" r="1" fill="#fff"/>`,
    )
    .join('')
const smilingEyes = line('M83.4 78.4Q87 74.2 90.6 78.4M101.4 78.4Q105 74.2 108.6 78.4', ink, 2.2)
const brows = (color: string, width: number, lift = 0) =>
  line(`M82.6 ${70.4 - lift}Q86.4 ${67.4 - lift} 91 69M101 69Q105.6 ${67.4 - lift} 109.4 ${70.4 - lift}`, color, width)
const cheeks = (opacity: number) =>
  `<g fill="#EF7C6C" opacity="${opacity}"><ellipse cx="81.6" cy="85" rx="4" ry="2.5"/><ellipse cx="110.4" cy="85" rx="4" ry="2.5"/></g>`
const nose = (skin: string) => line('M94.8 82.6Q96 84.4 97.4 82.8', shadeHex(skin, 0.3), 1.5)
const openSmile = `${shape('M89 87.2Q96 89.2 103 87.2Q101.8 94.4 96 94.4Q90.2 94.4 89 87.2Z', '#7E3B38')}
  ${shape('M90 87.6Q96 89.2 102 87.6L101.4 89.8Q96 91 90.6 89.8Z', '#fff')}`
const closedSmile = (color: string) => line('M90 87.6Q96 93 102 87.6', color, 1.9)
const glasses = (color: string) => `
  <g fill="#fff" fill-opacity=".2" stroke="${color}" stroke-width="1.9">
    <circle cx="87" cy="77.6" r="7.2"/><circle cx="105" cy="77.6" r="7.2"/>
  </g>${line('M94.2 76.6Q96 75.2 97.8 76.6M79.8 76.6L75.4 75.4M112.2 76.6L116.6 75.4', color, 1.9)}
  ${line('M83 77L86 73.6M101 77L104 73.6', '#fff', 1.3, 'opacity=".6"')}`

/** A scarf that leaves the front of the hair free. */
const scarf = (color: string) => ({
  back: shape(
    'M96 30C74 30 65 46 66 66C66.6 82 66 94 60 106C70 116 122 116 132 106C126 94 125.4 82 126 66C127 46 118 30 96 30Z',
    shadeHex(color, 0.22),
  ),
  front: `
    ${shape(
      'M96 29.6C73 29.6 64.4 46 65.4 66C66 82 67.4 92 74.6 99.4C83 107.4 109 107.4 117.4 99.4C124.6 92 126 82 126.6 66C127.6 46 119 29.6 96 29.6ZM96 46.4C109 46.4 116.8 55.4 116.6 68C116.6 78 116.4 84 112.4 90C108 96.6 102 98.8 96 98.8C90 98.8 84 96.6 79.6 90C75.6 84 75.4 78 75.4 68C75.2 55.4 83 46.4 96 46.4Z',
      color,
      'fill-rule="evenodd"',
    )}
    ${line('M71.6 58C73 46.4 80 38.4 90 36', tintHex(color, 0.35), 1.8, 'opacity=".8"')}
    ${line('M117.6 58C121 68 121.4 80 117.8 90M74.8 92C83 103 104 105 114 96', shadeHex(color, 0.3), 1.5, 'opacity=".55"')}`,
})

const leaf = (x: number, y: number, turn: number, color: string) =>
  `<path d="M0 0C-5-3-5.6-9 0-13C5.6-9 5-3 0 0Z" fill="${color}" transform="translate(${x} ${y}) rotate(${turn})"/>`

const flower = (x: number, y: number, size = 1) => `
  <g transform="translate(${x} ${y}) scale(${size})">
    ${[0, 72, 144, 216, 288].map(turn => `<circle cy="-2.5" r="1.9" fill="#FFF4D6" transform="rotate(${turn})"/>`).join('')}
    <circle r="1.5" fill="#FF8A3D"/>
  </g>`

const professor: Teacher = {
  name: 'professor',
  skin: '#EFC4A2',
  hair: '#DDE0E8',
  outfit: '#6D4BD8',
  style: 'side',
  clothes: `
    ${shape('M82 95L96 128L110 95Z', '#F6F6FA')}
    ${shape('M93 106H99L98.2 110L101 121L96 127L91 121L93.8 110Z', '#FFC24D')}
    ${shape('M80 97.6L96 126L92 134L70 108ZM112 97.6L96 126L100 134L122 108Z', '#5636B4')}
    ${shape('M87 96L96 106.4L90 112L81.6 101ZM105 96L96 106.4L102 112L110.4 101Z', '#fff')}`,
  face: `
    ${shape('M75.8 78C76.4 94 84 104.4 96 104.4C108 104.4 115.6 94 116.2 78C113.6 83.4 108.6 84.6 103 84.2Q96 82.6 89 84.2C83.4 84.6 78.4 83.4 75.8 78Z', '#E9EBF1')}
    ${line('M82 92Q85 98.4 90 101M110 92Q107 98.4 102 101M96 97V101.6', '#C3C7D4', 1.4)}
    ${shape('M90.4 89Q96 91 101.6 89Q100.4 94.4 96 94.4Q91.6 94.4 90.4 89Z', '#7E3B38')}
    ${shape('M96 85.2C92 82.6 86.6 84.4 84.2 88.8C88.6 90.8 93 90.4 96 88.4C99 90.4 103.4 90.8 107.8 88.8C105.4 84.4 100 82.6 96 85.2Z', '#fff')}
    ${eyes(77.6, 2.7)}${brows('#C3C7D4', 2.9, 1)}${glasses('#3B2C73')}`,
}

const coach: Teacher = {
  name: 'konkur-coach',
  skin: '#DAA57D',
  hair: '#292635',
  outfit: '#FF7A2B',
  style: 'spiky',
  clothes: `
    ${shape('M83 95.4Q96 101 109 95.4L112 104.6Q96 112 80 104.6Z', '#D4530F')}
    ${shape('M63 112Q70 104 76 103L80 146H63ZM129 112Q122 104 116 103L112 146H129Z', '#fff', 'opacity=".9"')}
    ${line('M96 107V146', '#B8430A', 2)}
    ${line('M84.6 100L96 108L107.4 100', '#22303F', 1.9)}
    <g transform="translate(0 -11) rotate(-12 97 122)">${shape('M90 117.6H106V122.6H103.4A6.4 6.4 0 1 1 90 122.6Z', '#FFD34D')}<circle cx="96.6" cy="123" r="2.2" fill="#9A6A00"/></g>`,
  face: `
    ${shape('M76 80C77 92 85 98 96 98C107 98 115 92 116 80C113.4 87 109 89 104.6 86.4Q96 82.4 87.4 86.4C83 89 78.6 87 76 80Z', '#292635', 'opacity=".2"')}
    ${eyes()}${brows('#292635', 3)}${nose('#DAA57D')}${openSmile}`,
  front: `
    ${shape('M73.2 60.4Q96 50.4 118.8 60.4L118.4 67.4Q96 57.4 73.6 67.4Z', '#FF7A2B')}
    ${line('M76.4 63.4Q96 54.8 115.6 63.4', '#FFD9BF', 1.7)}`,
}

const greenScarf = scarf('#8CC22A')
const beginner: Teacher = {
  name: 'beginner',
  skin: '#F8DCC5',
  hair: '#634332',
  outfit: '#F4F1EA',
  back: greenScarf.back,
  clothes: `${line('M96 112V146', '#D9D3C4', 1.8)}<circle cx="99.6" cy="118" r="1.6" fill="#8CC22A"/><circle cx="99.6" cy="127" r="1.6" fill="#8CC22A"/>`,
  face: `
    ${shape('M75 70C74 54 83 45 96 45C109 45 118 54 117 70C114.6 63 109 58.6 101.6 56.6C97 63 86 64.6 75 70Z', '#634332')}
    ${line('M80 62C87 60 94 57.4 98.6 51.6', '#8B6450', 1.5)}
    ${cheeks(0.42)}${eyes()}${line('M84.6 75.2L82.4 73M107.4 75.2L109.6 73', ink, 1.4)}
    ${brows('#4A3023', 1.9, 0.6)}${nose('#F8DCC5')}${openSmile}`,
  front: `${greenScarf.front}${shape('M78 98C86 106 104 107 113 99C112 108 104 116 98 118C90 116 80 108 78 98Z', '#7BAE20')}${line('M84 104C90 109 100 110 106 106', '#A9DC4A', 1.4)}`,
}

const blueScarf = scarf('#2F7FD1')
const storyteller: Teacher = {
  name: 'storyteller',
  skin: '#EFC4A2',
  hair: '#DDE0E8',
  outfit: '#B23A5B',
  back: blueScarf.back,
  clothes: '',
  face: `
    ${shape('M75 69C74 54 83 45 96 45C109 45 118 54 117 69C113 61 105 57 96 55.4C87 57 79 61 75 69Z', '#DDE0E8')}
    ${line('M96 47V55M86 49.6Q82 54 79.4 60M106 49.6Q110 54 112.6 60', '#B4B9C8', 1.3)}
    ${cheeks(0.55)}${smilingEyes}${brows('#B4B9C8', 2.1, 0.4)}${nose('#EFC4A2')}${closedSmile('#A8443F')}
    ${line('M85.6 87.4Q86.2 85.6 88 84.8M106.4 87.4Q105.8 85.6 104 84.8', '#BC8A69', 1.1)}${glasses('#7A2440')}`,
  front: `${blueScarf.front}
    ${flower(72, 50, 1.15)}${flower(82, 38.4, 1.25)}${flower(97, 36.6, 1.15)}${flower(111, 40.4, 1.25)}${flower(120.6, 53, 1.15)}
    ${flower(71, 74, 1.1)}${flower(121.4, 75, 1.1)}${flower(77, 95, 1.1)}${flower(115, 95, 1.1)}
    ${shape('M96 103C88 98 80 103 79 110C84 114 92 111 96 106C100 111 108 114 113 110C112 103 104 98 96 103Z', '#4C9BEA')}
    <circle cx="96" cy="105" r="3.2" fill="#2568AE"/>`,
}

const kid: Teacher = {
  name: 'kid',
  skin: '#EFC4A2',
  hair: '#A66A3E',
  outfit: '#FFC24D',
  style: 'curls',
  clothes: `
    ${[107, 116.4, 125.8].map(y => `<rect x="56" y="${y}" width="80" height="4.4" fill="#fff" opacity=".85"/>`).join('')}
    ${line('M87.2 98.6C87.2 103.8 90.6 106.4 96 106.4C101.4 106.4 104.8 103.8 104.8 98.6', '#E0962A', 3.2)}`,
  face: `
    ${cheeks(0.5)}${eyes(77.6, 3.4)}${brows('#7A4927', 2.2, 1.2)}${nose('#EFC4A2')}
    <g fill="#B9764E" opacity=".7"><circle cx="80.4" cy="82.2" r=".8"/><circle cx="83.4" cy="83.2" r=".8"/><circle cx="108.6" cy="83.2" r=".8"/><circle cx="111.6" cy="82.2" r=".8"/></g>
    ${openSmile}<rect x="95.1" y="87.8" width="1.8" height="2.9" fill="#7E3B38"/>`,
  front: `${line('M97 40Q96.4 37 97.6 34.4', '#5C8A24', 1.9)}${leaf(97.4, 36, -56, '#8CC22A')}${leaf(97.6, 36, 54, '#A9DC4A')}`,
}

/** The colours that the avatar's head and hair are drawn with. */
const paintsOf = ({ skin, hair }: Look) =>
  ({
    skin,
    skinShade: shadeHex(skin, 0.12),
    skinDeep: shadeHex(skin, 0.28),
    hair,
    hairHi: tintHex(hair, 0.3),
    hairShade: shadeHex(hair, 0.22),
  }) as FigurePaints

function figure(teacher: Teacher) {
  const paints = paintsOf(teacher)
  const { style, outfit, back = '', clothes, face, front = '' } = teacher
  const head = createElement(
    'svg',
    { overflow: 'visible' },
    createElement(FaceBase, { paints, uid: 'teacher' }),
    style && createElement(HairFront, { config: { hair: style } as AvatarConfig, paints }),
  )
  return `
    <defs>
      <linearGradient id="cloth" x1="0" y1="0" x2=".9" y2="1">
        <stop stop-color="${tintHex(outfit, 0.08)}"/><stop offset="1" stop-color="${shadeHex(outfit, 0.2)}"/>
      </linearGradient>
      <clipPath id="body"><path d="${torso}"/></clipPath>
    </defs>
    ${back}
    <path d="${torso}" fill="url(#cloth)"/>
    <g clip-path="url(#body)">${clothes}</g>
    ${shape('M88.6 90H103.4V98.4C103.4 102.4 100.4 105 96 105C91.6 105 88.6 102.4 88.6 98.4Z', paints.skin)}
    ${shape('M88.6 92H103.4V98C99 101 93 101 88.6 98Z', paints.skinDeep, 'opacity=".45"')}
    ${renderToStaticMarkup(head)}
    ${face}${front}`
}

/** Cut out of paper: a white edge that shows on any ground, and a little shadow. */
const paper = `
  <filter id="paper" x="-10%" y="-10%" width="120%" height="120%">
    <feMorphology in="SourceAlpha" operator="dilate" radius="1.7" result="grown"/>
    <feFlood flood-color="#fff"/><feComposite in2="grown" operator="in" result="edge"/>
    <feDropShadow in="edge" dx="0" dy="1" stdDeviation="1.2" flood-opacity=".28" result="sheet"/>
    <feMerge><feMergeNode in="sheet"/><feMergeNode in="SourceGraphic"/></feMerge>
  </filter>`

const bust = (teacher: Teacher) => `
  <svg viewBox="48 22.8 96 96" width="224" height="224">
    ${paper}<clipPath id="cut"><path d="M40 10H152V100C152 111 132 116.4 96 116.4S40 111 40 100Z"/></clipPath>
    <g filter="url(#paper)"><g clip-path="url(#cut)">${figure(teacher)}</g></g>
  </svg>`

const closeUp = (teacher: Teacher) => `
  <svg viewBox="63 36 66 66" width="192" height="192">${figure(teacher)}</svg>`

const pictures = [professor, coach, beginner, storyteller, kid].flatMap(teacher => [
  { name: `${teacher.name}-paper3d`, width: 224, height: 224, drawing: bust(teacher) },
  { name: `${teacher.name}-face`, width: 192, height: 192, drawing: closeUp(teacher) },
])
await writeWebpPictures('public/images/teachers', 88, pictures)
