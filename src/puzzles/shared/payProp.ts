import { watchAd } from '../../core/tools/watchAd.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { highlightGoods } from '../../services/shop/purchaseWords.ts';

/** One use of a prop (a helping item such as a hint) in a running game. */
export interface PropPayment {
  /** The goods to buy for one more use. */
  goodsId: number;
  /** Whether this game allows another use. If missing, there is no limit. */
  isAllowed?(): Promise<boolean>;
  /** Takes a prop (a helping item) from the player's bag. Returns false if that failed. */
  takeFromBag(): Promise<boolean>;
}

/** The game in which a prop is paid for. */
interface PayingGame {
  /** Locks the tiles until the returned function is called. */
  lock(): Stop;
  /**
   * Whether the prop can still be used. The game may have ended before the player confirmed the purchase, or gone on
   * before the payment arrived.
   */
  canUse(): boolean;
}

const DIALOG_TEXTS = {
  desc: `购买${highlightGoods('1个道具')}`,
  desc2: '\n充值完成后，将为您自动帮你购买当前商品。',
};

/** How the player got the prop, for analytics. */
export const GotBy = { advert: 1, bought: 2, owned: 3 } as const;

/**
 * Returns true, after showing a message, if this game allows no more uses of the prop (helping item) or if that
 * couldn't be checked.
 */
export async function isUseLimitReached(use: PropPayment): Promise<boolean> {
  if (!use.isAllowed || (await use.isAllowed())) return false;
  hub.UiToast.showToast('道具使用次数到达上限');
  return true;
}

/** Locks the game until `action` has finished, unless `action` releases the lock earlier. */
async function withLock<Answer>({ lock }: PayingGame, action: (release: Stop) => Promise<Answer>): Promise<Answer> {
  const release = lock();
  const result = await action(release);
  release();
  return result;
}

/**
 * Uses a prop (a helping item) that the player already has. Returns how the player got it, as in `GotBy`, or 0 if it
 * couldn't be used.
 */
export async function useOwnedProp(use: PropPayment, payer: PayingGame): Promise<number> {
  const isPaid = await withLock(payer, async () => !(await isUseLimitReached(use)) && use.takeFromBag());
  return isPaid ? GotBy.owned : 0;
}

/**
 * Buys a prop (a helping item) and uses it at once, even if it isn't in the bag yet. If the prop arrives too late, it
 * stays in the bag.
 */
export async function buyAndUseProp(use: PropPayment, payer: PayingGame): Promise<number> {
  const isBought = await withLock(payer, async (unlockGame) => {
    if (await isUseLimitReached(use)) return false;

    // Let the player go on once the goods are ordered, because the payment may arrive much later or never.
    const options = { window_flag: 0, words: DIALOG_TEXTS, onOrdered: unlockGame };
    const { is: outcome } = await hub.shopManager.buy(use.goodsId, options);
    return outcome === 'bought';
  });
  if (!isBought || !payer.canUse()) return 0;

  const isUsed = await withLock(payer, () => use.takeFromBag());
  return isUsed ? GotBy.bought : 0;
}

/**
 * Gives a prop (a helping item) in return for watching an advertisement. Players who are streaming live don't have to
 * watch it.
 */
export function earnByAdvert(
  scene: number,
  owner: { isValid: boolean },
  onEarned: () => void,
  onMissed: () => void = () => {},
): void {
  if (hub.liveHelper.isLiveing) {
    hub.UiToast.showToast('直播期间已为您跳过广告');
    onEarned();
  } else {
    watchAd(scene, onEarned, { owner, onMissed });
  }
}
