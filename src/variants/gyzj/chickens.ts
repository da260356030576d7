import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import type { messages } from './messages.ts';
import { WILD } from './rule.ts';

type Message<Id> = MessageOf<typeof messages, Id>;

/** Flag of a tile that counts as a chicken. */
export const CHICKEN = 13;
/** One of bamboo, and eight of dots, which is black-boned. */
export const [PLAIN, BLACK] = [10, 39];

/** What a seat has put out first of its kind, and what of that another has claimed. */
export interface Shown {
  charged: number;
  claimed: number;
  blackCharged: number;
  blackClaimed: number;
}
export const nothingShown = (): Shown => ({ charged: 0, claimed: 0, blackCharged: 0, blackClaimed: 0 });

/** Of message 312. */
export const [CHARGED, CLAIMED] = [1, 2];
/** Seconds for which a hen tells it. */
export const HEN_RUNS = 1.6;

export function countChicken(shown: Shown, { jipaiFlg, isWugu }: Pick<Message<312>, 'jipaiFlg' | 'isWugu'>): void {
  const [charged, claimed] = isWugu ? (['blackCharged', 'blackClaimed'] as const) : (['charged', 'claimed'] as const);
  if (jipaiFlg === CHARGED) shown[charged]++;
  if (jipaiFlg !== CLAIMED) return;
  shown[claimed]++;
  if (shown[charged]) shown[charged]--;
}

/** Somebody isn't charged any more for a chicken that he has put out. */
export function loseChicken(shown: Shown, isBlack: boolean): void {
  const charged = isBlack ? 'blackCharged' : 'charged';
  if (shown[charged]) shown[charged]--;
}

const GOLDEN = 2;
/** By flag. */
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

/** What a chicken is called when they are counted. */
export function nameOf(
  { paiflg, paiVal }: Pick<Message<310>['otherData'][number]['jipaiData'][number], 'paiflg' | 'paiVal'>,
  hasWild = false,
): string {
  const own = paiflg === GOLDEN ? GOLDEN_NAMES[paiVal] : NAMES[paiVal];
  return SPECIAL[paiflg] ?? own ?? (hasWild && paiVal === WILD ? '赖子鸡' : '翻鸡');
}
