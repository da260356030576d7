/*
 * Sells one pack of goods. `draw` first looks up the goods and closes the window if there are
 * none; otherwise it sets the discount flag and the buy button at once. The contents come from an
 * asynchronous call, so `showContent` adds them later, and only if the opening that asked for them
 * is still the current one.
 */
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import { hub } from '../../../../hub.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { soldGoods } from '../../base/soldGoods.ts';
import { fadeInOneByOne } from '../base/fadeInOneByOne.ts';
import { giftFormOf, type SinglePack } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { type OfferItem, offerItem, offerItemsRow, showOfferItems } from '../base/offerItems.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActC10NewGift: uiActC10NewGift;
  }
}

const page = giftPage(
  { size: [900, 500], color: 'lake', motif: 'squares', light: [-250, 0] },
  {
    figure: pulsingPicture('game-ten', { at: [-250, -6], size: [370, 315] }),
    title: offerTitle('凑十新手礼', 'lake', { at: [185, 186] }),
    hint: text('新手闯关，好帮手都在这里', { at: [185, 122], fontSize: 24, weight: 700, color: INK.cream }),
    'rewards@': offerItemsRow({ at: [185, 16] }),
    'discountComp@DiscountComp': discountFlag({ at: [-438, 170] }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [185, -146], size: [300, 88], fontSize: 34 }),
  },
);

/** Sells items that help players who are new to the make-ten game. */
@giftWindow('hall_gifts_ten://uiActC10NewGift', page)
export class uiActC10NewGift extends giftFormOf(page) {
  declare currDetailData: SinglePack;

  protected override draw({ shop_id = 0 }: SinglePack): void {
    const goods = soldGoods(shop_id);
    // This check comes before anything is filled in, because the flag and the button below both
    // need the goods.
    if (!goods) {
      this.closeWithoutOffer();
      return;
    }

    this.discountComp.setData(goods);
    this.bindGoods(this.btn_buy, shop_id, { btnStr: '购买', tips: goods.goods_info });
    void this.showContent(shop_id);
  }

  private async showContent(goodsId: number): Promise<void> {
    // Taken before the `await`, because the window may be closed or opened anew while the reply is
    // on its way. Without the check that follows, late items would appear in an offer they don't
    // belong to.
    const isCurrent = this.trackOpening();
    const props = await hub.shopService.getRewardByGoodsId(goodsId);
    if (!isCurrent()) return;
    showOfferItems(this.rewards, props.map(toOfferItem), 1.3);
    // Runs after `showOfferItems`, so that the children to fade in are those of this offer.
    fadeInOneByOne(this.rewards.children);
  }
}

/**
 * An amount is written only if it is above 1: a single item gets an empty text, while 5 of them
 * get `x` and the formatted number.
 */
const toOfferItem = ({ prop_id: id, prop_num }: Prop): OfferItem =>
  offerItem(id, Number(prop_num) > 1 ? `x${formatItemNum(id, prop_num)}` : '');
