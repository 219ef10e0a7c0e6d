import { deflateSync, inflateSync } from 'node:zlib'
import { expect, test } from 'vitest'
import { mendTextLayer } from './textLayer'

const stream = (content: string) => {
  const packed = deflateSync(Buffer.from(content, 'latin1')).toString('latin1')
  return `<</Filter /FlateDecode\n/Length ${packed.length}>> stream\n${packed}\nendstream\nendobj\n`
}

const drawn = `BT
/ReversedChars BMC
/Span<</ActualText <FEFF06440627> >> BDC
<0515> Tj
EMC
/Span<</ActualText <FEFF200C> >> BDC
<0250> Tj
EMC
EMC
ET
`
const letters = `begincmap
1 beginbfchar
<0250> <0020>
endbfchar
1 beginbfrange
<0515> <0516> <FEFB>
endbfrange
endcmap
`

test('letters are where every viewer reads them, and the file stays whole', () => {
  const objects = ['<</Type /Catalog>>\nendobj\n', stream(drawn), stream(letters)].map(
    (text, i) => `${i + 1} 0 obj\n${text}`,
  )
  let file = '%PDF-1.4\n'
  const rows = objects.map(object => {
    const row = `${String(file.length).padStart(10, '0')} 00000 n \n`
    file += object
    return row
  })
  const start = file.length
  file += `xref\n0 4\n0000000000 65535 f \n${rows.join('')}trailer\n<</Size 4 /Root 1 0 R>>\nstartxref\n${start}\n%%EOF\n`

  const mended = mendTextLayer(Buffer.from(file, 'latin1')).toString('latin1')
  const table = mended.slice(Number(/startxref\n(\d+)/.exec(mended)?.[1]))
  const found = [...table.matchAll(/(\d{10}) 00000 n/g)].map(([, offset]) => mended.slice(Number(offset)))
  expect(found.map(object => object.slice(0, 7))).toEqual(['1 0 obj', '2 0 obj', '3 0 obj'])
  const [content, map] = found.slice(1).map(object => {
    const [, length = '', packed = ''] = /\/Length (\d+)>> stream\n([\s\S]*)/.exec(object) ?? []
    return inflateSync(Buffer.from(packed.slice(0, Number(length)), 'latin1')).toString('latin1')
  })
  expect(found[0]).toContain('/Direction /R2L')
  expect(content).toBe('BT\n<0515> Tj\n/Span<</ActualText <FEFF200C> >> BDC\n<0250> Tj\nEMC\nET\n')
  expect(map).toContain('<0250> <0020>\n<0515> <06270644>\n<0516> <06270644>')
})
