/*
 * Sells tokens in a number that the player chooses. `reload` stores the goods and the starting
 * count, and from then on the stepper holds the count: its changes lead to `showCount`, which
 * recalculates the price and the list of contents. The button for the maximum only sets the
 * stepper, and the buy button passes the stored goods and the current count to `buyTokens`. Until
 * `reload` has run there are no goods, and both drawing and buying do nothing.
 */
import { D } from '../../../core/config/D.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { me } from '../../../services/player/me.ts';
import { contentOf } from '../../../services/shop/contentOf.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { group, heading, text } from '../../../ui/kit/elements/basic.ts';
import { btn, closeBtn } from '../../../ui/kit/elements/buttons.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { flag } from '../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { rewardCell } from '../../../ui/kit/elements/rewards.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { stepper } from '../../../ui/kit/elements/stepper.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';
import { priceBtn, showPrice } from '../../widgets/priceBtn.ts';
import { showReward } from '../../widgets/rewardCells.ts';
import { buyTokens } from './buyTokens.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uibuysummon: uibuysummon;
  }
}

/**
 * Used for the stepper's limit as well as the message about it, so the two stay in agreement.
 */
const MAX_TOKENS = 9999;

const itemCell = group(
  { size: [128, 150] },
  {
    'cell@': rewardCell({ at: [0, 14], side: 112 }),
    'sure@': flag('必得', 'red', { at: [-36, 66] }),
    'gift@': flag('赠送', 'jade', { at: [-36, 66] }),
    'itemName@Label': text('', { at: [0, -60], size: [126, 26], fit: 'shrink', fontSize: 20 }),
  },
);

/**
 * `listLayout` has no children here, because `showCount` fills it with one `itemCell` for each
 * item in the goods.
 */
const layout = dialog(
  { size: [720, 500], title: '购买' },
  {
    'lb_goos_name@Label': heading('', { at: [0, 148], align: 'center' }),
    'listLayout@Layout': autoLayout({ at: [0, 44], size: [10, 150], layout: { spacingX: 26 } }, {}),
    'count@Stepper': stepper({ at: [-44, -84], size: [440, 56], most: MAX_TOKENS, big: 10 }),
    'btn_add_max@': btn('最多', { at: [238, -84], size: [104, 56], color: 'paper' }),
    'btn_buy@': priceBtn({ at: [0, -180], size: [270, 74] }),
    'btn_close@': closeBtn(),
  },
);

/** Window that sells the tokens for prize draws. The player chooses how many to buy. */
@window('hall_summon://uibuysummon', layout)
export class uibuysummon extends formOf(layout) {
  /**
   * Null until the first `reload`, which is why the methods that use it check first.
   */
  private goods: GoodsRow | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    this.count.changed.on(() => this.showCount());
    this.count.refused.on(() => hub.UiToast.showToast(`最多可购买${MAX_TOKENS}`));

    UIEventListener.Get(this.btn_add_max).Click(() => this.chooseAffordableCount());
    UIEventListener.Get(this.btn_buy).Click(() => {
      // Goods and count are read at the click, so this one handler stays right after each
      // `reload`.
      if (this.goods) void buyTokens(this, this.goods, { count: this.count.value });
    });
  }

  /** Chooses as many tokens as the player can pay for with their diamonds. */
  private chooseAffordableCount(): void {
    // The fallback of 1 covers both missing goods and a price of 0, and so avoids a division by
    // zero.
    const price = this.goods?.goods_price || 1;
    // Rounds down, so 100 diamonds at a price of 30 give 3, and fewer than 30 give 0. `MAX_TOKENS`
    // isn't applied here; the stepper has it as its `most`.
    this.count.value = Math.floor(me().holy_bean / price);
  }

  override reload(goods: GoodsRow, count = 1): void {
    // Set before the count, because a change of the stepper calls `showCount`, which would
    // otherwise draw the previous goods.
    this.goods = goods;
    this.lb_goos_name.text = goods.goods_name;
    this.count.value = count;
    // Needed when the same count is set again for other goods, as the stepper may then have no
    // change to report.
    this.showCount();
  }

  /** Shows the price for the chosen number of tokens, and everything that the player gets for it. */
  private showCount(): void {
    const { goods } = this;
    if (!goods) return;

    const count = this.count.value;
    // `goods_price` is for one unit, so the button gets the total: 9 units at 30 show 270.
    showPrice(this.btn_buy, { currency: goods.currency, goods_price: goods.goods_price * count });

    // Goods without known content give an empty list, while the price above is still shown.
    const items = contentOf(goods.goods_id) ?? [];
    repeat(this.listLayout.node, itemCell, items, (node, { prop_id, prop_num }, index) => {
      const { cell, sure, gift, itemName } = fieldsOf(node, itemCell);
      // Amounts are per unit of the goods: an item that comes in twos shows 18 for a count of 9.
      showReward(cell, { prop_id, prop_num: Number(prop_num) * count });
      itemName.text = D.itemList[prop_id]?.itemName ?? '';

      // If there are several items, the last one is a gift.
      const isGift = index > 0 && index === items.length - 1;
      // Both flags sit at the same place in the cell, so exactly one may be active. With three
      // items the first two are marked as certain and the third as a gift; a single item is
      // certain.
      gift.active = isGift;
      sure.active = !isGift;
    });
  }
}
