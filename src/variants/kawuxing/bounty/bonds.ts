/** Tile values of the flags of Wei, Shu and Wu. Players who draw a flag plant it to raise their multiplier. */
export const FLAGS: readonly number[] = [55, 56, 57];
const [WEI, SHU, WU] = FLAGS as [number, number, number];

/** A set of flags (special tiles) that multiplies a win once the player has planted all of them. */
export interface Bond {
  id: number;
  name: string;
  times: number;
  flags: readonly number[];
}

const bondRows: [name: string, times: number, flags: number[]][] = [
  ['三分天下', 2, [WEI, SHU, WU]],
  ['魏武扬鞭', 5, [WEI, WEI, WEI]],
  ['克复中原', 5, [SHU, SHU, SHU]],
  ['江东英杰', 5, [WU, WU, WU]],
  ['天下归心', 10, [WEI, WEI, WEI, WEI]],
  ['兴复汉室', 10, [SHU, SHU, SHU, SHU]],
  ['赤壁业炎', 10, [WU, WU, WU, WU]],
];
export const BONDS: readonly Bond[] = bondRows.map(([name, times, flags], index) => ({
  id: index + 1,
  name,
  times,
  flags,
}));

const countFlags = (flags: readonly number[], value: number): number => flags.filter((flag) => flag === value).length;

export const isCompleted = (heldFlags: readonly number[], { flags }: Bond): boolean =>
  FLAGS.every((value) => countFlags(heldFlags, value) >= countFlags(flags, value));

/**
 * Whether to list a bond (set of flags) for a player. Bonds are listed from the first flag on, but a bond of four equal
 * flags only from the third on. It replaces the bond of three once the player has all four.
 */
function isListed({ flags }: Bond, heldFlags: readonly number[]): boolean {
  const isOfOneKind = flags[0] === flags[1];
  if (!isOfOneKind) return heldFlags.length > 0;
  const heldCount = countFlags(heldFlags, flags[0]!);
  return flags.length === 4 ? heldCount >= 3 : heldCount > 0 && heldCount < 4;
}

/** Returns the bonds (sets of flags) that a player has completed or has begun. */
export const bondsOf = (heldFlags: readonly number[]): Bond[] => BONDS.filter((bond) => isListed(bond, heldFlags));

/** By how much the completed bonds (sets of flags) of these flags multiply a win. */
export function bondMultiplier(heldFlags: readonly number[]): number {
  const completedBonds = bondsOf(heldFlags).filter((bond) => isCompleted(heldFlags, bond));
  return completedBonds.reduce((product, { times }) => product * times, 1);
}

/** Each flag raises the multiplier by 1. */
export const flagMultiplier = (heldFlags: readonly number[]): number => 1 + heldFlags.length;
