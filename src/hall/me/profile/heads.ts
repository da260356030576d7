import { D } from '../../../core/config/D.ts';

/** Row of `Client_Config`: how many there are, and how their addresses begin. */
const PORTRAITS = 23;

/** The portraits that the hall has. */
export function ownHeads(): string[] {
  const { globalInt32: count = 0, globalString: prefix = '' } = D.Client_Config[PORTRAITS] ?? {};
  return Array.from({ length: count }, (_, at) => `${prefix}${at + 1}.png`);
}

/** Those to choose from: the one of the player's other account, the present one, then the others. */
export const headsFor = (present: string, other: string, heads: readonly string[]): string[] => [
  ...new Set([heads.includes(other) || other === present ? '' : other, present, ...heads].filter((head) => head)),
];
