import { useState } from 'react'
import { signalTour } from '@/guides/tour/tourEngine'
import { Button } from '@/ui/controls/Button'
import { Icon } from '@/ui/icons/Icon'
import { ScrollColumn } from '@/ui/surfaces/ScrollColumn'
import { ZerivuPanelSheet } from '../sheet/ZerivuPanelSheet'
import { TeacherFaces } from './TeacherFaces'
import { type Teacher, TeacherStage } from './TeacherStage'

interface TeacherPickerProps {
  open: boolean
  teachers: readonly Teacher[]
  currentId: string | null
  onPick: (id: string) => void
  onClose: () => void
  layer: number
  /** Shows how each teacher talks. */
  samples?: boolean
}

/** Lets the student look at the teachers, and choose who answers from now on. */
export function TeacherPicker({ samples = false, ...props }: TeacherPickerProps) {
  const { open, teachers, currentId, onPick, onClose, layer } = props
  const firstId = teachers[0]?.id ?? null
  const [preview, setPreview] = useState({ id: currentId ?? firstId, currentId, firstId, open })
  // A choice takes effect while the sheet is closing. Its content must not change any more then.
  const isOutdated = preview.currentId !== currentId || preview.firstId !== firstId || !preview.open
  if (open && isOutdated) setPreview({ id: currentId ?? firstId, currentId, firstId, open })
  if (!open && preview.open) setPreview({ ...preview, open })
  const shown = teachers.find(({ id }) => id === preview.id) ?? teachers[0]
  const isCurrent = shown?.id === preview.currentId

  const confirm = () => {
    if (shown && !isCurrent) onPick(shown.id)
    signalTour('zerivu.teacher.picked')
    onClose()
  }

  return (
    <ZerivuPanelSheet
      open={open}
      onClose={onClose}
      layer={layer}
      title={samples ? 'dazo با چه لحنی جواب بده؟' : 'با کدوم معلم حرف بزنیم؟'}
      description={
        samples
          ? 'جواب و شمارهٔ صفحه همونه؛ فقط شیوهٔ گفتن عوض می‌شه.'
          : 'لحن و روش توضیح دادن عوض می‌شه؛ هر وقت خواستی تغییرش بده.'
      }
      footer={
        shown && (
          <Button block size="lg" icon={<Icon name="check" size={18} strokeWidth={2.4} />} onClick={confirm}>
            {isCurrent ? 'همین خوبه' : `با «${shown.label}» جواب بده`}
          </Button>
        )
      }
    >
      {shown && (
        <ScrollColumn className="gap-0">
          <TeacherStage teachers={teachers} shown={shown} isCurrent={isCurrent} samples={samples} />
          <TeacherFaces
            teachers={teachers}
            shownId={shown.id}
            currentId={preview.currentId}
            onPreview={id => setPreview({ ...preview, id })}
          />
        </ScrollColumn>
      )}
    </ZerivuPanelSheet>
  )
}
