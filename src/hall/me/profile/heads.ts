import { D } from '../../../core/config/D.ts';

/** Row of `Client_Config` with the number of portraits and the beginning of their addresses. */
const PORTRAITS = 23;

/** Returns the addresses of the hall's own portraits. */
export function ownHeads(): string[] {
  const { globalInt32: count = 0, globalString: prefix = '' } = D.Client_Config[PORTRAITS] ?? {};
  return Array.from({ length: count }, (_, at) => `${prefix}${at + 1}.png`);
}

/**
 * Returns the portraits to choose from: that of the external account that the player signed in with, the current one,
 * then the others.
 */
export const headsFor = (present: string, other: string, heads: readonly string[]): string[] => [
  ...new Set([heads.includes(other) || other === present ? '' : other, present, ...heads].filter((head) => head)),
];
