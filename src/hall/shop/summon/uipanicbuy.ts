/*
 * Asks the player to confirm buying a number of one goods row with diamonds. The opener passes the
 * row and the count to `reload`, which keeps them in `purchase` and draws the question, the cost
 * and the goods received. The buy button reads the same stored pair later, so the purchase request
 * uses the count that the question named.
 */
import type { Node } from '../../../engine/Node.ts';
import { DIAMONDS } from '../../../services/player/items.ts';
import { contentOf } from '../../../services/shop/contentOf.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import { image, rich } from '../../../ui/kit/elements/basic.ts';
import { btn } from '../../../ui/kit/elements/buttons.ts';
import { closeOnTap } from '../../../ui/kit/elements/closeOnTap.ts';
import { dialog } from '../../../ui/kit/elements/dialog.ts';
import { rewardCell } from '../../../ui/kit/elements/rewards.ts';
import { INK } from '../../../ui/kit/palette.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';
import { showReward } from '../../widgets/rewardCells.ts';
import { buyTokens } from './buyTokens.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uipanicbuy: uipanicbuy;
  }
}

const layout = dialog(
  { size: [620, 430], title: '道具不足' },
  {
    'words@RichText': rich('', { at: [0, 104], fontSize: 24 }),
    'front@': rewardCell({ at: [-126, 4], side: 128 }),
    arrow: image('art://glyph-arrow-right', { at: [0, 4], size: [56, 56], color: INK.second }),
    'back@': rewardCell({ at: [126, 4], side: 128 }),
    'btnCancel@': closeOnTap(btn('取消', { at: [-136, -142], size: [220, 70], color: 'jade' })),
    'btnSure@': btn('购买', { at: [136, -142], size: [220, 70] }),
  },
);

/** Sells exactly the number of tokens that the player lacks for a prize draw. */
@window('hall_summon://uipanicbuy', layout)
export class uipanicbuy extends formOf(layout) {
  /**
   * Null until the first `reload`; `buy` does nothing in that state. Each later `reload` replaces
   * the pair as a whole, so goods and count stay matched.
   */
  private purchase: { goods: GoodsRow; count: number } | null = null;

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;
    UIEventListener.Get(this.btnSure).Click(() => this.buy(), AudioName.btnclose);
  }

  /** The window itself is the question whether to buy, so the player isn't asked again. */
  private buy(): void {
    if (!this.purchase) return;
    const { goods, count } = this.purchase;
    void buyTokens(this, goods, { count, isAgreed: true });
  }

  override reload(goods: GoodsRow, count = 1): void {
    this.purchase = { goods, count };

    // With a price of 10 and a count of 3, both the sentence and the left cell show 30 diamonds.
    const cost = goods.goods_price * count;
    const costText = `<color=${INK.warning}>${cost}钻石</color>`;
    this.words.text = `用${costText}购买${count}个${goods.goods_name}？`;
    showReward(this.front, { prop_id: DIAMONDS, prop_num: cost });

    // Only the first item of the content is shown. If there is no content, the right cell is
    // hidden, but the question and the cost remain.
    const [item] = contentOf(goods.goods_id) ?? [];
    this.back.active = !!item;
    // Works on a copy, so the content entry itself keeps its amount for a single purchase. An
    // entry with 5 pieces and a count of 3 shows 15.
    if (item) showReward(this.back, { ...item, prop_num: Number(item.prop_num) * count });
  }
}
