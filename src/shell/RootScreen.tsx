import { SheetHost } from '@/ui/sheet/SheetHost'
import { QuietWelcome } from './QuietWelcome'

export function RootScreen() {
  return (
    <div className="orvane-mini">
      <SheetHost>
        <QuietWelcome />
      </SheetHost>
    </div>
  )
}
