/**
 * Options for a query that fails at once without a network, so that its screen can say so or show the device's copy. By
 * default it would wait. It is made again when the network comes.
 */
export const failsAtOnce = { networkMode: 'always', refetchOnReconnect: true } as const
