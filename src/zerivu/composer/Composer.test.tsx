/*
 * Drives the composer and its slash menu together in a rendered page, from keys, clicks and picked
 * files to what the student sees and what the host is told. A small wrapper component joins them:
 * one hook holds the contents of the box, the slash menu's hook reads and changes that same box,
 * and both share a ref to the textarea. The tests find the controls by their Persian labels, then
 * look at the field, the highlighted option, the alert or the mocked host callbacks.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { useRef, useState } from 'react'
import { expect, test, vi } from 'vitest'
import { setKeyboardInset } from '@/ui/sheet/keyboardInset'
import { tutorDefaultCosts } from '../chat/tutorTables'
import { Composer, type ComposerProps } from './Composer'
import { SlashMenuList } from './pickers/SlashMenuList'
import { useComposerBox } from './useComposerBox'
import { useSlashMenu } from './useSlashMenu'

/**
 * The tests share these mocks, so one that counts calls can't assume a fresh mock. The Enter test
 * clears `onSubmit` before it starts.
 */
const host = { onSubmit: vi.fn(), onStop: vi.fn(), onQuiz: vi.fn() }

/** The composer with its slash menu, as the tutor puts them together. */
function Tutor(props: Partial<ComposerProps>) {
  const field = useRef<HTMLTextAreaElement>(null)
  const box = useComposerBox({ field, bookId: 1 })
  const [error, setError] = useState('')
  const slash = useSlashMenu({
    ...box,
    field,
    topics: [],
    enabled: true,
    costs: tutorDefaultCosts,
    onCommand(option) {
      // False leaves the option to the menu itself, which writes the command's text into the
      // field. Only a quiz is taken over here and reported to the host.
      if (option.kind !== 'command' || option.action !== 'quiz') return false
      host.onQuiz(option.text)
      // Every send empties the box.
      box.clear()
      return true
    },
  })
  const { options, index, pick, setIndex } = slash
  return (
    <div data-slash-zone="">
      {slash.slash && <SlashMenuList options={options} activeIndex={index} onPick={pick} onHover={setIndex} />}
      <p role="alert">{error}</p>
      <Composer
        {...box}
        {...host}
        fieldRef={field}
        onText={box.setText}
        onScope={box.setScope}
        onFiles={box.setFiles}
        onFileError={setError}
        onClearQuote={() => box.setQuote(null)}
        onKeyDown={slash.onKeyDown}
        onCaret={slash.sync}
        onSlash={() => slash.open(false)}
        costExact
        disabled={false}
        placeholder=""
        hints={null}
        busy={false}
        queued={false}
        canSend={box.text !== ''}
        {...props}
      />
    </div>
  )
}

const field = () => screen.getByLabelText<HTMLTextAreaElement>('سؤالت')
const write = (value: string) => fireEvent.change(field(), { target: { value } })
/**
 * Returns false if a handler prevented the key's default action. The release is fired too, because
 * the field reports its caret on keyup, and that report must not reopen a closed menu or move the
 * choice.
 */
const press = (key: string, more = {}) => {
  const isFree = fireEvent.keyDown(field(), { key, ...more })
  fireEvent.keyUp(field(), { key, ...more })
  return isFree
}
/**
 * Undefined if no option is highlighted, which the tests take to mean that the menu is closed.
 */
const chosen = () => screen.queryByRole('option', { selected: true })?.textContent

test('a quiz is asked for at once, and what the student wrote before it stays', () => {
  render(<Tutor />)
  write('فصل سخت /آزمونک')
  expect(chosen()).toContain('آزمونک بساز')
  press('Enter')
  expect(host.onQuiz).toHaveBeenCalledWith('آزمونک بساز')
  // `box.clear()` ran during the command, yet the words before the slash have to be there
  // afterwards. Only the slash and what follows it are gone.
  expect(field().value).toBe('فصل سخت ')
  expect(host.onSubmit).not.toHaveBeenCalled()
})

test('the keys of the slash menu go round, choose and close, and their release changes nothing', () => {
  render(<Tutor />)
  write('/')
  // One step up from the first option wraps to the last. The next two steps down wrap back to the
  // first and go on to the one below it, whose text Tab then writes.
  press('ArrowUp')
  expect(chosen()).toContain('پادکست بساز')
  press('ArrowDown')
  press('ArrowDown')
  press('Tab')
  expect(field().value).toBe('مهم‌ترین نکته‌های این بخش رو خلاصه کن.')
  write('من /خ')
  // Escape closes the menu but keeps the typed slash word. The menu comes back once that word has
  // been removed and typed again.
  press('Escape')
  expect([chosen(), field().value]).toEqual([undefined, 'من /خ'])
  write('من ')
  write('من /خ')
  expect(chosen()).toContain('خلاصه کن')
  // A press outside the menu's zone also closes it, but unlike Escape it takes the unfinished
  // slash word out of the text.
  fireEvent.pointerDown(document.body)
  expect([chosen(), field().value]).toEqual([undefined, 'من '])
})

test('the slash button opens the menu after the text, and closes it again', () => {
  render(<Tutor />)
  // The two spaces at the end become a single one before the slash, and that one stays when the
  // second click removes the slash.
  write('سلام  ')
  const button = screen.getByLabelText('فصل‌ها و دستورها')
  fireEvent.click(button)
  expect([field().value, Boolean(chosen())]).toEqual(['سلام /', true])
  fireEvent.click(button)
  expect([field().value, Boolean(chosen())]).toEqual(['سلام ', false])
})

test('Enter sends, but neither with Shift nor while a word is being composed', () => {
  host.onSubmit.mockClear()
  render(<Tutor />)
  // With an empty box nothing is sent, but Enter is still prevented, so no blank line gets in.
  // With Shift the default goes through and breaks the line.
  expect(press('Enter')).toBe(false)
  write('سلام')
  expect(press('Enter', { shiftKey: true })).toBe(true)
  press('Enter', { isComposing: true })
  expect(host.onSubmit).not.toHaveBeenCalled()
  press('Enter')
  expect(host.onSubmit).toHaveBeenCalledOnce()
})

test('the composer is at rest as soon as the keyboard has closed, so that it moves only once', () => {
  render(<Tutor modes={{ head: null, restCost: 10, tone: 'lesson' }} />)
  // The resting price carries this label, so finding it shows that the composer counts as resting.
  const isResting = () => screen.queryByLabelText('هر سؤال ۱۰ ولمور') !== null
  act(() => field().focus())
  expect(isResting()).toBe(false)
  // The keyboard opens and closes without any blur event from the test. The composer has to leave
  // its focused state because of the inset alone.
  act(() => {
    setKeyboardInset(280, true)
    setKeyboardInset(0, true)
  })
  expect(isResting()).toBe(true)
})

test('the button stops the answer until there is another question, which then waits', () => {
  const { rerender } = render(<Tutor busy />)
  fireEvent.click(screen.getByLabelText('توقف'))
  expect(host.onStop).toHaveBeenCalledOnce()
  write('بعدی')
  expect(screen.queryByLabelText('توقف')).toBeNull()
  screen.getByLabelText('فرستادن')
  rerender(<Tutor busy queued />)
  screen.getByLabelText('در صف')
  screen.getByText('بعد از این جواب می‌ره')
})

test('three photos go with a question, and only pictures', async () => {
  // A photo that the browser can't draw is sent as it is.
  vi.stubGlobal(
    'Image',
    class {
      decode = () => Promise.reject()
    },
  )
  const { container } = render(<Tutor />)
  const pick = (...types: string[]) => {
    const files = types.map(type => new File(['x'], 'a', { type }))
    fireEvent.change(container.querySelector('input[type=file]')!, { target: { files } })
  }
  // Photos are read asynchronously, so the count has to be awaited. Each finished photo has one
  // remove button, while one still being read has none.
  const countPhotos = (count: number) => waitFor(() => expect(screen.getAllByLabelText('حذف عکس')).toHaveLength(count))
  pick('image/png', 'text/plain', 'image/webp')
  await countPhotos(2)
  expect(screen.getByRole('alert').textContent).toBe('فقط عکس JPEG، PNG یا WebP.')
  // The student has to know that one of them stays behind, as when there is no room at all.
  pick('image/png', 'image/png')
  // Two photos are there and two more are picked: one fills the third place, the other is refused
  // with this message.
  expect(screen.getByRole('alert').textContent).toBe('با هر سؤال حداکثر ۳ عکس می‌شه فرستاد.')
  await countPhotos(3)
  pick('image/png')
  await countPhotos(3)
  vi.unstubAllGlobals()
})
