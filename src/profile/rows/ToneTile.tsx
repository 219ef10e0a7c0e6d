/*
 * Draws the small tile that opens a settings row, coloured by a named tone and holding either an
 * icon or a drawing passed as children.
 */
import type { ReactNode } from 'react'
import { Icon } from '@/ui/icons/Icon'
import type { IconName } from '@/ui/icons/iconArt'
import { mergeClassNames } from '@/ui/mergeClassNames'

/**
 * RowTone is derived from these keys, so a tone added here can be used by callers at once.
 */
const tones = {
  brand: 'bg-brand-quiet text-brand-text',
  gold: 'bg-gold-quiet text-gold-text',
  ember: 'bg-ember-quiet text-ember-text',
  info: 'bg-info-quiet text-info',
  violet: 'bg-violet-quiet text-violet',
  danger: 'bg-danger-quiet text-danger',
  neutral: 'bg-sunk text-mut inset-ring inset-ring-line',
}

export type RowTone = keyof typeof tones

interface ToneTileProps {
  tone: RowTone
  /**
   * When both are given, the icon is drawn and the children are ignored.
   */
  icon?: IconName
  /** A drawing of 17 px, in place of the icon. */
  children?: ReactNode
}

/** The tile at the start of a row. */
export function ToneTile({ tone, icon, children }: ToneTileProps) {
  return (
    <span className={mergeClassNames('grid size-9 shrink-0 place-items-center rounded-vm-sm', tones[tone])}>
      {icon ? <Icon name={icon} size={17} /> : children}
    </span>
  )
}
