import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';
import { WILD } from './rule.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** Flag of a tile that counts as a chicken. */
export const CHICKEN = 13;
/** The two tiles that are always chickens: the 1 of bamboo, and the 8 of dots, called black-boned. */
export const [PLAIN, BLACK] = [10, 39];

/**
 * First chickens that a seat has discarded: `charged` until another player claims them, then `claimed`. Black-boned
 * ones are counted separately.
 */
export interface Shown {
  charged: number;
  claimed: number;
  blackCharged: number;
  blackClaimed: number;
}
export const nothingShown = (): Shown => ({ charged: 0, claimed: 0, blackCharged: 0, blackClaimed: 0 });

/** Values of `jipaiFlg` in message 312. */
export const [CHARGED, CLAIMED] = [1, 2];
/** How long the hen runs across the table, in seconds. */
export const HEN_RUNS = 1.6;

export function countChicken(shown: Shown, { jipaiFlg, isWugu }: Pick<Message<312>, 'jipaiFlg' | 'isWugu'>): void {
  const [charged, claimed] = isWugu ? (['blackCharged', 'blackClaimed'] as const) : (['charged', 'claimed'] as const);
  if (jipaiFlg === CHARGED) shown[charged]++;
  if (jipaiFlg !== CLAIMED) return;
  shown[claimed]++;
  if (shown[charged]) shown[charged]--;
}

/** Subtracts one of the chickens that the player was the first to discard: it no longer counts. */
export function loseChicken(shown: Shown, isBlack: boolean): void {
  const charged = isBlack ? 'blackCharged' : 'charged';
  if (shown[charged]) shown[charged]--;
}

const GOLDEN = 2;
/** Names of special chickens, by flag. */
const SPECIAL: Record<number, string | undefined> = {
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

/** Returns the name under which a chicken is listed in the final count. */
export function nameOf(
  { paiflg, paiVal }: Pick<Message<310>['otherData'][number]['jipaiData'][number], 'paiflg' | 'paiVal'>,
  hasWild = false,
): string {
  const own = paiflg === GOLDEN ? GOLDEN_NAMES[paiVal] : NAMES[paiVal];
  return SPECIAL[paiflg] ?? own ?? (hasWild && paiVal === WILD ? '赖子鸡' : '翻鸡');
}
