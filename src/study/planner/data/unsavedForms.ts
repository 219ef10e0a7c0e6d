import { useEffect, useState } from 'react'
import { z } from 'zod'
import { hasPageEnded, showPage, thisPage, watchPage } from '@/core/lock/pageLock'
import { randomId } from '@/core/randomId'
import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import { isSame } from '../../data/records/unchanged'

// One touch of Back closes a sheet, and a phone may end the app at any moment. So a form that isn't saved yet is kept in
// localStorage, which is written at once, and is continued when the same form is opened again. Each window has its own
// forms, and continues those of another one only when that has ended. Otherwise a text could be saved in both, or be
// replaced in one while it is being written in the other.

// Each form has a key of its own. Otherwise the next one would overwrite a form whose save can still fail.
const keyPrefix = 'study.spare-form.'

/** What this page has submitted. Such a form is not offered again, unless its save fails. */
const submitted = new Map<string, 'saving' | 'saved'>()

/** The page that a stored form belongs to. Earlier versions of the app didn't store it. */
const ownerSchema = z.object({ name: z.string(), page: z.string().default('') })

const watchOwner = (key: string) => watchPage(readStored(key, ownerSchema)?.page ?? '')

/** Resolves when it is known which forms were left by a page that has ended. `withKnownForms` waits for it. */
export const whenFormsKnown = Promise.all([showPage(), ...storedKeys(keyPrefix).map(watchOwner)])

window.addEventListener('storage', ({ key }) => {
  if (key?.startsWith(keyPrefix)) void watchOwner(key)
})

interface LeftForm<Form> {
  /** The form as it was when it opened. */
  opened: Form
  /** The form as the student left it. */
  left: Form
}

export interface StartedForm<Form> {
  key: string
  /** The id for the record that is made of the form. The page may end after its save, and before the form is removed. */
  id: string
  name: string
  /** How the form opens when nothing was left of it. */
  opened: Form
  form: Form
  wasLeft: boolean
}

/** Returns `now` with the changes that the student had made. Whatever was not touched may have changed since. */
export function withLeftChanges<Form extends object>(now: Form, { opened, left }: LeftForm<Form>): Form {
  const changes = Object.entries(left).filter(([field, value]) => !isSame(value, opened[field as keyof Form]))
  return { ...now, ...Object.fromEntries(changes) }
}

function findLeft(name: string, isOwner: (page: string) => boolean) {
  const fits = (key: string) => {
    const owner = readStored(key, ownerSchema)
    return owner?.name === name && isOwner(owner.page)
  }
  return storedKeys(keyPrefix)
    .filter(key => !submitted.has(key) && fits(key))
    .sort()
    .at(-1)
}

/** Continues the form of this name that was left last, or begins a new one. */
export function startForm<Form extends object>(
  name: string,
  schema: z.ZodType<Form>,
  opened: Form,
  resume: (now: Form, kept: LeftForm<Form>) => Form = withLeftChanges,
): StartedForm<Form> {
  const last = findLeft(name, page => page === thisPage) ?? findLeft(name, hasPageEnded)
  const kept = last && readStored(last, z.object({ id: z.string().default(randomId), opened: schema, left: schema }))
  const form = kept ? resume(opened, kept) : opened
  const id = kept ? kept.id : randomId()
  // Several forms may begin at the same moment, as the cards of a conversation do.
  const key = last ?? `${keyPrefix}${Date.now()}-${id}`
  return { key, id, name, opened, form, wasLeft: !isSame(form, opened) }
}

/** Keeps the form on the device for as long as it differs from how it opened. */
export function keepForm<Form>({ key, id, name, opened }: StartedForm<Form>, form: Form) {
  if (submitted.get(key) === 'saved') return
  if (isSame(form, opened)) removeStored(key)
  else writeStored(key, { name, page: thisPage, id, opened, left: form })
}

export function useKeptForm<Form>(started: StartedForm<Form>, form: Form) {
  useEffect(() => keepForm(started, form), [started, form])
}

const textSchema = z.object({ text: z.string() })

/**
 * The state of a text field that is a form of its own. Once `isOpen` is false, because the text was sent or is no longer
 * wanted, nothing of it is kept.
 */
export function useKeptText(name: string, isOpen: boolean, opened = '') {
  const [started] = useState(() => startForm(name, textSchema, { text: opened }))
  const [text, setText] = useState(started.form.text)
  useKeptForm(started, isOpen ? { text } : started.opened)
  return [text, setText] as const
}

/**
 * Removes the form once it has been saved. `isStored` tells whether that has outlived the page; if not, the form waits for
 * the next page.
 */
export async function settleForm(key: string, saving: Promise<unknown>, isStored = async () => true) {
  submitted.set(key, 'saving')
  try {
    await saving
  } catch {
    submitted.delete(key)
    return
  }
  submitted.set(key, 'saved')
  if (await isStored()) removeStored(key)
}

export function dropForm(key: string) {
  submitted.set(key, 'saved')
  removeStored(key)
}
