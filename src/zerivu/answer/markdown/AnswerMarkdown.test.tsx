import { render, screen } from '@testing-library/react'
import katex from 'katex'
import { expect, test, vi } from 'vitest'
import { AnswerText } from '../AnswerText'
import { tableToTsv } from '../table/tableToTsv'

// The test page has no fonts that could load.
Object.assign(document, { fonts: new EventTarget() })

const draw = (text: string) => render(<AnswerText text={text} writing={false} card={() => null} />).container

test('a highlight needs both of its signs', () => {
  const container = draw('این ==مهم و **خیلی** مهم== است و این == نه')
  expect([...container.querySelectorAll('mark')].map(mark => mark.textContent)).toEqual(['مهم و خیلی مهم'])
  expect(container.textContent).toBe('این مهم و خیلی مهم است و این  نه')
})

test('a quotation with a light bulb is a tip, formulas included', () => {
  const container = draw('> 💡 جالبه بدونی: تندی $v^2$ است\n\nمتن\n\n> نقل قول')
  const tip = screen.getByRole('complementary', { name: 'جالبه بدونی' })
  expect(tip.querySelector('p')!.textContent).toMatch(/^تندی /)
  expect(tip.querySelector('.katex')).not.toBeNull()
  expect(container.querySelector('blockquote')!.textContent!.trim()).toBe('نقل قول')
})

test('addresses and markup of an answer are not followed', () => {
  const container = draw(
    '[پیوند](https://a.example) ![شکل](http://a.example/a.png) ![](javascript:alert(1)) <img src=x onerror=alert(1)>\n\n' +
      '![نمودار](https://a.example/b.png)',
  )
  expect([...container.querySelectorAll('a, img')].map(element => element.outerHTML.includes('b.png'))).toEqual([
    true,
    true,
  ])
  expect(container.textContent).toContain('پیوند شکل تصویر قابل نمایش نیست <img src=x onerror=alert(1)>')
})

test('a picture is drawn by a browser that lacks URL.parse', () => {
  vi.stubGlobal('URL', Object.assign(class extends URL {}, { parse: undefined }))
  const container = draw('![نمودار](https://a.example/b.png)')
  vi.unstubAllGlobals()
  expect(container.querySelector('img')!.src).toBe('https://a.example/b.png')
})

test('an element that cannot be drawn leaves its words, and the answer around it stands', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  vi.spyOn(katex, 'renderToString').mockImplementation(() => {
    throw new Error('broken')
  })
  const container = draw('پیش از $z^9$ و پس از آن\n\n**ادامه**')
  vi.restoreAllMocks()
  expect(container.textContent!.trim()).toBe('پیش از $z^9$ و پس از آن\nادامه')
})

test('a numbered list goes on from its number', () => {
  const list = draw('۳. سه\n۴. چهار').querySelector('ol')!
  expect([list.start, list.style.counterReset]).toEqual([3, 'answer-item 2'])
})

test('a table is copied with the source of its formulas', () => {
  const table = draw('| کمیت | نماد |\n|---|---|\n| سرعت | $v_{0}$ |').querySelector('table')!
  expect(tableToTsv(table)).toBe('کمیت\tنماد\nسرعت\t$v_{0}$')
})

test('a formula in a list item has a line of its own when it is high', () => {
  const item = draw('- برابر $\\frac{a+b}{c+d}=2$ است').querySelector('li')!
  expect(item.querySelector('.katex-display')).not.toBeNull()
})

test('no raw sign shows at any moment of the writing', () => {
  const answer =
    '### گام\nاین **مهم** و ==روشن== است: $v=\\frac{x}{t}$.\n\n۱) با \\(a_{1}\\) و \\frac{F}{m} که\n\n' +
    '| نام | نماد |\n|---|---|\n| جرم<br>جسم | $m$ |\n\n> 💡 جالبه بدونی: `کد` و ~~نه~~\n\n$$\na \\\\ b\n$$\n\nتمام'
  const { container, rerender } = render(<AnswerText text="" writing card={() => null} />)
  for (let length = 1; length <= answer.length; length++) {
    rerender(<AnswerText text={answer.slice(0, length)} writing card={() => null} />)
    const formulas = [...container.querySelectorAll('.katex')].map(formula => formula.textContent!)
    const shown = formulas.reduce((text, formula) => text.replace(formula, ''), container.textContent!)
    expect(shown).not.toMatch(/[$\\|*`#~{<]|==/)
    expect(container.querySelector('.katex-error')).toBeNull()
  }
})
