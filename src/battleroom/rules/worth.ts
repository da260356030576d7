import { CARD_TYPE_X8G as FAN, type Fan, fanOf, HU_TYPE_X8G as WAY } from './FanConfig.ts';
import { fansOfHand, fansOfPairs, fansOfReading, rootsIn, waitOf } from './fanRules.ts';
import { infoOf, type WinHandInfo, type Won } from './WinHandInfo.ts';
import { wholePatterns } from './wholePatterns.ts';

/** The value of a hand, and the fans that it consists of. */
export interface Worth {
  multiple: number;
  /** Ids of the fans, the most valuable pattern first. */
  fans: readonly number[];
}

/** Score factor by the number of roots (tiles held four times). */
const ROOTS = [1, 2, 2, 2, 4, 8, 16, 64, 256, 512];

/** Returns the fans for each way to split the hand, including the fans of the hand as a whole. */
function fansByReading(info: WinHandInfo): number[][] {
  const { splits } = info;
  const readings = splits.map((split) => fansOfReading(info, split));
  // Splits get a fan for their wait only until the first one without a special wait; later ones get none.
  for (const [at, split] of splits.entries()) {
    const wait = waitOf(info, split);
    if (!wait) break;
    readings[at]!.push(wait);
  }
  readings.at(-1)?.push(...fansOfPairs(info));
  const common = fansOfHand(info);
  return [...readings, ...wholePatterns(info)].map((fans) => [...fans, ...common]);
}

const product = (fans: readonly Fan[]) => fans.reduce((times, { multiple }) => times * multiple, 1);

/**
 * Selects the fans that count: the most valuable pattern, the patterns that count together with it, and all additions.
 */
function selectFans(ids: readonly number[]): Fan[] {
  const fans = [...new Set(ids)].map((id) => fanOf(id)!);
  const patterns = fans.filter(({ type }) => type === 'pattern').sort((a, b) => b.multiple - a.multiple || b.id - a.id);
  const [main, ...others] = patterns;
  const additional = others.filter(({ id }) => main!.superposition.includes(id));
  return [main!, ...additional, ...fans.filter(({ type }) => type === 'addition')];
}

/**
 * Scores a hand in the most valuable way, with the fans that `isCounted` accepts. Returns null if the hand doesn't win.
 */
function bestWorth(info: WinHandInfo, isCounted: (fan: Fan) => boolean = () => true): Worth | null {
  const readings = fansByReading(info).map((ids) => selectFans(ids.filter((id) => isCounted(fanOf(id)!))));
  if (!readings.length) return null;
  const bestFans = readings.reduce((a, b) => (product(b) > product(a) ? b : a));
  const fans = bestFans.map(({ id }) => id);
  const roots = rootsIn(info);
  if (!roots) return { multiple: product(bestFans), fans };
  return { multiple: product(bestFans) * (ROOTS[roots] ?? ROOTS.at(-1)!), fans: [...fans, FAN.Daigen] };
}

/** Additions that are known before the hand is won. */
const KNOWN_ADDITIONS: readonly number[] = [FAN.Bianzhang, FAN.Kanzhang, FAN.Juezhang, FAN.Duanyaojiu, FAN.Qishoujiao];

/** The value of a hand if it wins on a discard. The list of winning tiles shows this in advance. */
export function GetMulByClient(won: Omit<Won, 'from'>): Worth | null {
  return bestWorth(
    infoOf({ ...won, from: 'discard' }),
    ({ id, type }) => type === 'pattern' || KNOWN_ADDITIONS.includes(id),
  );
}

/** Circumstances of a win that add to its value. */
export interface Ways {
  /** True if the tile was drawn after a kong, or discarded by a player who had drawn it after one. */
  afterKong?: boolean;
  /** Set if the hand was won at the very start: by the banker with the dealt hand, or by another player. */
  first?: 'banker' | 'other';
}

const waysOf = ({ from }: Won, { afterKong, first }: Ways): number[] => [
  { drawn: WAY.Zi_mo, discard: WAY.Ping_hu, kong: WAY.RobKong }[from],
  ...(first ? [first === 'banker' ? WAY.Born : WAY.Lack_Born] : []),
  ...(afterKong && from !== 'kong' ? [from === 'drawn' ? WAY.Flower : WAY.Re_Pao] : []),
];

/** The full value of a win, including the way it was won. */
export function GetHuTypeCombo(won: Won, how: Ways = {}): Worth | null {
  const hand = bestWorth(infoOf(won));
  if (!hand) return null;
  const ways = waysOf(won, how);
  return { multiple: hand.multiple * product(ways.map((id) => fanOf(id)!)), fans: [...hand.fans, ...ways] };
}
