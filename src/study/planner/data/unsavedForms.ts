import { useEffect } from 'react'
import { z } from 'zod'
import { readStored, removeStored, storedKeys, writeStored } from '@/core/storage/localStore'
import { isSame } from '../../data/records/unchanged'

// One touch of Back closes a sheet, and a phone may end the app at any moment. So a form that isn't saved yet is kept in
// localStorage, which is written at once, and is continued when the same form is opened again.

// Each form has a key of its own. Otherwise the next one would overwrite a form whose save can still fail.
const keyPrefix = 'study.spare-form.'

/** What this page has submitted. Such a form is not offered again, unless its save fails. */
const submitted = new Map<string, 'saving' | 'saved'>()

interface LeftForm<Form> {
  /** The form as it was when it opened. */
  opened: Form
  /** The form as the student left it. */
  left: Form
}

export interface StartedForm<Form> {
  key: string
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

/** Continues the form of this name that was left last, or begins a new one. */
export function startForm<Form extends object>(
  name: string,
  schema: z.ZodType<Form>,
  opened: Form,
  resume: (now: Form, kept: LeftForm<Form>) => Form = withLeftChanges,
): StartedForm<Form> {
  const isNamed = (key: string) => readStored(key, z.object({ name: z.literal(name) })) !== null
  const keys = storedKeys(keyPrefix).filter(key => !submitted.has(key) && isNamed(key))
  const last = keys.sort().at(-1)
  const kept = last && readStored(last, z.object({ opened: schema, left: schema }))
  const form = kept ? resume(opened, kept) : opened
  return { key: last ?? keyPrefix + Date.now(), name, opened, form, wasLeft: !isSame(form, opened) }
}

/** Keeps the form on the device for as long as it differs from how it opened. */
export function useKeptForm<Form>({ key, name, opened }: StartedForm<Form>, form: Form) {
  useEffect(() => {
    if (submitted.get(key) === 'saved') return
    if (isSame(form, opened)) removeStored(key)
    else writeStored(key, { name, opened, left: form })
  }, [key, name, opened, form])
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
