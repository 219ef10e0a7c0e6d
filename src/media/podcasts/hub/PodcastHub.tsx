import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'
import { WalletSheets } from '@/economy/sheets/WalletSheets'
import { renewOfficialLink, useOfficialPodcasts } from '../data/podcastQueries'
import { MyPodcastsSection } from './MyPodcastsSection'
import { OfficialPodcastDetail } from './OfficialPodcastDetail'
import { OfficialPodcastsRail } from './OfficialPodcastsRail'
import { PodcastHero } from './PodcastHero'

interface PodcastHubProps {
  /** Asks the tutor for a podcast. */
  onAsk?: () => void
  /** Shows where to get velmor. Without it the hub opens a wallet sheet of its own. */
  onGetVelmor?: () => void
  /** The layer of that sheet. */
  walletLayer?: number
}

/** The podcasts of the music sheet: one to be made, those of the service, and the student's own. */
export function PodcastHub({ onAsk, onGetVelmor, walletLayer = 160 }: PodcastHubProps) {
  const client = useQueryClient()
  const root = useRef<HTMLDivElement>(null)
  const { data: list, isPending } = useOfficialPodcasts()
  const [chosenId, setChosenId] = useState<string | null>(null)
  const [isWalletOpen, setIsWalletOpen] = useState(false)
  // One that is no longer offered leads back to the hub.
  const chosen = list?.podcasts.find(podcast => podcast.id === chosenId)

  const scrolledFor = useRef(chosenId)
  useEffect(() => {
    if (scrolledFor.current === chosenId) return
    scrolledFor.current = chosenId
    const frame = requestAnimationFrame(() => root.current?.scrollIntoView({ block: 'nearest' }))
    return () => cancelAnimationFrame(frame)
  }, [chosenId])

  return (
    <div ref={root} dir="rtl" className="flex flex-col gap-7">
      {chosen ? (
        <OfficialPodcastDetail
          key={chosen.id}
          podcast={chosen}
          onBack={() => setChosenId(null)}
          onGetVelmor={onGetVelmor ?? (() => setIsWalletOpen(true))}
          onExpired={() => renewOfficialLink(client, chosen.id)}
        />
      ) : (
        <>
          {onAsk && <PodcastHero onAsk={onAsk} />}
          {(isPending || (list && list.podcasts.length > 0)) && (
            <OfficialPodcastsRail podcasts={list?.podcasts} onPick={setChosenId} />
          )}
          <MyPodcastsSection onAsk={onAsk} />
        </>
      )}
      {!onGetVelmor && (
        <WalletSheets
          sheet={isWalletOpen ? 'energy' : null}
          onClose={() => setIsWalletOpen(false)}
          layer={walletLayer}
        />
      )}
    </div>
  )
}
