import { lateComponent } from '@/core/launch/lateComponent'
import { Spinner } from '@/ui/indicators/Spinner'

const Waiting = () => (
  <div className="grid h-full place-items-center text-mut">
    <Spinner size={28} />
  </div>
)

// No page is open on the first screen, so even this skeleton is fetched after it.
export const LatePageSkeleton = lateComponent<object>(() => import('./PageSkeleton').then(file => file.PageSkeleton), {
  when: 'start',
  StandIn: Waiting,
})
