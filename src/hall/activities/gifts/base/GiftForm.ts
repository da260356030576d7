import { D } from '../../../../core/config/D.ts';
import { ShopCurrency } from '../../../../core/constants/shopGoods.ts';
import type { Component } from '../../../../engine/Component.ts';
import type { Label } from '../../../../engine/widgets/Label.ts';
import { hub } from '../../../../hub.ts';
import { isEarned } from '../../../../services/shop/Buying.ts';
import { countDownTo } from '../../../../ui/kit/elements/countDownTo.ts';
import type { Element } from '../../../../ui/kit/layout.ts';
import type { BtnBuyComp, ForSale } from '../../../../ui/shop/BtnBuyComp.ts';
import { ActivityForm, type Claim, type ClaimReply } from '../../base/ActivityForm.ts';

/** How the server counts what costs nothing. */
const BUY_TYPES: Record<number, number | undefined> = {
  [ShopCurrency.free]: 1,
  [ShopCurrency.ad]: 2,
  [ShopCurrency.share]: 3,
};

/** How goods of a gift can be had apart from money: where an invitation starts, and other fields of the button. */
export interface Ways extends Partial<ForSale> {
  /** Of `SharePointType`, on the mini-game platform. */
  sharePoint?: number;
  /** Of `share_type`, on phones. */
  shareType?: number;
}

/**
 * The base of a gift's window: buttons that sell for its activity, and what follows on a purchase. Whoever opened it
 * reads `isGotReward` when it has closed, so only the next opening takes that back.
 */
export class GiftForm extends ActivityForm {
  /** A purchase leaves it open, with what there is then. Other windows close. */
  protected readonly stays: boolean = false;

  /** The button sells these goods from now on; without such goods it is not there. */
  protected sell(button: BtnBuyComp, goodsId: number, ways: Ways = {}): void {
    const { activity } = this;
    const { sharePoint: point, shareType: type, ...more } = ways;
    const goods = D.shopGoods[goodsId];
    button.node.active = !!goods;
    button.setData({
      goodsid: goodsId,
      btnStr: '',
      ...activity,
      buy_type: BUY_TYPES[goods?.currency ?? -1] ?? 0,
      share: { point, type, activity },
      ...more,
    });
    // What the goods are good for is said elsewhere.
    button.setTips('');
  }

  /** As `claim`, for a button whose goods are given that way. */
  protected readonly grantBy = (fields: Claim) => async () => (await this.claim(fields)) !== null;

  /** What an advertisement earns that has no goods of its own. */
  protected async watch(scene: number, fields: Claim): Promise<void> {
    if (await isEarned({ advert: { scene, owner: this } })) await this.claim(fields);
  }

  /** Something of an activity was bought or claimed. */
  protected bought(actId: number, stays = this.stays): void {
    hub.activityManager.clearDetailCache(actId);
    refreshButtons(actId);
    if (!this.isRunning || actId !== this.parms.act_id) return;
    this.isGotReward = true;
    if (stays || this.isHosted) void this.refresh();
    else this.leave();
  }

  /** Counts down to the end of the offer and closes with it. One without an end has no clock. */
  protected closeAt(left: Label, end: number): void {
    left.node.parent!.active = end > 0;
    if (end > 0) countDownTo(this, left, end, { done: () => this.leave() });
  }

  /** There is nothing left in it. */
  protected soldOut(): void {
    hub.UiToast.showToast('所有商品已售罄');
    this.withdraw();
  }

  /** Nothing is offered now: its button goes, too. */
  protected withdraw(): void {
    refreshButtons(this.parms.act_id);
    this.leave();
  }

  protected override onBought(): void {
    this.bought(this.parms.act_id);
  }

  protected override onClaimed(_reply: ClaimReply): void {
    this.bought(this.parms.act_id);
  }

  /** An offer has told all once it was seen. */
  protected override hasMore(_data: unknown): boolean {
    return false;
  }
}

/** Wherever the activity has a button, which may be gone now. */
function refreshButtons(actId: number): void {
  const { activityManager } = hub;
  for (const [scene, list] of activityManager.cacheSceneActMap) {
    if (list.some(({ act_id }) => act_id === actId)) void activityManager.checkStaticActive(scene);
  }
}

/** The base of a gift's window whose page has this layout. */
export function giftOf<Binds>(_page: Element<any, Binds>): new () => GiftForm & Omit<Binds, keyof Component> {
  return GiftForm as never;
}
