/**
 * The one table through which single instances reach each other when an import would go up or sideways.
 * Each module adds its line with `declare module`, `boot.ts` fills them in, a test fills only what it needs.
 */
// biome-ignore lint/suspicious/noEmptyInterface: filled by declaration merging
export interface Hub {}

export const hub = {} as Hub;
