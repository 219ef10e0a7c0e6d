/** Returns the afarin that a rank wins. Only the first three win any. */
export const rankPrize = (prizes: readonly number[], rank: number) => prizes.slice(0, 3)[rank - 1] ?? 0
