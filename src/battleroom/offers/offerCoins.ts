import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { successOrShowRefusal } from '../../core/tools/replies.ts';
import { hub } from '../../hub.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import type { Goods } from '../model/RoleData.ts';

/** The room for which the player lacks coins, and how to continue once they have received some. */
export interface CoinSeeker {
  readonly room: number;
  /** Called when the player has received relief, which is a free gift of coins. */
  onReliefReceived(): void;
  /** Whether relief (free coins) may be offered. If absent, it may. */
  isReliefOffered?: boolean;
  /** False once the player has gone on without the offer that was requested. If absent, they still wait for it. */
  readonly isWaitingForOffer?: boolean;
}

/** The coin packs on sale: for each of them, the shop's id (`mall_ids`) and what it contains. */
interface Packs {
  mall_ids: readonly number[];
  content: readonly (readonly Goods[])[];
}

/** The index of the coin pack for each room. The two highest rooms share one. */
const PACK_BY_ROOM: Record<number, number> = { 1: 0, 2: 1, 3: 2, 4: 3, 5: 5, 6: 5 };

/**
 * Offers coins that suit the room. Players who close the offer without buying may get free coins instead, and so may
 * all players if no coins are sold.
 */
export function offerCoins(packs: Partial<Packs>, seeker: CoinSeeker): void {
  const { room, isWaitingForOffer = true } = seeker;
  if (!isWaitingForOffer) return;

  const packIndex = PACK_BY_ROOM[room]!;
  const pack = findPack(packs, packIndex);
  if (!pack) {
    void offerRelief(seeker);
    return;
  }

  showAndSetUp('uiGamebgbjgBuyTip', (form) => form.setCloseCallBack(() => void offerRelief(seeker)), pack, packIndex);
}

/** Returns the shop's id of a coin pack and the number of coins in it. Null if the pack isn't on sale. */
function findPack({ mall_ids = [], content = [] }: Partial<Packs>, index: number) {
  const goodsId = mall_ids[index]!;
  const coins = content[index]?.[0];
  const isInShop = !!D.shopGoods[goodsId];
  return coins && isInShop ? { mall_ids: goodsId, num: coins.num } : null;
}

async function offerRelief(seeker: CoinSeeker): Promise<void> {
  const { isReliefOffered = true } = seeker;
  if (!isReliefOffered || !onOffManager.getOnff('hall_bgbpc')) return;

  const relief = successOrShowRefusal(await hub.activityService.getSubsidyBgbjgNum());
  if (!relief) return;

  const isUsedUp = relief.take_subsidies_num >= relief.total_subsidies_num;
  if (isUsedUp) return;

  showAndSetUp('uiActSubsidy_bgbjg', (form) => form.setGetCB(() => seeker.onReliefReceived()), relief);
}
