import { D, rowsOf } from '../../../core/config/D.ts';
import { ActiveType } from '../../../core/constants/ActiveType.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { serverTime } from '../../../core/tools/serverTime.ts';
import type { ActivityDetail } from '../../../core/wire/hall/activities.ts';
import type { Node } from '../../../engine/Node.ts';
import { cardExpiry, goodsWithReward, type WeekCardData } from '../../../hall/activities/gifts/ten/weekCard.ts';
import { priceBtn, showPrice } from '../../../hall/widgets/priceBtn.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import type { Sale } from '../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { text } from '../../../ui/kit/elements/basic.ts';
import { autoLayout } from '../../../ui/kit/elements/rows.ts';
import { card } from '../../../ui/kit/elements/surfaces.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../../ui/kit/layout.ts';
import { rewardsOf } from '../../shared/rewardsOf.ts';
import { StaminaShop, shopLayout } from '../../shared/StaminaShop.ts';
import { showGifts } from '../../shared/showGifts.ts';
import { MAKE_TEN_GAME } from '../levels.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlBuyStrength: c10ttlBuyStrength;
  }
}

const weekCard = card(
  { size: [256, 278], hidden: true },
  {
    name: text('凑十周卡', { at: [0, 110], font: 'title', fontSize: 30 }),
    'gifts@': autoLayout({ at: [0, 16], size: [150, 150], layout: { kind: 'grid', spacingX: 10, spacingY: 10 } }, {}),
    'buy@': priceBtn({ at: [0, -100], size: [178, 58] }),
  },
);

@window('ui_c10ttl://c10ttlBuyStrength', shopLayout(1030))
export class c10ttlBuyStrength extends StaminaShop {
  protected readonly game = MAKE_TEN_GAME;
  protected readonly advert = AdSceneType.ad_40;
  private card!: Node;
  /** ID of the activity that sells the card, or 0 if the card hasn't been offered yet. */
  private cardActivity = 0;
  private parts!: FieldsOf<typeof weekCard>;

  override init(node: Node): void {
    super.init(node);
    this.card = buildNode(weekCard, 'weekCard', this.all);
    this.parts = fieldsOf(this.card, weekCard);
  }

  /** If `offersCard` is true, also offers the weekly card, unless the player already has one. */
  override reload(offersCard = false): void {
    super.reload();
    this.card.active = false;
    // The other offers wait for the card. If it appeared later, they would move, and a tap could buy the wrong one.
    this.all.active = !offersCard;
    if (offersCard) void this.loadCard();
  }

  private async loadCard(): Promise<void> {
    const isCurrent = this.trackOpening();
    const detail = await hub.activityManager.getActivityDetailInfo(
      SCENE_TYPE.MAKE_TEN_RIGHT,
      ActiveType.ActTypeC10WeekCard,
    );
    const data = readJsonText<WeekCardData>(detail?.act_data);
    if (!isCurrent()) return;

    this.all.active = true;
    const ownsCard = !!data && !!cardExpiry(data, serverTime.now() / 1000);
    if (detail && data && !ownsCard) this.showCard(detail, data.shop_id);
    else this.card.active = false;
  }

  /** Loads the card again after a reconnect, because the response to its purchase may have been lost. */
  override renew(): void {
    if (this.card.active) void this.loadCard();
  }

  private showCard(detail: ActivityDetail, rewardId: number): void {
    const goods = goodsWithReward(rewardId, rowsOf(D.shopGoods));
    const reward = D.rewardConfig[rewardId];
    if (!goods || !reward) return;

    this.card.active = true;
    this.cardActivity = detail.act_id;

    // The first reward is the card itself, so only show the others.
    const giftIds = reward.prop_ids.slice(1);
    const giftCounts = reward.prop_nums.slice(1);
    showGifts(this.parts.gifts, rewardsOf(giftIds, giftCounts), 70);

    showPrice(this.parts.buy, goods);
    UIEventListener.Get(this.parts.buy).Click(() => {
      const { act_id, act_type } = detail;
      void hub.shopManager.buy(goods.goods_id, { activity: { act_id, act_type }, advert: { scene: this.advert } });
    });
  }

  /**
   * Hides the card once it has been bought, so that nobody pays for a second one. The payment may arrive long after the
   * order, when the window has been opened again or something else has been ordered.
   */
  @listen_method(EventName.on_bought)
  on_bought({ act_id }: Sale): void {
    if (!act_id || act_id !== this.cardActivity) return;
    this.card.active = false;
    void hub.activityManager.checkStaticActive(SCENE_TYPE.MAKE_TEN_RIGHT);
  }
}
