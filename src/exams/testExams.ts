/*
 * Builds records for tests by parsing small inputs with the app's own schemas, so a test names
 * just the fields it cares about and invalid input throws.
 */
import type { z } from 'zod'
import { examSectionSchema, type examSittingSchema, myExamSchema } from './data/examRecords'

/**
 * The id doubles as the subject, unless `fields` overrides it.
 */
export const testSection = (id: string, fields: Partial<z.input<typeof examSectionSchema>> = {}) =>
  examSectionSchema.parse({ id, subject: id, ...fields })

type SittingFields = Partial<z.input<typeof examSittingSchema>>

/** Sittings get the ids `<id>-1`, `<id>-2` and so on. */
export const testExam = (id: string, sittings: SittingFields[] = []) =>
  myExamSchema.parse({
    program: { id, provider: id, title: id, kind: 'mock' },
    sittings: sittings.map((fields, index) => ({
      ...{ id: `${id}-${index + 1}`, title: `مرحلهٔ ${index + 1}`, kind: 'mock', format: 'test' },
      ...fields,
    })),
  })
