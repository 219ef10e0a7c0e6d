/*
 * Shows the wallet and reward displays with buttons that play balance changes on them. The page
 * connects section changes on the bus to query invalidation, then picks its parts from the URL.
 * Changes goes through the same reward, purchase and announcement functions that it imports from
 * the economy modules, so pills and toasts can be watched reacting. Flasks and Cards mostly draw
 * fixed levels, apart from the pours started by buttons and the first capsule, which takes its
 * wallet from useWalletSummary.
 */
import { useQueryClient } from '@tanstack/react-query'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { setSectionChangeHandler } from '@/core/bus/invalidationBus'
import type { RewardItem } from '@/core/session/records'
import { useAfarinBalance } from '@/economy/afarinBalance'
import { invalidateAfarin } from '@/economy/afarinQuery'
import { announceBalanceChange } from '@/economy/balanceChange'
import { RewardToastScheduler } from '@/economy/RewardToastScheduler'
import { applyRewards } from '@/economy/rewards'
import { invalidateStudyShop, useAfarinSync, useShopPurchase, useStudyShop } from '@/economy/studyShop'
import { deductWalletLocally, invalidateWallet } from '@/economy/walletQuery'
import { sampleWalletSummary, useWalletSummary, type WalletSummary } from '@/economy/walletSummary'
import { AfarinPill } from '@/economy/widgets/AfarinPill'
import { AfarinPrice } from '@/economy/widgets/AfarinPrice'
import { AfarinRuleIcon } from '@/economy/widgets/AfarinRuleIcon'
import { FloatingWalletPills } from '@/economy/widgets/FloatingWalletPills'
import { HeaderWalletPills } from '@/economy/widgets/HeaderWalletPills'
import { VelmorVessel } from '@/economy/widgets/VelmorVessel'
import type { VesselPour } from '@/economy/widgets/vesselPour'
import { WalletCapsule } from '@/economy/widgets/WalletCapsule'
import { WalletPills, type WalletPillsHandle } from '@/economy/widgets/WalletPills'
import { Button } from '@/ui/controls/Button'
import { StudyDrawer } from '@/ui/sheet/StudyDrawer'
import { SheetHeader } from '@/ui/surfaces/SheetHeader'

/**
 * Parsed once when the module loads, so a later change of the query has no effect until the page
 * is loaded again.
 */
const asked = new URLSearchParams(location.search)

/**
 * The balances: pills, flask and card, with changes to play on them. ?pills=floating leaves only the floating pills,
 * ?pills=none leaves toasts; ?part=flasks and ?part=cards show those alone.
 */
export default function BalancesPage() {
  const client = useQueryClient()
  useAfarinSync()
  // The arrow returns the result of setSectionChangeHandler, which React takes as the effect's
  // cleanup. Putting braces round the body without a return would drop it.
  useEffect(
    () =>
      setSectionChangeHandler(sections => {
        if (sections.has('wallet')) invalidateWallet(client)
        if (sections.has('afarin')) invalidateAfarin(client)
        // The shop is refreshed for either section, so a change of afarin alone invalidates both
        // the balance and the shop.
        if (sections.has('afarin') || sections.has('shop')) invalidateStudyShop(client)
      }),
    [client],
  )
  // A missing parameter gives null, which shows the whole page. A part other than flasks or cards
  // hides Changes but leaves both other groups. A non-empty pills value removes the header pills,
  // and none removes the floating ones as well.
  const part = asked.get('part')
  const pills = asked.get('pills')
  return (
    <div className="relative">
      <RewardToastScheduler />
      {pills !== 'none' && <FloatingWalletPills />}
      <main className="mx-auto flex h-dvh max-w-[480px] flex-col gap-6 overflow-y-auto p-4.5">
        {!part && <Changes withHeader={!pills} />}
        {part !== 'cards' && <Flasks />}
        {part !== 'flasks' && <Cards />}
      </main>
    </div>
  )
}

/**
 * Fills in the fields that the samples share. The currency is afarin unless given, and a capped
 * reward is made by overriding the result, as the focus_full button does.
 */
const reward = (rule: string, amount: number, currency: RewardItem['currency'] = 'afarin'): RewardItem => ({
  rule,
  kind: 'read',
  amount,
  label: 'هدیه',
  capped: false,
  currency,
})

function Changes({ withHeader }: { withHeader: boolean }) {
  const client = useQueryClient()
  const balance = useAfarinBalance()
  const shop = useStudyShop()
  const purchase = useShopPurchase()
  // Handle of the first WalletPills below, used to start its spend and celebrate effects. It is
  // null until that component is mounted, hence the optional calls.
  const tutor = useRef<WalletPillsHandle>(null)
  // One value holds both whether the sheet is open and which header it has: null is closed, plain
  // has no pill and pill puts an AfarinPill beside the title.
  const [sheet, setSheet] = useState<'plain' | 'pill' | null>(null)

  async function buy(id: string) {
    // Taken before the purchase is awaited, so the announced time is that of the press and not of
    // the reply.
    const at = Date.now()
    await purchase.mutateAsync([id])
    // Here shop is the value from the render in which the button was pressed, so data that arrives
    // during the await is not seen. An item that is not found counts as price 0. If the purchase
    // rejects, neither this line nor the announcement runs.
    const price = shop.data?.items.find(item => item.id === id)?.price ?? 0
    announceBalanceChange({ currency: 'afarin', delta: -price, reason: 'خرید از فروشگاه', at })
  }

  // The keys are the button labels, shown in this order. The drawer's button also looks up its
  // action by label, so renaming that key means changing the lookup too. The second argument of
  // applyRewards is the afarin balance after the reward: three items of 5 give balance + 15, and
  // the big prize adds 120 because its other 50 are velmor.
  const changes: Record<string, () => void> = {
    'سه گفتار': () => applyRewards(Array(3).fill(reward('read_goftar', 5)), balance + 15),
    'جایزهٔ بزرگ': () => applyRewards([reward('streak_7', 120), reward('welcome', 50, 'velmor')], balance + 120),
    'سقف روز': () => applyRewards([{ ...reward('focus_full', 0), capped: true }]),
    'خرج ولمور': () => {
      // The amount taken from the cached wallet and the announced delta are separate literals and
      // have to stay equal.
      deductWalletLocally(client, 25)
      announceBalanceChange({ currency: 'velmor', delta: -25, reason: 'ساخت پادکست', at: Date.now() })
    },
    'خرید دفتر': () => buy('book-notebook'),
    برگه: () => setSheet('plain'),
    'برگه با آفرین': () => setSheet('pill'),
    'خرج در برگهٔ dazo': () => tutor.current?.spend(10),
    'جایزه در برگهٔ dazo': () => tutor.current?.celebrate(15),
  }
  return (
    <>
      {withHeader && <HeaderWalletPills afarinBalance={balance} onOpen={() => setSheet('plain')} />}
      <div className="flex flex-wrap gap-2">
        {Object.entries(changes).map(([name, play]) => (
          <Button key={name} size="sm" variant="secondary" onClick={play}>
            {name}
          </Button>
        ))}
      </div>
      <WalletPills ref={tutor} />
      <WalletPills compact burning />
      <StudyDrawer open={sheet !== null} onOpenChange={() => setSheet(null)} title="برگه">
        <SheetHeader
          title="برگه"
          onClose={() => setSheet(null)}
          aside={sheet === 'pill' ? <AfarinPill /> : undefined}
        />
        <div className="flex gap-2 px-4.5 pb-5">
          <Button onClick={changes['سه گفتار']}>سه گفتار در برگه</Button>
        </div>
      </StudyDrawer>
    </>
  )
}

function Group({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-3">
      <h2 className="font-bold text-[13px] text-faint">{title}</h2>
      <div className="flex flex-wrap items-end gap-4">{children}</div>
    </section>
  )
}

/**
 * Drawn with a free cap of 60, so the free values cover empty, nearly empty, half and full, and
 * the later pairs add a reserve. The pair also forms the React key, so each must be unique.
 */
const levels: [free: number, reserve: number][] = [
  [0, 0],
  [1, 0],
  [30, 0],
  [60, 0],
  [0, 20],
  [0, 150],
  [0, 300],
  [10, 40],
  [60, 300],
]
const kinds = ['burn', 'drain', 'add', 'present', 'refill'] as const

function Flasks() {
  // Undefined until a button is pressed, and shared by the three pouring vessels. Each press
  // stores a new object with the current time as id, which tells a repeated pour of the same kind
  // from the one before.
  const [pour, setPour] = useState<VesselPour>()
  return (
    <>
      {[84, 56, 40, 31, 19].map(width => (
        <Group key={width} title={`${width}px`}>
          {levels.map(([free, reserve]) => (
            <VelmorVessel key={`${free} ${reserve}`} free={free} freeCap={60} reserve={reserve} width={width} />
          ))}
        </Group>
      ))}
      <Group title="تنها">
        <VelmorVessel single free={100} freeCap={100} reserve={0} width={56} />
        <VelmorVessel single free={27} freeCap={60} reserve={0} width={44} />
        <VelmorVessel single free={0} freeCap={60} reserve={200} width={44} />
        <VelmorVessel single free={100} freeCap={100} reserve={0} width={22} />
        <VelmorVessel free={40} freeCap={50} reserve={0} width={28} live={false} flame={false} />
      </Group>
      <Group title="ریختن">
        <VelmorVessel free={40} freeCap={60} reserve={120} width={84} pour={pour} />
        <VelmorVessel free={40} freeCap={60} reserve={0} width={56} pour={pour} />
        <VelmorVessel free={0} freeCap={60} reserve={120} width={36} pour={pour} />
        {kinds.map(kind => (
          <Button
            key={kind}
            size="sm"
            variant="secondary"
            onClick={() => setPour({ kind, id: Date.now(), amount: 25 })}
          >
            {kind}
          </Button>
        ))}
      </Group>
    </>
  )
}

const hourMs = 3_600_000

function Cards() {
  const mine = useWalletSummary()
  // Date.now is passed as an initialiser and called for the first render, so the refill and gift
  // times stay fixed when the component renders again.
  const [now] = useState(Date.now)
  // The order matters: the sample is the base, the refill fields are cleared, and then the
  // caller's fields win. Total and available are computed last so that they agree with free and
  // reserve whatever was passed: 60 free and 1350 reserve give 1410 for both.
  const sample = (more: Partial<WalletSummary>): WalletSummary => {
    const wallet = { ...sampleWalletSummary, refillIn: null, refillSegments: 0, load: 'ready' as const, ...more }
    const total = wallet.free + wallet.reserve
    return { ...wallet, total, available: total }
  }
  return (
    <>
      <WalletCapsule wallet={mine} />
      <WalletCapsule wallet={sample({ free: 12, freeCap: 60, nextRefillAt: now + 1.4 * hourMs })} />
      <WalletCapsule
        wallet={sample({
          free: 60,
          freeCap: 60,
          reserve: 1350,
          gift: { total: 50, soonest: { amount: 20, at: now + 40 * hourMs } },
        })}
        onAsk={() => {}}
      />
      <WalletCapsule wallet={sample({})} />
      <Group title="نشان‌ها">
        {['read_goftar', 'focus_full', 'quiz_correct', 'essay', 'streak_7', 'invite', 'board_1'].map(rule => (
          <AfarinRuleIcon key={rule} rule={rule} />
        ))}
        <AfarinRuleIcon rule="shop" muted />
        <AfarinPrice price={1200} />
        <AfarinPrice price={350} dim />
      </Group>
    </>
  )
}
