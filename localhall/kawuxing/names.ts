import { suitOf } from '../../src/table/board/Board.ts';
import { countsOf } from '../../src/table/rules/blocks.ts';
import { isWin, withoutTile } from '../../src/table/rules/hand.ts';
import type { Kind, WonHand } from '../../src/table/rules/kinds.ts';

export const DRAGONS = [5, 6, 7];
const FIVES = [14, 36];

/** A won hand. The last tile in `hand` is the winning one. */
interface Won extends Pick<WonHand, 'hand' | 'melds' | 'afterKong' | 'robbedKong'> {
  /** Whether the winning tile was discarded by a player who had just made a kong. */
  afterTheirKong?: boolean;
}

/** The patterns of a won hand, the most valuable first. */
export function namesOf({ hand, melds, ...how }: Won): Kind[] {
  const last = hand.at(-1)!;
  const counts = countsOf(hand);
  const allCounts = countsOf([...hand, ...melds.flatMap(({ values }) => values)]);
  const heldCounts = [...counts].filter((count) => count > 0);
  const dragons = DRAGONS.map((value) => allCounts[value]!);
  const triplets = dragons.filter((count) => count >= 3).length;
  const suits = new Set([...allCounts].flatMap((count, value) => (count ? [suitOf(value)] : [])));
  const isSevenPairs = hand.length === 14 && heldCounts.every((count) => count % 2 === 0);
  const fours = heldCounts.filter((count) => count >= 4).length;
  const isSingle = hand.length === 2;
  const isTriplets =
    heldCounts.every((count) => count === 2 || count === 3) && heldCounts.filter((n) => n === 2).length === 1;
  const lastCount = allCounts[last]!;
  const isOpen = lastCount > counts[last]!;
  const kinds: (Kind | false)[] = [
    triplets === 3 && { name: '大三元', times: 8 },
    isSevenPairs && { name: `${['', '龙', '双龙', '三龙'][fours]}七对`, times: 4 * 2 ** fours },
    suits.size === 1 && !suits.has(0) && { name: '清一色', times: 4 },
    triplets === 2 && dragons.includes(2) && { name: '小三元', times: 4 },
    isSingle && { name: '手抓一', times: 4 },
    !isSevenPairs &&
      lastCount >= 4 && {
        name: `${isOpen ? '明' : '暗'}${'四五六'[lastCount - 4]}归`,
        times: 2 ** (lastCount - (isOpen ? 3 : 2)),
      },
    !isSevenPairs && !isSingle && isTriplets && { name: '碰碰胡', times: 2 },
    !isSevenPairs && FIVES.includes(last) && isMiddle(hand, last) && { name: '卡五星', times: 2 },
    !!how.afterKong && { name: '杠上开', times: 2 },
    !!how.afterTheirKong && { name: '杠上炮', times: 2 },
    !!how.robbedKong && { name: '抢杠', times: 2 },
  ];
  const names = kinds.filter((kind) => !!kind);
  return names.length ? names : [{ name: '平胡', times: 1 }];
}

/** Whether the hand wins with this five in the middle of a run. */
function isMiddle(hand: readonly number[], five: number): boolean {
  const run = [five - 1, five, five + 1];
  if (!run.every((value) => hand.includes(value))) return false;
  return isWin(
    run.reduce<readonly number[]>((rest, value) => withoutTile(rest, value), hand),
    { sevenPairs: false },
  );
}
