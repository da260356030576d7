import { CARD_TYPE_X8G as FAN, type Fan, fanOf, HU_TYPE_X8G as WAY } from './FanConfig.ts';
import { countRoots, fansOfHand, fansOfPairs, fansOfReading, waitFan } from './fanRules.ts';
import { createWinHandInfo, type WinHandInfo, type Won } from './WinHandInfo.ts';
import { wholePatterns } from './wholePatterns.ts';

/** The value of a hand, and the fans that it consists of. */
interface Worth {
  multiple: number;
  /** Ids of the fans, the most valuable pattern first. */
  fans: readonly number[];
}

/** Score factor by the number of roots (tiles held four times). */
const ROOT_FACTORS = [1, 2, 2, 2, 4, 8, 16, 64, 256, 512];

/** Returns the fans for each way to split the hand, including the fans of the hand as a whole. */
function fansByReading(info: WinHandInfo): number[][] {
  const { splits } = info;
  const readings = splits.map((split) => fansOfReading(info, split));
  // Splits get a fan for their wait only until the first one without a special wait; later ones get none.
  for (const [at, split] of splits.entries()) {
    const wait = waitFan(info, split);
    if (!wait) break;
    readings[at]!.push(wait);
  }
  readings.at(-1)?.push(...fansOfPairs(info));
  const commonFans = fansOfHand(info);
  return [...readings, ...wholePatterns(info)].map((fans) => [...fans, ...commonFans]);
}

const multiplyFactors = (fans: readonly Fan[]) => fans.reduce((times, { multiple }) => times * multiple, 1);

/**
 * Selects the fans that count: the most valuable pattern, the patterns that count together with it, and all additions.
 */
function selectFans(ids: readonly number[]): Fan[] {
  const fans = [...new Set(ids)].map((id) => fanOf(id)!);
  const patterns = fans.filter(({ type }) => type === 'pattern').sort((a, b) => b.multiple - a.multiple || b.id - a.id);
  const [bestPattern, ...others] = patterns;
  const additional = others.filter(({ id }) => bestPattern!.superposition.includes(id));
  return [bestPattern!, ...additional, ...fans.filter(({ type }) => type === 'addition')];
}

/**
 * Scores a hand in the most valuable way, with the fans that `isCounted` accepts. Returns null if the hand doesn't win.
 */
function bestWorth(info: WinHandInfo, isCounted: (fan: Fan) => boolean = () => true): Worth | null {
  const readings = fansByReading(info).map((ids) => selectFans(ids.filter((id) => isCounted(fanOf(id)!))));
  if (!readings.length) return null;
  const bestFans = readings.reduce((a, b) => (multiplyFactors(b) > multiplyFactors(a) ? b : a));
  const fans = bestFans.map(({ id }) => id);
  const roots = countRoots(info);
  if (!roots) return { multiple: multiplyFactors(bestFans), fans };
  return {
    multiple: multiplyFactors(bestFans) * (ROOT_FACTORS[roots] ?? ROOT_FACTORS.at(-1)!),
    fans: [...fans, FAN.Daigen],
  };
}

/** Additions that are known before the hand is won. */
const KNOWN_ADDITIONS: readonly number[] = [FAN.Bianzhang, FAN.Kanzhang, FAN.Juezhang, FAN.Duanyaojiu, FAN.Qishoujiao];

/** The value of a hand if it wins on a discard. The list of winning tiles shows this in advance. */
export function GetMulByClient(won: Omit<Won, 'from'>): Worth | null {
  return bestWorth(
    createWinHandInfo({ ...won, from: 'discard' }),
    ({ id, type }) => type === 'pattern' || KNOWN_ADDITIONS.includes(id),
  );
}

/** Circumstances of a win that add to its value. */
interface WinCircumstances {
  /** True if the tile was drawn after a kong, or discarded by a player who had drawn it after one. */
  afterKong?: boolean;
  /** Set if the hand was won at the very start: by the banker with the dealt hand, or by another player. */
  first?: 'banker' | 'other';
}

const winMethodFans = ({ from }: Won, { afterKong, first }: WinCircumstances): number[] => [
  { drawn: WAY.Zi_mo, discard: WAY.Ping_hu, kong: WAY.RobKong }[from],
  ...(first ? [first === 'banker' ? WAY.Born : WAY.Lack_Born] : []),
  ...(afterKong && from !== 'kong' ? [from === 'drawn' ? WAY.Flower : WAY.Re_Pao] : []),
];

/** The full value of a win, including the way it was won. */
export function GetHuTypeCombo(won: Won, circumstances: WinCircumstances = {}): Worth | null {
  const hand = bestWorth(createWinHandInfo(won));
  if (!hand) return null;
  const ways = winMethodFans(won, circumstances);
  return { multiple: hand.multiple * multiplyFactors(ways.map((id) => fanOf(id)!)), fans: [...hand.fans, ...ways] };
}
