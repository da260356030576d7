import { CURRENCIES } from '../../../../core/config/currencies.ts';
import { D } from '../../../../core/config/D.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { formatItemNum, LARGEST_UNIT_STYLE } from '../../../../core/tools/numbers.ts';
import type { Node } from '../../../../engine/Node.ts';
import { hub } from '../../../../hub.ts';
import { COINS } from '../../../../services/player/items.ts';
import { namedAmountOf } from '../../../../services/player/rewards/rewards.ts';
import { showRefillReward } from '../../../../services/rooms/DoubleCardHelper.ts';
import { contentOf } from '../../../../services/shop/contentOf.ts';
import { image, text } from '../../../../ui/kit/elements/basic.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import { repeat } from '../../../../ui/kit/elements/repeat.ts';
import { autoLayout } from '../../../../ui/kit/elements/rows.ts';
import { card } from '../../../../ui/kit/elements/surfaces.ts';
import { fieldsOf } from '../../../../ui/kit/layout.ts';
import { buyBtn } from '../../../../ui/shop/buyBtn.ts';
import { discountFlag } from '../../../widgets/discountFlag.ts';
import { ruleBtn } from '../../base/activityWindow.ts';
import { giftFormOf } from '../base/GiftForm.ts';
import { giftPage, giftWindow, offerTitle, pulsingPicture } from '../base/giftPage.ts';
import { shortDurationText } from './limitless.ts';

declare module '../../../../ui/forms/Forms.ts' {
  interface Forms {
    uiActInfinitePlay: uiActInfinitePlay;
  }
}

const itemCard = card(
  { size: [236, 350] },
  {
    'name@Label': text('', {
      at: [0, 144],
      size: [210, 36],
      fit: 'shrink',
      font: 'title',
      fontSize: 28,
      color: '#7C0F18',
    }),
    'icon@Sprite': image(null, { at: [0, 70], size: [104, 104] }),
    'count@Label': text('', { at: [0, -2], fontSize: 28, weight: 900, color: '#B4600E' }),
    'tips@Label': text('', { at: [0, -40], size: [214, 50], fit: 'shrink', fontSize: 20, color: '#7A4A33' }),
    'left@Label': text('', { at: [0, -130], fontSize: 24, weight: 700, color: '#128562' }),
    'discountComp@DiscountComp': discountFlag({ at: [-126, 106], scale: 0.76 }),
    'btn_buy@BtnBuyComp': buyBtn({ at: [0, -130], size: [206, 70], fontSize: 26 }),
  },
);

const page = giftPage(
  { size: [1060, 530], color: 'copper', motif: 'squares', light: [-380, 20] },
  {
    figure: pulsingPicture('bell-gold', { at: [-385, 0], size: [250, 250] }),
    title: offerTitle('无限畅玩', 'copper', { at: [130, 206] }),
    'infinte_root@': autoLayout({ at: [130, -36], layout: { spacingX: 14, room: 740 } }, {}),
    'btn_rule@': ruleBtn({ at: [-480, 212] }),
  },
);

/**
 * The refills on offer as three parallel lists: the goods, when the player's own refill expires, and how many uses are
 * left.
 */
export interface InfiniteData {
  /** Always missing here. Only the data for `uiActKingBack_New` has this field. */
  shop?: undefined;
  goods_id: number[];
  end_time: number[];
  count: number[];
}

/**
 * A refill on offer, which tops up the player's balance whenever it is low. If the player has already bought it, `end`
 * is when it expires, in seconds, and `count` is how many more times it works. Otherwise `end` is 0 or less.
 */
interface OwnedRefill {
  /** The id of the goods that contain the refill. */
  id: number;
  end: number;
  count: number;
}

/** Shows what the refill does. It is the first item that the goods contain; the others are gifts. */
function showRefill(node: Node, goodsId: number): void {
  const { icon, count, tips } = fieldsOf(node, itemCard);
  const [refill, ...gifts] = contentOf(goodsId) ?? [];
  const {
    itemType,
    itemIcon,
    effectParameter: balance = 0,
    duringTime: duration = 0,
    timeValue: uses = 0,
  } = D.itemList[refill?.prop_id ?? 0] ?? {};

  // `balance` is the amount up to which the refill fills the player's balance.
  const currency = CURRENCIES.find(({ refillType }) => refillType === itemType);
  count.text = `补足${formatItemNum(currency?.item ?? COINS, balance, 2, LARGEST_UNIT_STYLE)}`;
  void hub.util_ui.setStatic(icon, { url: itemIcon }, null);

  const giftText = gifts.length ? `\n另送${gifts.map(namedAmountOf).join('、')}` : '';
  tips.text = `${shortDurationText(duration)}补充${uses}次${giftText}`;
}

/** Sells items that top up the balance whenever it is low. */
@giftWindow('hall_gifts_refills://uiActInfinitePlay', page)
export class uiActInfinitePlay extends giftFormOf(page) {
  declare currDetailData: InfiniteData;

  protected override draw({ goods_id = [], end_time = [], count = [] }: InfiniteData): void {
    const refills = goods_id.map((id, index) => ({ id, end: end_time[index] ?? 0, count: count[index] ?? 0 }));
    const knownRefills = refills.filter(({ id }) => D.shopGoods[id]);
    if (!knownRefills.length) {
      this.leave();
      return;
    }

    repeat(this.infinte_root, itemCard, knownRefills, (node, refill) => this.showItem(node, refill));
  }

  /** Tops up the balance right after the purchase if it is low. */
  protected override updateAfterPurchase(actId: number): void {
    super.updateAfterPurchase(actId);
    void this.useRefill();
  }

  private showItem(node: Node, { id, end, count }: OwnedRefill): void {
    const parts = fieldsOf(node, itemCard);
    const goods = D.shopGoods[id]!;
    parts.name.text = goods.goods_name;
    parts.discountComp.setData(goods);
    showRefill(node, id);

    // A refill that the player has shows how long it still works, instead of the buy button.
    const isOwned = end > globalData.getServerTime() / 1000;
    this.bindGoods(parts.btn_buy, id, { isHidden: isOwned, tips: goods.goods_info });
    parts.left.node.active = isOwned;
    if (!isOwned) return;

    countDownTo(this, parts.left, end, {
      write: (left) => `剩余${shortDurationText(left)}${count}次`,
      // When the refill expires, the client tries to use it one last time. Then the refill can be bought again.
      done: async () => {
        await this.useRefill();
        if (this.isRunning) void this.refresh();
      },
    });
  }

  /** Tops up the balance if it is low, and shows the player what has been added. */
  private async useRefill(): Promise<void> {
    const { room_id } = (this.parms.parms ?? {}) as { room_id?: string };
    const currentRoom = globalData.goldSiteID > 0 ? globalData.goldSiteID : Number(room_id);
    showRefillReward(await hub.doubleCardHelper.getInfiniteReward(D.roomRule[currentRoom]?.ruletype ?? 0));
  }
}
