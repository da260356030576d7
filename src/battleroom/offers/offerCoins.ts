import { D } from '../../core/config/D.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { hub } from '../../hub.ts';
import { doneOrTold } from '../../services/shared/replies.ts';
import type { Goods } from '../model/RoleData.ts';

/** Who lacks coins for a room. */
export interface CoinSeeker {
  readonly room: number;
  /** He has got relief. */
  goOn(): void;
  /** Whether it is offered to him at all; yes, unless false. */
  isReliefOffered?: boolean;
}

/** What is sold for each room. */
interface Packs {
  mall_ids: readonly number[];
  content: readonly (readonly Goods[])[];
}

/** The place of a room's pack: the two highest share one. */
const packOf = (room: number): number => (room === 5 ? 5 : room - 1);

/** Offers the coins that suit the room; who does without may get some for nothing. */
export function offerCoins({ mall_ids = [], content = [] }: Partial<Packs>, seeker: CoinSeeker): void {
  const at = packOf(seeker.room);
  const [pack] = content[at] ?? [];
  // What the shop doesn't have can't be bought.
  if (!pack || !D.shopGoods[mall_ids[at]!]) return;
  hub.uiManager.getUiFrm('uiGamebgbjgBuyTip', (form) => {
    form.show({ ...pack, mall_ids: mall_ids[at]! }, at);
    form.setCloseCallBack(() => void offerRelief(seeker));
  });
}

async function offerRelief(seeker: CoinSeeker): Promise<void> {
  if (!onOffManager.getOnff('hall_bgbpc') || seeker.isReliefOffered === false) return;
  const count = doneOrTold(await hub.activityService.getSubsidyBgbjgNum());
  if (!count || count.take_subsidies_num >= count.total_subsidies_num) return;
  hub.uiManager.getUiFrm('uiActSubsidy_bgbjg', (form) => {
    form.show(count);
    form.setGetCB(() => seeker.goOn());
  });
}
