import { CARD_TYPE_X8G as FAN, type Fan, fanOf, HU_TYPE_X8G as WAY } from './FanConfig.ts';
import { countRoots, fansOfHand, fansOfPairs, fansOfReading, waitFan } from './fanRules.ts';
import { createWinHandInfo, type WinHandInfo, type Won } from './WinHandInfo.ts';
import { wholePatterns } from './wholePatterns.ts';

/** The value of a hand, and the fans (winning patterns) that it consists of. */
interface Worth {
  multiple: number;
  /** Ids of the fans, the most valuable pattern first. */
  fans: readonly number[];
}

/** Score factor by the number of roots (tiles held four times). */
const ROOT_FACTORS = [1, 2, 2, 2, 4, 8, 16, 64, 256, 512];

/**
 * Returns a list of fans (winning patterns) for each way to split the hand. Every list includes the fans of the hand as
 * a whole.
 */
function fansByReading(info: WinHandInfo): number[][] {
  const { splits } = info;
  const fansBySplit = splits.map((split) => fansOfReading(info, split));

  // Adds the fans (winning patterns) for the position of the winning tile. Stops at the first split without such a fan,
  // so later splits get none.
  for (const [index, split] of splits.entries()) {
    const wait = waitFan(info, split);
    if (!wait) break;
    fansBySplit[index]!.push(wait);
  }

  // If the hand consists of seven pairs, this is the last split.
  fansBySplit.at(-1)?.push(...fansOfPairs(info));

  const commonFans = fansOfHand(info);
  const fanLists = [...fansBySplit, ...wholePatterns(info)];

  return fanLists.map((fans) => [...fans, ...commonFans]);
}

const multiplyFactors = (fans: readonly Fan[]) => fans.reduce((product, { multiple }) => product * multiple, 1);

/**
 * Selects the fans that count: the most valuable pattern, the patterns that count in addition to it, and all fans of
 * type `addition`, such as winning on the last tile.
 */
function selectFans(ids: readonly number[]): Fan[] {
  const fans = [...new Set(ids)].map((id) => fanOf(id)!);
  const additions = fans.filter(({ type }) => type === 'addition');
  const patterns = fans.filter(({ type }) => type === 'pattern');

  const [bestPattern, ...otherPatterns] = patterns.sort((a, b) => b.multiple - a.multiple || b.id - a.id);
  const compatiblePatterns = otherPatterns.filter(({ id }) => bestPattern!.superposition.includes(id));

  return [bestPattern!, ...compatiblePatterns, ...additions];
}

/**
 * Scores a hand in the most valuable way, with the fans (winning patterns) that `isCounted` accepts. Returns null if
 * the hand doesn't win.
 */
function bestWorth(info: WinHandInfo, isCounted: (fan: Fan) => boolean = () => true): Worth | null {
  // One list for each way to read the hand. The way with the highest factor counts.
  const selections = fansByReading(info).map((ids) => {
    const countedIds = ids.filter((id) => isCounted(fanOf(id)!));
    return selectFans(countedIds);
  });
  if (!selections.length) return null;

  let bestFans = selections[0]!;
  for (const fans of selections) {
    if (multiplyFactors(fans) > multiplyFactors(bestFans)) bestFans = fans;
  }

  const multiple = multiplyFactors(bestFans);
  const fans = bestFans.map(({ id }) => id);

  const roots = countRoots(info);
  if (!roots) return { multiple, fans };

  const rootFactor = ROOT_FACTORS[roots] ?? ROOT_FACTORS.at(-1)!;

  return { multiple: multiple * rootFactor, fans: [...fans, FAN.Daigen] };
}

/** Fans of type `addition` that don't depend on how the hand will be won. */
const KNOWN_ADDITIONS: readonly number[] = [FAN.Bianzhang, FAN.Kanzhang, FAN.Juezhang, FAN.Duanyaojiu, FAN.Qishoujiao];

/** The value of a hand, not counting how it is won. The list of winning tiles shows this in advance. */
export function GetMulByClient(won: Omit<Won, 'from'>): Worth | null {
  const info = createWinHandInfo({ ...won, from: 'discard' });
  const isKnownInAdvance = ({ id, type }: Fan) => type === 'pattern' || KNOWN_ADDITIONS.includes(id);
  return bestWorth(info, isKnownInAdvance);
}

/** Circumstances of a win that add to its value. */
interface WinCircumstances {
  /**
   * True if the winner has drawn the tile after a kong, or if it was discarded by a player who had just drawn a tile
   * after a kong.
   */
  afterKong?: boolean;
  /** Set if the hand was won at the very start: by the banker with the dealt hand, or by another player. */
  first?: 'banker' | 'other';
}

/** The fan for each source of the winning tile. */
const SOURCE_FANS = { drawn: WAY.Zi_mo, discard: WAY.Ping_hu, kong: WAY.RobKong };

/** Returns the fans for the way in which a hand was won, whatever its tiles are. */
function winMethodFans({ from }: Won, { afterKong, first }: WinCircumstances): number[] {
  const fans: number[] = [SOURCE_FANS[from]];
  if (first === 'banker') fans.push(WAY.Born);
  if (first === 'other') fans.push(WAY.Lack_Born);
  if (afterKong && from === 'drawn') fans.push(WAY.Flower);
  if (afterKong && from === 'discard') fans.push(WAY.Re_Pao);
  return fans;
}

/** The full value of a win, including the way it was won. */
export function GetHuTypeCombo(won: Won, circumstances: WinCircumstances = {}): Worth | null {
  const hand = bestWorth(createWinHandInfo(won));
  if (!hand) return null;

  const wayIds = winMethodFans(won, circumstances);
  const wayFactor = multiplyFactors(wayIds.map((id) => fanOf(id)!));

  return { multiple: hand.multiple * wayFactor, fans: [...hand.fans, ...wayIds] };
}
