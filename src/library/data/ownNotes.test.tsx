import { QueryClient, QueryClientProvider } from '@tanstack/react-query'
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useUploadOwnNotes } from './ownNotes'
import { makeBook, makeFile } from './testBooks'

const openPage = () =>
  renderHook(() => useUploadOwnNotes('bio'), {
    wrapper: ({ children }) => <QueryClientProvider client={new QueryClient()}>{children}</QueryClientProvider>,
  }).result.current.mutateAsync

test('a file whose answer was lost is not sent a second time, but another one is', async () => {
  const arrived: object[] = []
  const serve = async (_: string, { method, body }: RequestInit) => {
    if (method !== 'POST') return Response.json(makeBook({ id: 1, resources: arrived }))
    const form = body as FormData
    const { size } = form.get('file') as File
    const resource = makeFile(`own-${arrived.length}`, { own: true, title: form.get('title'), byte_size: size })
    arrived.push(resource)
    if (arrived.length === 1) throw new TypeError('Failed to fetch')
    return Response.json({ resource, quota: {} })
  }
  vi.stubGlobal('fetch', serve)
  const notes = (text: string) => ({ title: 'درس', file: new File([text], 'dars.html') })
  const upload = (text: string) => openPage()(notes(text))

  await expect(upload('اول')).rejects.toThrow()
  expect(await upload('اول')).toMatchObject({ resource: { id: 'own-0' } })
  expect(await upload('درس دوم')).toMatchObject({ resource: { id: 'own-1' } })
  expect(arrived).toHaveLength(2)
})
