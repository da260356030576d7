import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { successOrShowRefusal } from '../../core/tools/replies.ts';
import { hub } from '../../hub.ts';
import type { Goods } from '../model/RoleData.ts';

/** Describes the room for which the player lacks coins, and how to continue once they have received some. */
export interface CoinSeeker {
  readonly room: number;
  /** Called when the player has received relief, which is a free gift of coins. */
  onReliefReceived(): void;
  /** Whether relief may be offered. If absent, it is. */
  isReliefOffered?: boolean;
}

/** The coin packs on sale for the rooms: the shop goods, and the contents of each pack. */
interface Packs {
  mall_ids: readonly number[];
  content: readonly (readonly Goods[])[];
}

/** Returns the index of the coin pack for a room. The two highest rooms share one. */
const packIndex = (room: number): number => (room === 5 ? 5 : room - 1);

/** Offers coins that suit the room. Players who close the offer without buying may get relief for free. */
export function offerCoins({ mall_ids = [], content = [] }: Partial<Packs>, seeker: CoinSeeker): void {
  const index = packIndex(seeker.room);
  const [pack] = content[index] ?? [];
  // Goods that the shop doesn't have can't be bought.
  if (!pack || !D.shopGoods[mall_ids[index]!]) return;
  hub.uiManager.getUiFrm('uiGamebgbjgBuyTip', (form) => {
    form.show({ ...pack, mall_ids: mall_ids[index]! }, index);
    form.setCloseCallBack(() => void offerRelief(seeker));
  });
}

async function offerRelief(seeker: CoinSeeker): Promise<void> {
  if (!onOffManager.getOnff('hall_bgbpc') || seeker.isReliefOffered === false) return;
  const subsidyInfo = successOrShowRefusal(await hub.activityService.getSubsidyBgbjgNum());
  if (!subsidyInfo || subsidyInfo.take_subsidies_num >= subsidyInfo.total_subsidies_num) return;
  hub.uiManager.getUiFrm('uiActSubsidy_bgbjg', (form) => {
    form.show(subsidyInfo);
    form.setGetCB(() => seeker.onReliefReceived());
  });
}
