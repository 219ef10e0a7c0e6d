import { IconButton } from '@/ui/controls/IconButton'
import { Icon } from '@/ui/icons/Icon'
import { useCopiedFlag } from '../useCopiedFlag'
import css from './answer.module.css'

export function CodeBlock({ text }: { text: string }) {
  const [isCopied, copy] = useCopiedFlag()
  return (
    <div className={css.code}>
      <pre dir="ltr">
        <code>{text.replace(/\n$/, '')}</code>
      </pre>
      <IconButton
        label={isCopied ? 'کپی شد' : 'کپی کد'}
        tone="plain"
        size={34}
        className="absolute top-1 right-1 text-mut"
        onClick={() => copy(text)}
      >
        <Icon name={isCopied ? 'check' : 'copy'} size={16} />
      </IconButton>
    </div>
  )
}
