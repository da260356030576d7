import { D } from '../../core/config/D.ts';
import { ActiveType } from '../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { ShopCurrency } from '../../core/constants/shopGoods.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Node } from '../../engine/Node.ts';
import type { Card } from '../../hall/activities/gifts/cards/uiActMonthCard.ts';
import { hub } from '../../hub.ts';
import { readJsonText } from '../../services/shared/jsonText.ts';
import type { Sale } from '../../services/shop/shopTypes.ts';
import { questionFormOf, questionPanel } from '../../ui/common/QuestionForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { dim, image, screen, text } from '../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../ui/kit/elements/rows.ts';
import { card } from '../../ui/kit/elements/surfaces.ts';
import { fieldsOf, withOwnFields } from '../../ui/kit/layout.ts';
import { buyBtn } from '../../ui/shop/buyBtn.ts';
import { MONTH_CARDS } from './nextHand.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameDoubleStartBuyTip: uigameDoubleStartBuyTip;
  }
}

const OFFER_WIDTH = 230;

const sideOffer = withOwnFields((words: string, icon: string) =>
  card(
    { size: [OFFER_WIDTH, 200], hidden: true },
    {
      'name@Label': text(words, { at: [0, 74], size: [210, 30], fontSize: 22, weight: 700, fit: 'shrink' }),
      'icon@Sprite': image(icon, { at: [0, 16], size: [80, 80] }),
      'buy@BtnBuyComp': buyBtn({ at: [0, -64], size: [180, 52] }),
    },
  ),
);

const layout = screen({
  'background@': dim(),
  'root@': autoLayout(
    { layout: { spacingX: 20 } },
    {
      box: questionPanel(),
      'leftInfo@': autoLayout(
        { size: [OFFER_WIDTH, 0], layout: { kind: 'column', spacingY: 16 }, hidden: true },
        {
          'leftInfo0@': sideOffer('超值礼包', 'art://item-gift'),
          'leftInfo1@': sideOffer('加倍周卡', 'art://item-card-double'),
        },
      ),
    },
  ),
});

/** Scene whose activities include the one that sells double cards. */
const IN_HALL = SCENE_TYPE.HALL;

/** Goods that double more than the next hand: gift packs, followed by cards that are valid for some days. */
interface Offers {
  double_cards?: Required<Pick<Card, 'shop_id' | 'item_id'>>[];
}

/**
 * Window that asks before double cards are bought for the next hand, and also offers cards that are valid for longer.
 */
@window('ui_game_base://uigameDoubleStartBuyTip', layout)
export class uigameDoubleStartBuyTip extends questionFormOf(layout) {
  /** Id of the activity whose offers are shown, if any. */
  private activityId: number | null = null;

  override reload(): void {
    super.reload();
    this.activityId = null;
    this.leftInfo.active = this.leftInfo0.active = this.leftInfo1.active = false;
    void this.showOffers();
  }

  setMessage(words: string): void {
    if (words) this.lbmsg.text = words;
  }

  /** Shows on the button what doubling the next hand costs, in diamonds. */
  setBuyNum(price: number): void {
    this.setBtnText(`${price}钻 加倍开始`, '取消');
  }

  /** Closes the window after the purchase of an offer, even if the player had to top up diamonds first. */
  @listen_method(EventName.on_bought)
  onBought({ act_id }: Sale): void {
    if (this.node.active && act_id === this.activityId) this.hide();
  }

  private async showOffers(): Promise<void> {
    const isCurrent = this.trackOpening();
    const activity = await hub.activityManager
      .getActivityDetailInfo(IN_HALL, ActiveType.ActTypeMonthCard)
      .catch(() => null);
    if (!activity || !isCurrent()) return;
    this.activityId = activity.act_id;

    // The gift packs come first, followed by cards that are valid for some days. The last gift pack and the first of
    // these cards are shown.
    const offers = readJsonText<Offers>(activity.act_data)?.double_cards ?? [];
    const daysCard = offers.find(({ item_id }) => MONTH_CARDS.includes(item_id));
    const giftPack = daysCard ? offers[offers.indexOf(daysCard) - 1] : offers.at(-1);

    this.showOffer(this.leftInfo0, activity, giftPack?.shop_id);
    this.showOffer(this.leftInfo1, activity, daysCard?.shop_id);
  }

  /**
   * Shows goods next to the question whether to buy double cards. Does nothing if the goods don't exist or aren't sold
   * for diamonds.
   */
  private showOffer(node: Node, { act_id, act_type }: { act_id: number; act_type: number }, goodsid = 0): void {
    const goods = D.shopGoods[goodsid];
    if (goods?.currency !== ShopCurrency.diamond) return;

    this.leftInfo.active = node.active = true;
    const { name, icon, buy } = fieldsOf(node, sideOffer);
    if (goods.goods_name) name.text = goods.goods_name;
    if (goods.goods_icon) void hub.util_ui.setStatic(icon, { url: goods.goods_icon });
    buy.setData({ goodsid, act_id, act_type });
  }
}
