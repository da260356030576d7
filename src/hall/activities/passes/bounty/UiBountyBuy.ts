/*
 * Turns the configuration of the current season into an offer for `OfferForm`: the rewards in two
 * lists, and the id of the goods to sell. Tapping to buy only starts the purchase. The window
 * stays open until `on_bounty_buy` reports it.
 */
import { listen_method } from '../../../../core/events/EventHelper.ts';
import { EventName } from '../../../../core/events/EventName.ts';
import { hub } from '../../../../hub.ts';
import { window } from '../../../../ui/forms/UI_CONFIG.ts';
import { type Offer, OfferForm, offerLayout } from '../offers/OfferForm.ts';
import { nonEmptyProps } from './bounty.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    UiBountyBuy: UiBountyBuy;
  }
}

/** Sells the season's card, which unlocks the paid rewards of the bounty pass. */
@window('hall_passes://UiBountyBuy', offerLayout({ title: '解锁赏金令', captions: ['升级可得', '立即获得'] }))
export class UiBountyBuy extends OfferForm {
  protected offer(): Offer | null {
    const { currSeasonConfig: season, currGoodsInfo: goods } = hub.bountyManager;
    // Without a season there is no offer at all, whereas missing goods still give one, with
    // `goods` undefined.
    if (!season) return null;

    const levelRewards = nonEmptyProps(season.reward_show1, season.reward_num1);
    const immediateRewards = nonEmptyProps(season.reward_show2, season.reward_num2);
    return { lists: [levelRewards, immediateRewards], goods: goods?.goods_id };
  }

  protected override buy(): void {
    void hub.bountyManager.buyCard();
  }

  @listen_method(EventName.on_bounty_buy)
  on_bounty_buy(): void {
    if (this.node.active) this.hide();
  }
}
