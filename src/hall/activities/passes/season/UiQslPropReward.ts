import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { hub } from '../../../../hub.ts';
import { PAID_TRACK } from '../../../../services/activity/passNames.ts';
import type { Reward } from '../../../../services/player/rewards/rewards.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { RewardOffer, rewardOffer } from '../offers/RewardOffer.ts';
import { sortItems } from './season.ts';
import { buyInSeason } from './seasonOffers.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiQslPropReward: UiQslPropReward;
  }
}

/** Shows what the player got from the season pass, and what its paid track would add. */
@window('hall_passes://UiQslPropReward', rewardOffer)
export class UiQslPropReward extends RewardOffer {
  override reload({ props }: { props: Reward[] }): void {
    const { qslManager } = hub;
    const { currGoodsInfo: goods, isBuy } = qslManager;
    const rewards = sortItems(props) as Reward[];
    const paidRewards = qslManager.packageData_v2(qslManager.getAllCardItemInfo());

    const canOffer = !isBuy && paidRewards.length > 0;
    if (!goods || !canOffer) {
      this.showRewards(rewards, null);
      return;
    }

    this.showRewards(rewards, {
      words: `解锁${PAID_TRACK}还可获得`,
      props: paidRewards,
      goods,
      after: '解锁',
      buy: () => buyInSeason(goods.goods_id),
    });
  }

  @listen_method(EventName.on_qsl_buy)
  on_qsl_buy(): void {
    if (this.node.active) this.hide();
  }
}
