import { watchAd } from '../../core/tools/watchAd.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { boughtText } from '../../services/shop/purchaseWords.ts';

/** One use of a prop in a running game. */
export interface PropUse {
  /** The goods that bring one more. */
  goods: number;
  /** Whether this game allows it, where only the server knows. */
  isAllowed?(): Promise<boolean>;
  /** Takes one from the bag; false when that failed. */
  spend(): Promise<boolean>;
}

/** The game in which a prop is paid for. */
interface Payer {
  /** Keeps the player from the tiles until the answer is called. */
  hold(): Stop;
  /** Whether the prop is still of use: the game may have ended behind the question, or gone on before money came. */
  canUse(): boolean;
}

const WORDS = {
  desc: `购买${boughtText('1个道具')}`,
  desc2: '\n充值完成后，将为您自动帮你购买当前商品。',
};

/** How the player got it, as the analytics counts. */
export const GotBy = { advert: 1, bought: 2, owned: 3 } as const;

/** Whether this game allows no more, which the player is told. */
export async function isTooMuch(use: PropUse): Promise<boolean> {
  if (!use.isAllowed || (await use.isAllowed())) return false;
  hub.UiToast.showToast('道具使用次数到达上限');
  return true;
}

/** The game waits for the answer, unless it is released before. */
async function held<Answer>({ hold }: Payer, ask: (release: Stop) => Promise<Answer>): Promise<Answer> {
  const release = hold();
  const answer = await ask(release);
  release();
  return answer;
}

/** Takes one that the player has. Gives how it was paid, 0 when it wasn't. */
export async function payOwned(use: PropUse, payer: Payer): Promise<number> {
  const isPaid = await held(payer, async () => !(await isTooMuch(use)) && use.spend());
  return isPaid ? GotBy.owned : 0;
}

/** Buys one and takes it at once, whether it shows in the bag yet or not. What comes too late stays there. */
export async function payBought(use: PropUse, payer: Payer): Promise<number> {
  const isBought = await held(payer, async (release) => {
    if (await isTooMuch(use)) return false;
    // Money may come much later or never: the player goes on without it.
    const { is } = await hub.shopManager.buy(use.goods, { window_flag: 0, words: WORDS, ordered: release });
    return is === 'bought';
  });
  return isBought && payer.canUse() && (await held(payer, () => use.spend())) ? GotBy.bought : 0;
}

/** By an advertisement; who streams live is spared it. */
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
