import { D } from '../../../core/config/D.ts';

/** Row of `Client_Config` with the number of portraits and the beginning of their addresses. */
const PORTRAITS_ROW = 23;

/** Returns the addresses of the hall's own portraits. */
export function ownHeads(): string[] {
  const { globalInt32: count = 0, globalString: prefix = '' } = D.Client_Config[PORTRAITS_ROW] ?? {};
  return Array.from({ length: count }, (_, at) => `${prefix}${at + 1}.png`);
}

/**
 * Returns the portraits to choose from: that of the external account that the player signed in with, the current one,
 * then the others.
 */
export const headsFor = (currentHead: string, externalHead: string, heads: readonly string[]): string[] => [
  ...new Set(
    [heads.includes(externalHead) || externalHead === currentHead ? '' : externalHead, currentHead, ...heads].filter(
      (head) => head,
    ),
  ),
];
