import { D } from '../../../../core/config/D.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { type Reward, reaward_convert } from '../../../../services/player/rewards/rewards.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { RewardOffer, rewardOffer } from '../offers/RewardOffer.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBountyRewards: UiBountyRewards;
  }
}

interface BagOffer {
  /** The contents of the free bag, and those of all paid bags. */
  props: Reward[];
  props_all: Prop[];
  /** The id of the goods that unlock the paid bags. */
  goods: number;
  buy(): void;
}

/** Places the tip with an item's description below the item. */
const TIP_LAYOUT = { alignMode: 3, Offset: { x: 0, y: 0, z: 0 } };
/** Coins fly out behind the rewards, whatever these are. */
const EFFECT = 'ab_effect://effect_gold';

/** Shows what was in the free bag of a day, and what the paid bags would add. */
@window('hall_passes://UiBountyRewards', rewardOffer)
export class UiBountyRewards extends RewardOffer {
  override reload({ props, props_all, goods: id, buy }: BagOffer): void {
    const rewards = reaward_convert(props).map((reward) => ({ ...reward, extra: TIP_LAYOUT }));
    const goods = D.shopGoods[id];
    if (!goods) {
      this.showRewards(rewards, null, EFFECT);
      return;
    }

    const offer = {
      words: '解锁还可获得',
      props: reaward_convert(props_all),
      goods,
      after: '立即解锁',
      buy: () => {
        this.hide();
        buy();
      },
    };
    this.showRewards(rewards, offer, EFFECT);
  }
}
