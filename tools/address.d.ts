/**
 * Gives TypeScript callers the shape of what `freeAddress` resolves to.
 */
export function freeAddress(): Promise<{ host: string; port: number }>;
