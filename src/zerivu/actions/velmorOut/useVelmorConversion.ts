import { useState } from 'react'
import { describeError } from '@/core/api/apiError'
import { isOutcomeUnknown } from '@/economy/economyApi'
import { conversionRequestId, useConvertAfarin } from '@/economy/sheets/convert/useConvertAfarin'
import { useWalletQuery } from '@/economy/walletQuery'
import { conversionBlock, convertedVelmor } from './velmorOutRules'

/** Converts afarin into the velmor that a question lacks. */
export function useVelmorConversion(onNotice: (text: string) => void) {
  const wallet = useWalletQuery().data
  const conversion = useConvertAfarin()
  // What was left of the week's share when a conversion without a definite answer was sent. The request id depends on
  // it, and a second tap has to repeat the conversion even if the wallet shown already includes it.
  const [sentWith, setSentWith] = useState<number | null>(null)

  function convert() {
    const weekLeft = sentWith ?? wallet?.conversion?.remaining ?? 0
    setSentWith(weekLeft)
    const requestId = conversionRequestId(convertedVelmor, weekLeft)
    conversion.mutateAsync({ velmor: convertedVelmor, requestId }).then(
      () => setSentWith(null),
      error => {
        if (!isOutcomeUnknown(error)) setSentWith(null)
        onNotice(describeError(error, 'تبدیل انجام نشد.'))
      },
    )
  }

  return {
    convertRate: wallet?.conversion?.rate ?? 10,
    convertBlocked: conversionBlock(wallet),
    converting: conversion.isPending,
    onConvert: convert,
  }
}
