export const root: string
export function installPackages(): void
export function findChromium(): string | null
export function ensureChromium(): string
export function run(command: string, args: string[], env?: Record<string, string>): void
export function bin(name: string): string
