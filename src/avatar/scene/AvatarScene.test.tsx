import { render } from '@testing-library/react'
import { beforeAll, expect, test, vi } from 'vitest'
import { type AvatarConfig, avatarHairs, avatarOutfits, avatarWears, defaultAvatar } from '../data/avatar'
import { AvatarScene, type AvatarSceneProps, loadSceneArt } from './AvatarScene'

beforeAll(async () => void (await loadSceneArt()))

async function draw(props: Partial<AvatarSceneProps>, config: Partial<AvatarConfig> = {}) {
  const { container } = render(<AvatarScene config={{ ...defaultAvatar, ...config }} {...props} />)
  await vi.waitFor(() => expect(container.querySelector('svg')).toBeTruthy())
  const root = container.firstElementChild as HTMLElement
  const layers = [...root.querySelectorAll<SVGSVGElement>(':scope > .scene_scenePart > svg')]
  return { root, layers, viewBox: layers[0]!.getAttribute('viewBox') }
}

test.each<[string, Partial<AvatarSceneProps>, string, number]>([
  ['the desk', {}, '0 0 240 200', 6],
  ['head and shoulders', { portrait: true, wide: true }, '45 15 102 102', 2],
  ['a wide desk', { wide: true }, '-60 0 360 200', 6],
  ['no less than the desk', { wide: -5 }, '0 0 240 200', 6],
  ['a part of the desk', { crop: [46, 22, 100, 100] }, '46 22 100 100', 1],
  ['a still picture', { animated: false, wide: 10 }, '-10 0 260 200', 1],
])('%s', async (_, props, viewBox, layers) => {
  const scene = await draw(props)
  expect([scene.viewBox, scene.layers.length]).toEqual([viewBox, layers])
})

test('scenes on one screen keep their colours apart', async () => {
  const looks: Partial<AvatarConfig>[] = [
    ...avatarHairs.map(hair => ({ hair })),
    ...avatarOutfits.map(outfit => ({ outfit })),
    ...avatarWears.map(wear => ({ wear })),
    { window: true, lamp: true, mug: true, plant: 'flowers' },
  ]
  const scenes = await Promise.all(looks.map(config => draw({}, config)))
  const ids = scenes.flatMap(({ root }) => [...root.querySelectorAll('[id]')].map(({ id }) => id))
  expect(new Set(ids).size).toBe(ids.length)
  for (const { root } of scenes) {
    const own = new Set([...root.querySelectorAll('[id]')].map(({ id }) => id))
    const used = [...root.innerHTML.matchAll(/url\(#([^)]+)\)/g)].map(([, id]) => id!)
    expect(used.filter(id => !own.has(id))).toEqual([])
  }
})

test('away from the desk nobody writes and the chair is empty', async () => {
  const atDesk = await draw({ animated: false })
  expect(atDesk.root.querySelector('.scene_write')).toBeTruthy()
  for (const activity of ['break', 'paused', null] as const) {
    const { root } = await draw({ animated: false, activity })
    expect(root.querySelector('.scene_write')).toBeNull()
    expect(root.querySelector('.scene_breathe')).toBeNull()
  }
})
