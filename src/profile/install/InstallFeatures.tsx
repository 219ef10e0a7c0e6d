import type { IconName } from '@/ui/icons/iconArt'
import { InstallTile } from './InstallSteps'

interface InstallFeature {
  icon: IconName
  title: string
  body: string
}

/** What the student gets by installing the app. */
export const InstallFeatures = ({ features }: { features: readonly InstallFeature[] }) => (
  <ul className="flex flex-col rounded-vm-xl bg-surf px-3.5 text-right inset-ring inset-ring-line">
    {features.map(feature => (
      <InstallFeatureRow key={feature.icon} {...feature} />
    ))}
  </ul>
)

const InstallFeatureRow = ({ icon, title, body }: InstallFeature) => (
  <li className="flex min-h-14 items-center gap-3 border-line border-b py-2.5 last:border-b-0">
    <InstallTile icon={icon} />
    <span className="min-w-0 flex-1">
      <span className="block font-bold text-[13.5px] text-ink">{title}</span>
      <span className="block text-[12px] text-mut leading-relaxed">{body}</span>
    </span>
  </li>
)
