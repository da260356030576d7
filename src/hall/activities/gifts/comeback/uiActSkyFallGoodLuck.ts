/*
 * Builds a gift window with two lines of text, a row of items, a button that leaves and a button
 * that gets the goods. The details carry only a goods id and the texts, so `draw` looks up the
 * contents with `contentOf` and the currency in the shop table. The currency decides whether the
 * buy button also receives a claim action. `page` holds the layout, and the class reads its
 * elements as fields.
 */
import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import type { Node } from '../../../../engine/Node.ts';
import { AdSceneType } from '../../../../net/commercials/AdSceneType.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { image, rich, text } from '../../../../ui/kit/elements/basic.ts';
import { btn } from '../../../../ui/kit/elements/buttons.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { EarnedBy, giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { offerItem, offerItemsRow, showOfferItems } from '../base/offerItems.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSkyFallGoodLuck: uiActSkyFallGoodLuck;
  }
}

/**
 * The part of a key before `@` is the field name in the class below, such as `info` for
 * `info@Label`. The texts start empty because `draw` fills them.
 */
const page = giftPage(
  { size: [760, 560], color: 'sea', motif: 'clouds', light: [0, 170] },
  {
    branch: image('art://scene-branch', { at: [-250, 190], size: [220, 150] }),
    figure: pulsingPicture('menu-lucky-bag', { at: [0, 172], size: [190, 190] }),
    title: offerTitle('天降好运', 'sea', { at: [0, 54] }),
    'info@Label': text('', { at: [0, 4], size: [640, 34], fit: 'shrink', fontSize: 24, color: INK.cream }),
    'reward_content@': offerItemsRow({ at: [0, -78] }),
    'desc@RichText': rich('', { at: [0, -162], fontSize: 20, color: INK.cream }),
    'btn_continueGame@': btn('继续游戏', { at: [-160, -226], size: [260, 76], color: 'jade' }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [160, -226], size: [260, 76], fontSize: 30 }),
  },
);

export interface Luck {
  shop_id: number;
  desc_1?: string;
  desc_2?: string;
}

/** What the player does to get goods that cost no money, by the currency of the goods. */
const EARNED_BY: Record<number, number> = {
  [ShopCurrency.ad]: EarnedBy.ADVERT,
  [ShopCurrency.share]: EarnedBy.SHARE,
};

/** Offers the player a small pack of items after some of the hands that they play. */
@giftWindow('hall_gifts_comeback://uiActSkyFallGoodLuck', page)
export class uiActSkyFallGoodLuck extends giftFormOf(page) {
  declare currDetailData: Luck;

  /**
   * Binds the click apart from `draw`, so filling the window again leaves the handler as it is.
   */
  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.btn_continueGame).Click(() => this.leave());
  }

  protected override draw({ shop_id, desc_1 = '', desc_2 = '' }: Luck): void {
    this.info.text = desc_1;
    this.desc.text = desc_2;
    // Goods without known contents give an empty list, and the row is then filled with no items.
    const props = contentOf(shop_id) ?? [];
    const items = props.map(({ prop_id: id, prop_num }) => offerItem(id, `x${formatItemNum(id, prop_num)}`));
    showOfferItems(this.reward_content, items);

    // Goods that cost no money are granted by a claim after the player has watched an advertisement or shared.
    const earnedBy = EARNED_BY[D.shopGoods[shop_id]?.currency ?? 0];
    // A currency without an entry in `EARNED_BY` leaves `grant` undefined, and so does a goods id
    // that is missing from the shop table, which is looked up as currency 0.
    const grant = earnedBy ? this.claimAction({ clearing_pay_type: earnedBy }) : undefined;
    // `offerTexts` is keyed by the same currencies as `EARNED_BY`, so another currency that is
    // earned without money needs an entry in both.
    this.bindGoods(this.btn_buy, shop_id, {
      btnStr: '购买',
      offerTexts: { [ShopCurrency.ad]: '视频获得', [ShopCurrency.share]: '分享获得' },
      adSceneType: AdSceneType.ad_8,
      sharePoint: SharePointType.type_21,
      grant,
    });
  }
}
