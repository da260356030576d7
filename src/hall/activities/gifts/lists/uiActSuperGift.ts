import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { Prop } from '../../../../core/wire/Prop.ts';
import type { Node } from '../../../../engine/Node.ts';
import { trackLatest } from '../../../../engine/trackLatest.ts';
import { hub } from '../../../../hub.ts';
import { soldOutText } from '../../../../services/shop/goodsTexts.ts';
import { text } from '../../../../ui/kit/elements/basic.ts';
import { flag } from '../../../../ui/kit/elements/marks.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { fitToRow, scroll } from '../../../../ui/kit/elements/scroll.ts';
import { buildNode, fieldsOf } from '../../../../ui/kit/layout.ts';
import { INK } from '../../../../ui/kit/palette.ts';
import { PAGE_SIZE } from '../../../../ui/rules/activityPage.ts';
import { showProps } from '../base/content.ts';
import { giftFormOf, isFree } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import type { LimitedGoods } from '../base/limitText.ts';
import { packCard, showPack } from '../base/packCard.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActSuperGift: uiActSuperGift;
  }
}

/** Narrow enough that the edge of a fourth pack is visible, so that players see that they can scroll. */
const card = packCard('plum', [236, 340]);

const page = giftPage(
  { size: PAGE_SIZE, color: 'plum', motif: 'stars', light: [-310, 180] },
  {
    figure: pulsingPicture('item-summon', { at: [-320, 180], size: [150, 150] }),
    title: offerTitle('超值大礼', 'plum', { at: [0, 200], fontSize: 50 }),
    hint: text('每份都有额外加赠', { at: [280, 196], fontSize: 22, weight: 700, color: INK.cream }),
    'goods@ScrollView': scroll(
      { at: [0, -50], size: [812, 350], horizontal: true },
      {
        'gift_content@': autoLayout(
          { at: [0, 0], anchor: [0, 0.5], layout: { spacingX: 14, padding: [14, 0, 14, 0] } },
          {},
        ),
      },
    ),
  },
);

/** Name of the flag's node. */
const EXTRA_FLAG = 'onTop';
const extraFlag = flag('加赠', 'jade', { at: [-17, 42], scale: 0.95 });

/** Shows the items that the goods contain, followed by the extra items. Only the extra items are labeled 加赠. */
async function showWithExtras(container: Node, goodsId: number, extraItems: readonly Prop[]): Promise<void> {
  const isCurrent = trackLatest(container);
  const content = await hub.shopService.getRewardByGoodsId(goodsId);
  if (!isCurrent()) return;

  showProps(container, [...content, ...extraItems]);
  for (const [index, cell] of container.children.entries()) {
    const extraMark = cell.child(EXTRA_FLAG) ?? buildNode(extraFlag, EXTRA_FLAG, cell);
    extraMark.active = index >= content.length;
  }
}

interface SuperGoods extends LimitedGoods {
  /** The price in diamonds, or in hundredths of a yuan. */
  real_price?: number;
}

/** `propid` and `propnum` are the id and the amount of the extra item of each pack, in the order of `goods_list`. */
export interface SuperData {
  goods_list: SuperGoods[];
  propid: number[];
  propnum: number[];
}

/**
 * Sells any number of packs, each with an extra item. It can also be opened from the window where players draw random
 * prizes.
 */
@giftWindow('hall_gifts_lists://uiActSuperGift', page, 'ui_act://uiActSuperGift')
export class uiActSuperGift extends giftFormOf(page) {
  declare currDetailData: SuperData;
  protected override readonly staysOpen = true;

  protected override draw({ goods_list = [], propid = [], propnum = [] }: SuperData): void {
    repeat(this.gift_content, card, goods_list, (node, pack, index) => {
      const extraItem = { prop_id: propid[index] ?? 0, prop_num: propnum[index] ?? 0 };
      this.showPackWithExtras(node, pack, extraItem.prop_id ? [extraItem] : []);
    });
    fitToRow(this.goods, this.gift_content);
  }

  private showPackWithExtras(node: Node, pack: SuperGoods, extraItems: Prop[]): void {
    const { goods_id, can_buy, total_buy_count: total, remain_buy_count: left = 0 } = pack;
    const goods = D.shopGoods[goods_id];
    const note = can_buy && total ? `限购次数:${left}/${total}` : '';
    const done = !can_buy && goods ? soldOutText(goods) : '';
    const button = showPack(node, goods_id, { note, done });
    // Replaces the contents that `showPack` loads, because they don't include the extra items.
    void showWithExtras(fieldsOf(node, card).rewards, goods_id, extraItems);
    const texts = { offerTexts: { [ShopCurrency.free]: '免费领取' }, hasYuanSign: true };
    this.bindGoods(button, goods_id, { price: pack.real_price, isHidden: !can_buy, ...texts });
  }

  /** The red dot stays while there is something free to get. */
  protected override keepsRedDot({ goods_list = [] }: SuperData): boolean {
    return goods_list.some(({ goods_id, can_buy }) => !!can_buy && isFree(goods_id));
  }
}
