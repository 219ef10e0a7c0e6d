import type { FormEvent, Ref } from 'react'
import { FieldError } from '@/ui/controls/FieldError'
import { OtpCodeInput } from '../controls/OtpCodeInput'
import type { CodeEntry } from './useCodeEntry'

interface CodeEntryFormProps {
  /** For the button, which stands outside the form. */
  id: string
  entry: CodeEntry
  boxes: Ref<HTMLInputElement>
}

/** The boxes for a code, with the error below them. */
export function CodeEntryForm({ id, entry, boxes }: CodeEntryFormProps) {
  const submit = (event: FormEvent) => {
    event.preventDefault()
    void entry.verify()
  }
  return (
    <>
      <form id={id} noValidate onSubmit={submit} className="w-full">
        <OtpCodeInput
          ref={boxes}
          value={entry.code}
          onChange={entry.enter}
          state={entry.state}
          attempt={entry.attempt}
          autoFocus
        />
      </form>
      <div className="min-h-6">
        <FieldError>{entry.error}</FieldError>
      </div>
    </>
  )
}
