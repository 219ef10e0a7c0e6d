/*
 * Replaces the root page with plain buttons around the real router, navigation store and drawers,
 * to try how they act together. The path decides between two views: the screens at /, and a bare
 * page with a back button elsewhere. The screens set the stack from the address hash when they
 * mount and then follow requests that arrive through takeOpenHash, which both the mount and a
 * window event consult.
 */
import { useEffect, useState } from 'react'
import { goBack, openPath, usePath } from '@/core/history/router'
import { takeOpenHash } from '@/core/links/openHash'
import { type NavEntry, stackRoute } from '@/core/nav/navEntry'
import { useNavStack } from '@/core/nav/navStack'
import { Button } from '@/ui/controls/Button'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'

const study: NavEntry = { kind: 'tab', tab: 'study' }
/**
 * The stacks that a hash can lead to. The first entry doubles as the fallback for an unmatched
 * route, so the list must not be empty and its order matters.
 */
const stacks: NavEntry[][] = [
  [{ kind: 'tab', tab: 'home' }],
  [study],
  [study, { kind: 'focus' }],
  [study, { kind: 'duels' }],
  [study, { kind: 'duels' }, { kind: 'duel', id: '7' }],
  [
    { kind: 'tab', tab: 'home' },
    { kind: 'ai', bookId: null },
  ],
]
/**
 * Looks the other way round: it turns each listed stack into its route and compares, so no parser
 * for hashes is needed here.
 */
const stackOf = (route: string) => stacks.find(stack => stackRoute(stack) === route) ?? stacks[0]!

/** Stands in for the root page, so that screens, sheets, links and pages can be tried together. */
export function StackTrial() {
  // Moving to another path unmounts Screens along with its open sheets. Coming back mounts it
  // anew, with the sheets closed and the stack set from the hash again.
  return usePath() === '/' ? <Screens /> : <OtherPage />
}

function Screens() {
  const { stack, initStack, openFocus, openStudyCrowd, openStudyTab, back } = useNavStack()
  const [isOpen, setIsOpen] = useState(false)
  const [isSecondOpen, setIsSecondOpen] = useState(false)

  useEffect(() => {
    // Goes before the call to take below, so that a route waiting there has the last word over the
    // hash.
    initStack(stackOf(location.hash))
    const take = () => {
      const route = takeOpenHash()
      if (route !== null) initStack(stackOf(route))
    }
    // Fetches a route left before the listener existed; the event alone would miss it. A null
    // result means that there is none, and the stack stays as it was.
    take()
    window.addEventListener('velmor:open-hash', take)
    return () => window.removeEventListener('velmor:open-hash', take)
  }, [initStack])

  return (
    <main className="flex flex-wrap gap-3 p-5">
      <output className="w-full">{stack.map(entry => entry.kind).join(' ')}</output>
      <Button onClick={openFocus}>تمرکز</Button>
      <Button onClick={openStudyCrowd}>اتاق مطالعه</Button>
      <Button onClick={openStudyTab}>مطالعه</Button>
      <Button onClick={back}>برگشت</Button>
      <Button onClick={() => setIsOpen(true)}>برگه</Button>
      <Button onClick={() => openPath('/legal/terms')}>قوانین</Button>
      <a href="#/study/duels">دوئل‌ها</a>
      <StudyDrawer title="برگه" open={isOpen} onOpenChange={setIsOpen}>
        <div className="flex flex-wrap gap-3 px-5 pb-5">
          <Button
            onClick={() => {
              // Closes the sheet and pushes a page in one press. The button after it pushes a page
              // without closing, which lets the two cases be compared.
              setIsOpen(false)
              openFocus()
            }}
          >
            ببند و تمرکز
          </Button>
          <Button onClick={openStudyCrowd}>بمان و اتاق</Button>
          <Button onClick={() => openPath('/legal/terms')}>قوانین از برگه</Button>
          <Button onClick={() => setIsSecondOpen(true)}>برگهٔ دوم</Button>
          {/* biome-ignore lint/a11y/useValidAnchor: it leads somewhere, and its press closes the sheet too. */}
          <a href="#/study/duels" onClick={() => setIsOpen(false)}>
            دوئل از برگه
          </a>
        </div>
        <StudyDrawer title="برگهٔ دوم" open={isSecondOpen} onOpenChange={setIsSecondOpen}>
          <div className="px-5 pb-5">
            <Button
              onClick={() => {
                // Both drawers are told to close in the same event, the inner one first, and React
                // applies the two updates in one render.
                setIsSecondOpen(false)
                setIsOpen(false)
              }}
            >
              هر دو را ببند
            </Button>
          </div>
        </StudyDrawer>
      </StudyDrawer>
    </main>
  )
}

/**
 * Prints the path that was reached, so a jump made from the page can be told from one made from
 * inside a sheet by what going back restores.
 */
function OtherPage() {
  return (
    <main className="p-5">
      <output>{usePath()}</output>
      <Button onClick={goBack}>برگشت</Button>
    </main>
  )
}
