import { D } from '../../../core/config/D.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { REWARD_MISSED } from '../../../core/tools/watchAd.ts';
import type { ActivityDetail } from '../../../core/wire/hall/activities.ts';
import type { Node } from '../../../engine/Node.ts';
import { hub } from '../../../hub.ts';
import { AdSceneType } from '../../../net/commercials/AdSceneType.ts';
import { itemCountText } from '../../../services/player/me.ts';
import { readJsonText } from '../../../services/shared/jsonText.ts';
import { GoodsType } from '../../../services/shop/shopTypes.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf, UI_ANI_TYPE } from '../../../ui/forms/UiFrmBase.ts';
import type { GoodsRow } from '../../../ui/shop/goods.ts';
import type { DigData } from '../../activities/minigames/dig/dig.ts';
import { freeUnitsOf, freeUnitsText } from './freeUnits.ts';
import { multiBuyLayout } from './multiBuyLayout.ts';
import { limitQuantity, parseQuantity, type Quantity } from './quantity.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    UiMulitBuy: UiMulitBuy;
  }
}

const captionedValue = (name: string, value: string) => `<color=#456F57>${name}</c><color=#E2621B>${value}</c>`;

/**
 * Sells an activity's goods in quantities of up to 99. The player can also get single ones for free by watching
 * advertisements.
 */
@window('hall_popups://UiMulitBuy', multiBuyLayout)
export class UiMulitBuy extends formOf(multiBuyLayout) {
  currNum = 1;
  currActID = 0;
  currGoodsID = 0;
  currGoodsName = '';
  currSingleCost = 0;
  currTotalCost = 0;
  /** How many of the goods the player can still get for advertisements today, and how many there are per day. */
  ad_have = 0;
  ad_totle = 0;
  currActiveData: ActivityDetail | null = null;
  /** `ad_id` is the id of the goods given for an advertisement. */
  currDetailData: Partial<Pick<DigData, 'ad_id'>> = {};

  override init(node: Node): void {
    super.init(node);
    this.aniType = UI_ANI_TYPE.ani_from_mini;

    const changeQuantity = (step: number) => this.setQuantity(limitQuantity(this.currNum + step));
    UIEventListener.forQuickTaps(this.btn_up_1).Click(() => changeQuantity(1));
    UIEventListener.forQuickTaps(this.btn_down_1).Click(() => changeQuantity(-1));
    UIEventListener.forQuickTaps(this.btn_up_10).Click(() => changeQuantity(10));
    UIEventListener.forQuickTaps(this.btn_down_10).Click(() => changeQuantity(-10));
    this.editbox.ended.on((text) => this.setQuantity(parseQuantity(text)));

    UIEventListener.Get(this.btn_buy).Click(() => void this.buy());
    UIEventListener.Get(this.digad).Click(() => void this.takeFreeUnit());
  }

  override async reload({ goodsid = 0, act_id = 0 }: { goodsid?: number; act_id?: number } = {}): Promise<void> {
    const isCurrent = this.trackOpening();
    const goods = D.shopGoods[goodsid];
    if (!goods) return this.hide();

    this.currActID = act_id;
    this.currGoodsID = goodsid;
    this.showGoods(goods);
    this.setQuantity({ count: 1 });

    // The offer of free goods is part of the activity's data. Its button is hidden until that data has loaded.
    this.digad.active = false;
    const activity = await hub.activityService.getActiveDetail(act_id);
    if (!isCurrent()) return;
    if (!activity) return this.hide();

    this.currActiveData = activity;
    this.currDetailData = readJsonText(activity.act_data) ?? {};
    await this.loadFreeUnits();
  }

  override onPlayHideEnd(): void {
    this.currGoodsID = 0;
  }

  private showGoods(goods: GoodsRow): void {
    const { goods_name: name, goods_price: price, goods_icon: icon, goods_reward: itemId, goods_type } = goods;
    this.currGoodsName = name;
    this.currSingleCost = price;
    void hub.util_ui.setStatic(this.sp_item, { url: icon }, null);

    // An empty `goods_type` in the config table is null and means that the goods are an item.
    const isItem = (goods_type ?? GoodsType.ITEM) === GoodsType.ITEM;
    this.lb_name.text = captionedValue(isItem ? '道具名称：' : '商品名称：', name);
    this.lb_have.text = captionedValue('拥有数量：', isItem ? itemCountText(itemId) : '0');
  }

  private setQuantity({ count, fault }: Quantity): void {
    if (fault) hub.UiToast.showToast(fault);
    this.currNum = count;
    this.currTotalCost = count * this.currSingleCost;
    this.editbox.text = `${count}`;
    this.lb_buy.text = `${this.currTotalCost}`;
  }

  // ---- buying with diamonds

  private async buy(): Promise<void> {
    const isCurrent = this.trackOpening();
    const { currActID: act_id, currGoodsID: goodsId, currNum: count } = this;
    const desc = `购买${count}个${this.currGoodsName}`;
    await hub.shopManager.buy(goodsId, {
      count,
      activity: { act_id },
      words: { desc, desc2: '\n充值完成后，将自动帮你购买商品' },
      isWanted: isCurrent,
    });
  }

  /** Updates the quantity owned. The goods may arrive even if the response to the purchase got lost. */
  @listen_method(EventName.on_bag_itemChange)
  on_bag_itemChange(): void {
    const goods = D.shopGoods[this.currGoodsID];
    if (goods) this.showGoods(goods);
  }

  // ---- free goods for watching advertisements

  /** Fetches again how many of the goods the player can still get for free, because this number is reset every day. */
  override renew(): void {
    if (this.currActiveData) void this.loadFreeUnits();
  }

  private async loadFreeUnits(): Promise<void> {
    const isCurrent = this.trackOpening();
    const units = await freeUnitsOf(this.currDetailData.ad_id ?? 0);
    if (!isCurrent()) return;

    this.digad.active = !!units;
    if (!units) return;

    this.ad_totle = units.total;
    this.showFreeUnits(units.left);
  }

  private showFreeUnits(unitsLeft: number): void {
    this.ad_have = Math.max(0, unitsLeft);
    this.lb_ad.text = freeUnitsText(this.ad_have, this.ad_totle);
  }

  /** Gives the player one of the goods for free after an advertisement, if they can still get some today. */
  private async takeFreeUnit(): Promise<void> {
    if (this.ad_have <= 0) {
      hub.UiToast.showToast('次数不足，请明日继续');
      return;
    }

    const isCurrent = this.trackOpening();
    const freeGoodsId = this.currDetailData.ad_id!;
    const { act_id, act_type } = this.currActiveData!;
    const purchase = await hub.shopManager.buy(freeGoodsId, {
      activity: { act_id, act_type },
      advert: { scene: AdSceneType.ad_4, owner: this, skipped: REWARD_MISSED },
    });

    const isGranted = purchase.is === 'bought';
    if (isGranted && isCurrent()) this.showFreeUnits(this.ad_have - 1);
  }
}
