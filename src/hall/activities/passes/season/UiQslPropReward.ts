import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { hub } from '../../../../hub.ts';
import { PAID_TRACK } from '../../../../services/activity/passNames.ts';
import type { Reward } from '../../../../services/player/rewards/rewards.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { type MoreRewards, RewardOffer, rewardOffer } from '../offers/RewardOffer.ts';
import { sortItems } from './season.ts';
import { buyInSeason } from './seasonOffers.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiQslPropReward: UiQslPropReward;
  }
}

/** Returns what the paid track would add, or null if it adds nothing or the player can't buy it. */
function paidTrackOffer(): MoreRewards | null {
  const { qslManager } = hub;
  const { currGoodsInfo: goods, isBuy: isBought } = qslManager;
  if (!goods || isBought) return null;

  const props = qslManager.packageData_v2(qslManager.getAllCardItemInfo());
  if (!props.length) return null;

  return {
    words: `解锁${PAID_TRACK}还可获得`,
    props,
    goods,
    after: '解锁',
    buy: () => buyInSeason(goods.goods_id),
  };
}

/** Shows what the player got from the season pass, and what its paid track would add. */
@window('hall_passes://UiQslPropReward', rewardOffer)
export class UiQslPropReward extends RewardOffer {
  override reload({ props }: { props: Reward[] }): void {
    this.showRewards(sortItems(props) as Reward[], paidTrackOffer());
  }

  @listen_method(EventName.on_qsl_buy)
  on_qsl_buy(): void {
    if (this.node.active) this.hide();
  }
}
