import { CARD_TYPE_X8G as FAN, type Fan, fanOf, HU_TYPE_X8G as WAY } from './FanConfig.ts';
import { fansOfHand, fansOfPairs, fansOfReading, rootsIn, waitOf } from './fanRules.ts';
import { infoOf, type WinHandInfo, type Won } from './WinHandInfo.ts';
import { wholePatterns } from './wholePatterns.ts';

/** What a hand is worth, and for what. */
export interface Worth {
  multiple: number;
  /** Numbers of fans, the dearest pattern first. */
  fans: readonly number[];
}

/** How often the score counts for so many roots. */
const ROOTS = [1, 2, 2, 2, 4, 8, 16, 64, 256, 512];

/** By reading: what only that one gives, and what the whole hand gives. */
function fansByReading(info: WinHandInfo): number[][] {
  const { splits } = info;
  const readings = splits.map((split) => fansOfReading(info, split));
  // As soon as a reading has no wait of its own, none has after it.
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

/** The dearest pattern, what may stand beside it, and all additions. */
function counted(ids: readonly number[]): Fan[] {
  const fans = [...new Set(ids)].map((id) => fanOf(id)!);
  const patterns = fans.filter(({ type }) => type === 'pattern').sort((a, b) => b.multiple - a.multiple || b.id - a.id);
  const [main, ...others] = patterns;
  const beside = others.filter(({ id }) => main!.superposition.includes(id));
  return [main!, ...beside, ...fans.filter(({ type }) => type === 'addition')];
}

/** The best way to count a hand, as far as `isCounted` lets a fan in; null when it doesn't win. */
function best(info: WinHandInfo, isCounted: (fan: Fan) => boolean = () => true): Worth | null {
  const readings = fansByReading(info).map((ids) => counted(ids.filter((id) => isCounted(fanOf(id)!))));
  if (!readings.length) return null;
  const most = readings.reduce((a, b) => (product(b) > product(a) ? b : a));
  const fans = most.map(({ id }) => id);
  const roots = rootsIn(info);
  if (!roots) return { multiple: product(most), fans };
  return { multiple: product(most) * (ROOTS[roots] ?? ROOTS.at(-1)!), fans: [...fans, FAN.Daigen] };
}

/** Additions that can be foreseen. */
const FORESEEN: readonly number[] = [FAN.Bianzhang, FAN.Kanzhang, FAN.Juezhang, FAN.Duanyaojiu, FAN.Qishoujiao];

/** What a hand would win with a tile that somebody discards: the ready list tells it before. */
export function GetMulByClient(won: Omit<Won, 'from'>): Worth | null {
  return best(infoOf({ ...won, from: 'discard' }), ({ id, type }) => type === 'pattern' || FORESEEN.includes(id));
}

/** How the winning tile came, where that counts. */
export interface Ways {
  /** It was drawn after a kong, or discarded by who had drawn it so. */
  afterKong?: boolean;
  /** Nobody had discarded before: the banker's first tile, or another's. */
  first?: 'banker' | 'other';
}

const waysOf = ({ from }: Won, { afterKong, first }: Ways): number[] => [
  { drawn: WAY.Zi_mo, discard: WAY.Ping_hu, kong: WAY.RobKong }[from],
  ...(first ? [first === 'banker' ? WAY.Born : WAY.Lack_Born] : []),
  ...(afterKong && from !== 'kong' ? [from === 'drawn' ? WAY.Flower : WAY.Re_Pao] : []),
];

/** All that a win is worth. */
export function GetHuTypeCombo(won: Won, how: Ways = {}): Worth | null {
  const hand = best(infoOf(won));
  if (!hand) return null;
  const ways = waysOf(won, how);
  return { multiple: hand.multiple * product(ways.map((id) => fanOf(id)!)), fans: [...hand.fans, ...ways] };
}
