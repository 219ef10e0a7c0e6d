import { Icon } from '../icons/Icon'
import { mergeClassNames } from '../mergeClassNames'
import styles from './Checkbox.module.css'

interface CheckboxProps {
  checked: boolean
  /** Counted as done by other means: a pale tick. */
  done?: boolean
  /** Without it the box is a mark beside a text that says the same. */
  onChange?: (checked: boolean) => void
  label?: string
  size?: number
}

export function Checkbox({ checked, done = false, onChange, label, size = 24 }: CheckboxProps) {
  const ticked = checked || done
  const box = {
    style: { width: size, height: size },
    className: mergeClassNames(
      'relative grid shrink-0 place-items-center rounded-vm-xs transition-[background-color,box-shadow] duration-200',
      checked ? 'bg-brand text-on-brand' : 'text-brand-text',
      done && !checked && 'bg-brand-quiet',
      !ticked && 'inset-ring-[1.8px] inset-ring-line-strong',
      onChange && 'after:absolute after:-inset-2.5',
    ),
    children: (
      <span className={styles.tick} data-on={ticked || undefined}>
        <Icon name="check" size={size * 0.58} strokeWidth={3} />
      </span>
    ),
  }
  if (!onChange) return <span {...box} aria-hidden />
  return (
    <button
      {...box}
      type="button"
      role="checkbox"
      aria-checked={ticked}
      aria-label={label}
      onClick={() => onChange(!checked)}
    />
  )
}
