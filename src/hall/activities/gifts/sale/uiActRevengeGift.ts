/*
 * Shows a window that sells one entry of the goods table, with its contents, discount, purchases
 * left and a buy button. `draw` receives the details of the offer, looks up the goods by
 * `goods_id` and fills the fields that `page` declares. It hands `showItem` to `repeat`, which
 * fills a cell for each item of the contents. Buying, sharing and closing at the end time are left
 * to methods of the base that `giftFormOf` makes from the page.
 */
import { D } from '../../../../core/config/D.ts';
import { ActiveType } from '../../../../core/constants/ActiveType.ts';
import { formatItemNum } from '../../../../core/tools/numbers.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { SharePointType } from '../../../../net/share/SharePointType.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { group, text } from '../../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { showItemTip } from '../../../widgets/itemTip.ts';
import { showReward } from '../../../widgets/rewardCells.ts';
import { giftFormOf, rushText } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { type LimitedGoods, purchasesLeftText } from '../base/limitText.ts';
import { offerClock } from '../base/offerClock.ts';

/**
 * Merges an entry into the shared `Forms` interface, so that the window's name is known to the
 * type checker together with its class. This has no effect at run time.
 */
declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActRevengeGift: uiActRevengeGift;
  }
}

/**
 * Positions count from the centre. The picture covers y from -32 to 72 and the label from -69 to
 * -39, so both fit into the height of 150 without touching.
 */
const itemCell = group(
  { size: [126, 150] },
  {
    'cell@': rewardCell({ at: [0, 20], side: 104 }),
    'name@Label': text('', {
      at: [0, -54],
      size: [126, 30],
      fit: 'shrink',
      fontSize: 20,
      weight: 700,
      color: INK.cream,
    }),
  },
);

/**
 * The part of a key before the `@` is the field that the class uses, and the part after it is the
 * component: `countbg@Label` becomes `this.countbg`, whose `text` can be set. Renaming a key
 * therefore means changing the code that reads it.
 */
const page = giftPage(
  { size: [880, 490], color: 'copper', motif: 'clouds', light: [235, -10] },
  {
    figure: pulsingPicture('pet-cat', { at: [232, -24], size: [410, 383] }),
    title: offerTitle('反击礼包', 'copper', { at: [-190, 176] }),
    clock: offerClock({ at: [232, 198], size: [190, 38] }),
    'reward_content@': autoLayout({ at: [-190, 36], layout: { spacingX: 10, room: 470 } }, {}),
    'discountBg@DiscountComp': discountFlag({ at: [-440, 140] }),
    'countbg@Label': text('', { at: [-190, -80], fontSize: 24, weight: 700, color: INK.cream }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [-190, -160], size: [300, 90], fontSize: 32 }),
  },
);

export interface RevengeOffer extends Partial<LimitedGoods> {
  gift_bag_end_time?: number;
  /** 1 if the window should open automatically when the player enters the town. */
  is_first_trigger?: number;
}

/** Sells help to players who want to take revenge in the town. */
@giftWindow('hall_gifts_sale://uiActRevengeGift', page)
export class uiActRevengeGift extends giftFormOf(page) {
  /**
   * `declare` narrows the type of the inherited field without creating a new one, which could
   * overwrite the value that the base has stored.
   */
  declare currDetailData: RevengeOffer;

  protected override draw(data: RevengeOffer): void {
    // Absent fields count as 0, so incomplete details can still be drawn.
    const { goods_id = 0, total_buy_count: total = 0, remain_buy_count: left = 0, gift_bag_end_time: end = 0 } = data;
    const goods = D.shopGoods[goods_id];

    // The total decides whether there is a text, not the number left: with a total of 3 and 0
    // left, the label is still filled.
    this.countbg.text = total > 0 ? purchasesLeftText(left, total, goods?.limit_type) : '';
    this.discountBg.setData(goods ?? { discount: '' });

    const content = contentOf(goods_id) ?? [];
    repeat(this.reward_content, itemCell, content, showItem);

    // `currActiveData` must be set before the window is drawn; the `!` only silences the type
    // checker.
    const { act_id } = this.currActiveData!;
    this.bindGoods(this.btn_buy, goods_id, {
      btnStr: rushText(goods_id),
      // Invitations carry the type of another activity, the one that sells a pack of coins for a limited time.
      share: { point: SharePointType.type_17, activity: { act_id, act_type: ActiveType.ActTypeAirddropGift } },
    });
    // `this.left` is a field of the form and has nothing to do with the local `left`, which counts
    // purchases.
    this.closeAtEnd(this.left, end);
  }
}

function showItem(node: Node, prop: Prop): void {
  const { cell, name } = fieldsOf(node, itemCell);
  // An item that isn't in the table gets no unit and no name, so its label shows just the number.
  const { itemUnit = '', itemName = '' } = D.itemList[prop.prop_id] ?? {};
  showReward(cell, prop);
  name.text = formatItemNum(prop.prop_id, prop.prop_num) + itemUnit + itemName;
  UIEventListener.Get(cell).Click(() => showItemTip(prop.prop_id, cell));
}
