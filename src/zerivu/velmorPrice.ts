import { toPersianDigits } from '@/core/format/persian'

/** A price as the student reads it. With `exact` false it is an estimate. */
export const velmorPrice = (cost: number, exact: boolean) => `${exact ? '' : '≈ '}${toPersianDigits(cost)} ولمور`
