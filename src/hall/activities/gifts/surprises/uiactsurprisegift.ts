/*
 * Fills the window of a gift offer in `draw`, on top of a page layout that is built once when the
 * module loads. The details carry two ids that take separate paths: `goods_id` leads to the goods
 * whose icon, name and purchase are shown, and `extra_reward_id` leads to the extra items in
 * `rewardConfig`. The keys of the page, such as `giftIcon@Sprite`, name the parts that `draw` uses
 * on `this`, so both must change together.
 */
import { D } from '../../../../core/config/D.ts';
import { showItemIcon } from '../../../../services/player/showItemIcon.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { darkPanel } from '../../../../ui/kit/elements/surfaces.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { type OfferItem, offerItemsRow, showOfferItems } from '../base/offerItems.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSurpriseGift: uiactsurprisegift;
  }
}

const page = giftPage(
  { size: [960, 520], color: 'night', motif: 'rays', light: [-290, 40] },
  {
    figure: pulsingPicture('pet-wolf', { at: [-275, -24], size: [380, 355] }),
    title: offerTitle('惊喜礼包', 'night', { at: [190, 202] }),
    main: darkPanel(
      { at: [190, 106], size: [430, 104], radius: 20 },
      {
        'giftIcon@Sprite': image(null, { at: [-150, 0], size: [90, 90] }),
        'giftPrice@Label': text('', {
          at: [45, 0],
          size: [280, 60],
          fit: 'shrink',
          fontSize: 36,
          weight: 900,
          color: INK.sum,
        }),
      },
    ),
    more: text('额外再送', { at: [190, 36], fontSize: 22, weight: 700, color: INK.cream }),
    'rewardRoot@': offerItemsRow({ at: [190, -46] }),
    'btnBuy@BtnBuyComp': buyBtn({ at: [190, -178], size: [300, 86], fontSize: 32 }),
  },
);

export interface SurpriseData {
  goods_id: number;
  /** A row of `rewardConfig` whose `prop_ids` are the rows of the extra items. */
  extra_reward_id: number;
}

/** Sells one main item together with many extra ones. */
@giftWindow('hall_gifts_surprises://uiActSurpriseGift', page)
export class uiactsurprisegift extends giftFormOf(page) {
  declare currDetailData: SurpriseData;

  protected override draw({ goods_id, extra_reward_id }: SurpriseData): void {
    const goods = D.shopGoods[goods_id];
    // The icon is that of the first item in the goods; without one, the id 0 is passed. The call
    // isn't awaited, so the rest of the window is filled in meanwhile.
    void showItemIcon(this.giftIcon, contentOf(goods_id)?.[0]?.prop_id ?? 0);
    this.giftPrice.text = goods?.goods_name ?? '';

    const extraItems: OfferItem[] = [];
    // Two lookups in the same table: the row `extra_reward_id` lists ids, and each of them is
    // again a row, with a name and an icon. Ids without a row are skipped, so three ids of which
    // one is unknown give two items.
    for (const id of D.rewardConfig[extra_reward_id]?.prop_ids ?? []) {
      const reward = D.rewardConfig[id];
      if (reward) extraItems.push({ name: reward.reward_name, icon: reward.reward_icon });
    }

    showOfferItems(this.rewardRoot, extraItems);
    this.bindGoods(this.btnBuy, goods_id);
  }
}
