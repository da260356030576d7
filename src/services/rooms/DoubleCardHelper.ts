import { D, rowsOf } from '../../core/config/D.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { EventHelper, listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { format } from '../../core/tools/numbers.ts';
import { watchAd } from '../../core/tools/watchAd.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/adverts/AdSceneType.ts';
import { ask } from '../../net/ask.ts';
import { request } from '../../net/request.ts';
import { AwaitedTopUp } from '../pay/AwaitedTopUp.ts';
import { INFINITE_TYPE } from '../player/bag.ts';
import type { Prop } from '../player/items.ts';
import { done } from '../shared/replies.ts';
import { type RuleRow, roomRow } from './roomRows.ts';
import { topUpFor } from './topUps.ts';

declare module '../../hub.ts' {
  interface Hub {
    doubleCardHelper: DoubleCardHelper;
  }
}

/** Doublings that are free. Times are in seconds. */
export interface FreeDoublings {
  /** End; 0 or less before they are unlocked. */
  ex_tm: number;
  /** Left, and in all. */
  tm: number;
  total_tm: number;
}

/** Keeps the balance up as long as the item lasts. */
interface Refill {
  /** 0: a claim, 1: only asked. */
  type: number;
  reward?: Prop[];
  end_time: number;
  /** Uses left. */
  count: number;
}

/** What the server knows the doubling as. */
const DOUBLING = 7;
/** Ways to double a hand. */
const BY_ADVERT = 8;
const BY_CARD = 9;

/** Doubles the score of the next hand: with cards, for an advertisement or for free. */
export class DoubleCardHelper {
  private onUsed: (() => void) | null = null;
  /** For the cards that are missing. */
  private readonly topUp = new AwaitedTopUp('double');

  wake(): Stop {
    return EventHelper.listen(this);
  }

  // ---- what is allowed

  /** Tells whether the room takes cards, and how many hands the player has played; -1 when that can't be learned. */
  async canshowDoubleCard(tell: (isAllowed: boolean, hands: number) => void): Promise<void> {
    const rules = rowsOf<RuleRow>(D.gameRule).map(({ ruleid }) => ruleid);
    const reply = done(await hub.userService.getGameHistorical(globalData.myUid, rules));
    const row = roomRow(globalData.goldSiteID);
    if (!reply || !row) return tell(false, -1);
    const hands = reply.data.reduce((sum: number, rule: { total_count: number }) => sum + rule.total_count, 0);
    const [card, , ...rest] = row.itemuse ?? [];
    tell(card > 0 && rest.length > 0, hands);
  }

  async getDoubleUnLockInfo(): Promise<FreeDoublings | null> {
    return accepted(await request(117083, { item_func: DOUBLING }))?.free_jiabei_info ?? null;
  }

  async unLockDouleCard(): Promise<boolean> {
    return !!accepted(await request(117082, { item_func: DOUBLING }));
  }

  async useFreeDoubleCard(): Promise<boolean> {
    const reply = await request(117084, { item_func: DOUBLING }, { spends: true });
    if (reply && !accepted(reply)) showErrorCode(reply.err_id);
    return !!accepted(reply);
  }

  async getInfiniteInfo(room_lv: number): Promise<FreeDoublings | null> {
    return accepted(await request(117102, { room_lv }))?.free_jiabei_info ?? null;
  }

  /** Claims what an item adds to the player's balance when it is low; with `type` 1 only asks how long it lasts. */
  async getInfiniteReward(ruletype = 0, type = 0): Promise<Refill | null> {
    const kind = ruletype === 0 ? INFINITE_TYPE.INFINITE_GOLD : INFINITE_TYPE.INFINITE_SUIBEI;
    if (type !== 1 && !hub.userBagManager.getcountByItemtype_infinite(kind)) return null;
    return accepted(await request(117103, { ruletype, type }));
  }

  // ---- doubling

  /** Runs once, after the next hand was doubled. */
  setCallback(action: (() => void) | null): void {
    this.onUsed = action;
  }

  async useProp(kind: number): Promise<void> {
    try {
      await hub.shopService.useProp(kind);
    } catch (error) {
      // Without an answer the hand may be doubled; the player has been told so.
      if (error !== undefined) ask({ message: '使用道具失败', ok: '确定' }, () => {});
      return;
    }
    const { onUsed } = this;
    this.onUsed = null;
    onUsed?.();
    eventMananger.sendEvent(EventName.on_start_game);
  }

  toDoubleByAd(): void {
    watchAd(AdSceneType.ad_3, () => void this.useProp(BY_ADVERT), { skipped: '您已跳过广告，无法获得' });
  }

  /** Uses so many of the card, and offers to buy those that are missing. */
  async toDoubleByProp(need: number, card: number): Promise<void> {
    const missing = need - hub.userBagManager.getValidItemCountById(card);
    if (missing <= 0) return this.useProp(BY_CARD);
    const goods = D.shopGoods[D.itemList[card]?.goodsId ?? 0];
    if (!goods) return void hub.UiToast.showToast('所需道具不足');
    const { holy_bean } = await hub.userManager.getMyHallUserInfo(0);
    const isOffered = await hub.activityManager.checkActiveShow(SCENE_TYPE.TYPE_27, {
      hall: '1',
      prop_id: String(card),
      prop_num: String(missing),
      ruletype: String(roomRow(globalData.goldSiteID)?.ruletype || 0),
    });
    if (isOffered) return;
    const cost = missing * goods.goods_price;
    const buy = async () => {
      if (done(await hub.shopService.buyItems(goods.goods_id, missing))) await this.useProp(BY_CARD);
    };
    const gain = `${cost}钻石，获得${missing}张${nameOf(card)}并立即使用。`;
    if (holy_bean < cost) return this.offerTopUp(cost, gain, () => void buy());
    offer(`你的${nameOf(card)}不够了,本局是否消耗${gain}`, cost, (hide) => {
      hide();
      void buy();
    });
  }

  /** The cards are bought once the diamonds are there. */
  private offerTopUp(cost: number, gain: string, buy: () => void): void {
    const topUp = topUpFor(cost);
    if (!topUp) return void hub.UiToast.showToast('所需道具不足');
    const diamonds = nameOf(topUp.goods_reward);
    const price = `${topUp.goods_price / 100}元`;
    const amount = format(topUp.goods_nums, 0) + diamonds;
    const question = `你的${diamonds}不够了, 是否花费${price}充值${amount}？\n充值成功以后将会消耗${gain}`;
    const message = `充值【${price}】可得【${amount}】充值后将自动购买当前商品，剩余钻石计入余额中`;
    offer(question, cost, (hide) => {
      ask({ message, ok: '是', cancel: '否' }, () => {
        void this.topUp.order(topUp);
        this.setPayCallback(buy);
        hide();
      });
    });
  }

  /** Runs once, when the top-up that was ordered last is paid. */
  setPayCallback(action: (() => void) | null): void {
    this.topUp.follow(action);
  }

  @listen_method(EventName.on_deal_hallmsg)
  on_deal_hallmsg(id: number, message: object): void {
    this.topUp.paid(id, message);
  }

  /** Paid later, it must not buy cards for a hand that began without them. */
  @listen_method([
    EventName.gold_match_game,
    EventName.GOLD_MATE_SUSS,
    EventName.on_reJoin_hall,
    EventName.on_gold_to_hall,
  ])
  forgetTopUp(): void {
    this.topUp.forget();
  }

  @listen_method(EventName.on_account_change)
  on_account_change(): void {
    this.onUsed = null;
    this.forgetTopUp();
  }
}

/** These replies tell their success by the error id alone. */
const accepted = (reply: any) => (reply?.err_id === 0 ? reply : null);

const nameOf = (item: number) => D.itemList[item]?.itemName ?? '';

/** Asks whether to pay so much; declining unticks the doubling. */
function offer(message: string, price: number, onOk: (hide: () => void) => void): void {
  hub.uiManager.getUiFrm('uigameDoubleStartBuyTip', (tip) => {
    const hide = () => tip.hide();
    tip.show();
    tip.setMessage(message);
    tip.setBuyNum(price);
    tip.setOkClickListener(() => onOk(hide));
    tip.setCancelClickListener(() => {
      hide();
      eventMananger.sendEvent(EventName.change_double_select_state, 'false');
    });
  });
}
