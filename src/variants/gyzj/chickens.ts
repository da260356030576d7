import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';

/** Flag of a tile that counts as a chicken (bonus tile). */
export const CHICKEN = 13;
/** A kind of chicken (bonus tile) that a player has, in the message at the end of a hand. */
export type CountedChicken = MessageOf<typeof messages.CHICKEN_RESULT>['otherData'][number]['jipaiData'][number];

/** The two tiles that are always chickens (bonus tiles): the 1 of bamboo, and the 8 of dots, called black-boned. */
export const [PLAIN, BLACK] = [10, 39];
/** The 1 of dots, which is wild in some rooms. */
export const WILD_TILE = 32;

/**
 * Counts the chickens (1 of bamboo, a bonus tile) that a player was the first to discard: as `claimed` if another
 * player has claimed the tile, otherwise as `charged`. The other two fields count black-boned chickens (8 of dots) in
 * the same way.
 */
export interface ChickenCounts {
  charged: number;
  claimed: number;
  blackCharged: number;
  blackClaimed: number;
}
export const noChickens = (): ChickenCounts => ({ charged: 0, claimed: 0, blackCharged: 0, blackClaimed: 0 });

/** Values of `jipaiFlg` in `FIRST_CHICKEN`: a chicken (bonus tile) was discarded, or another player has claimed it. */
export const [CHARGED, CLAIMED] = [1, 2];
/** How long the hen runs across the table, in seconds. */
export const HEN_RUN_SECONDS = 1.6;

/**
 * Counts a chicken (bonus tile) that the player was the first to discard. Once another player claims it, it counts as
 * claimed instead of charged.
 */
export function countChicken(
  counts: ChickenCounts,
  { jipaiFlg, isWugu }: Pick<MessageOf<typeof messages.FIRST_CHICKEN>, 'jipaiFlg' | 'isWugu'>,
): void {
  const isBlack = !!isWugu;

  if (jipaiFlg === CHARGED) counts[isBlack ? 'blackCharged' : 'charged']++;

  if (jipaiFlg === CLAIMED) {
    counts[isBlack ? 'blackClaimed' : 'claimed']++;
    subtractCharged(counts, isBlack);
  }
}

/** Subtracts one of the chickens (bonus tiles) that the player was the first to discard and that nobody has claimed. */
export function subtractCharged(counts: ChickenCounts, isBlack: boolean): void {
  const kind = isBlack ? 'blackCharged' : 'charged';
  if (counts[kind] > 0) counts[kind]--;
}

/** Flag of a chicken (bonus tile) that was turned up at the end of the hand although it always is one. */
export const GOLDEN_FLAG = 2;
/** Names of special chickens (bonus tiles), by flag. */
const SPECIAL_NAMES: Record<number, string | undefined> = {
  4: '冲锋鸡',
  5: '金冲锋鸡',
  6: '乌骨冲锋鸡',
  7: '金乌骨冲锋鸡',
  8: '责任鸡',
  9: '金责任鸡',
  10: '乌骨责任鸡',
  12: '金乌骨责任鸡',
};
const NAMES: Record<number, string | undefined> = { [PLAIN]: '常鸡', [BLACK]: '乌骨鸡' };
const GOLDEN_NAMES: Record<number, string | undefined> = { [PLAIN]: '金鸡', [BLACK]: '金乌骨鸡' };

/** Returns the name under which a chicken (bonus tile) is listed in the final count. */
export function chickenName(
  { paiflg, paiVal }: Pick<CountedChicken, 'paiflg' | 'paiVal'>,
  hasWildTile = false,
): string {
  const specialName = SPECIAL_NAMES[paiflg];
  if (specialName) return specialName;

  const isGolden = paiflg === GOLDEN_FLAG;
  const tileName = isGolden ? GOLDEN_NAMES[paiVal] : NAMES[paiVal];
  if (tileName) return tileName;

  const isWildTile = hasWildTile && paiVal === WILD_TILE;
  return isWildTile ? '赖子鸡' : '翻鸡';
}
