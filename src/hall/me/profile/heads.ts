import { D } from '../../../core/config/D.ts';

/** Row of `Client_Config` with the number of portraits and the beginning of their addresses. */
const PORTRAITS_ROW = 23;

/** Returns the addresses of the hall's own portraits. */
export function ownHeads(): string[] {
  const { globalInt32: count = 0, globalString: prefix = '' } = D.Client_Config[PORTRAITS_ROW] ?? {};
  return Array.from({ length: count }, (_, index) => `${prefix}${index + 1}.png`);
}

/**
 * Returns the portraits to choose from: that of the external account that the player signed in with, the current one,
 * then the others.
 */
export function headsFor(currentHead: string, externalHead: string, hallHeads: readonly string[]): string[] {
  // If the external portrait is one of the others, it isn't put in front of the current one.
  const isListedAnyway = externalHead === currentHead || hallHeads.includes(externalHead);
  const firstHeads = isListedAnyway ? [currentHead] : [externalHead, currentHead];
  const withoutDuplicates = new Set([...firstHeads, ...hallHeads]);
  // Players without a portrait have an empty address.
  withoutDuplicates.delete('');
  return [...withoutDuplicates];
}
