import { D, rowsOf } from '../../core/config/D.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { successOrNull, successOrShowRefusal } from '../../core/tools/replies.ts';
import { watchAd } from '../../core/tools/watchAd.ts';
import type { FreeDoublings } from '../../core/wire/hall/coinRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { hub } from '../../hub.ts';
import { AdSceneType } from '../../net/adverts/AdSceneType.ts';
import { showQuestion } from '../../net/questions.ts';
import { request } from '../../net/request.ts';
import { INFINITE_TYPE } from '../player/bag.ts';
import { type RuleRow, roomRow } from './roomRows.ts';
import { TableCards } from './TableCards.ts';

declare module '../../hub.ts' {
  interface Hub {
    doubleCardHelper: DoubleCardHelper;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    change_double_select_state: [isDoubled: 'true' | 'false'];
    on_start_game: [];
  }
}

/** The server's response about an item that tops up a low balance until the item expires. */
interface Refill {
  /** 0: a claim, 1: only a query. */
  type: number;
  reward?: Prop[];
  end_time: number;
  /** Remaining uses. */
  count: number;
}

/** The server's id for doubling. */
const DOUBLING_FUNCTION = 7;
/** The server's ids for doubling after an advertisement and with cards. */
const DOUBLE_BY_ADVERT = 8;
const DOUBLE_BY_CARD = 9;

/** Doubles the score of the next hand in exchange for cards, after an advertisement, or for free. */
export class DoubleCardHelper extends TableCards {
  constructor() {
    super('double', '。');
  }

  // ---- availability

  /**
   * Reports whether the room accepts cards, and how many hands the player has played. The number is -1 if it can't be
   * fetched.
   */
  async canshowDoubleCard(onResult: (isAllowed: boolean, hands: number) => void): Promise<void> {
    const rules = rowsOf<RuleRow>(D.gameRule).map(({ ruleid }) => ruleid);
    const reply = successOrNull(await hub.userService.getGameHistorical(globalData.myUid, rules));
    const row = roomRow(globalData.goldSiteID);
    if (!reply || !row) return onResult(false, -1);
    const hands = reply.data.reduce((sum: number, rule: { total_count: number }) => sum + rule.total_count, 0);
    const [card = 0, , ...rest] = row.itemuse ?? [];
    onResult(card > 0 && rest.length > 0, hands);
  }

  async getDoubleUnLockInfo(): Promise<FreeDoublings | null> {
    return (
      successOrNull(await request(Hall.getFreeDoublings, { item_func: DOUBLING_FUNCTION }))?.free_jiabei_info ?? null
    );
  }

  async unLockDouleCard(): Promise<boolean> {
    return !!successOrNull(await request(Hall.unlockFreeDoublings, { item_func: DOUBLING_FUNCTION }));
  }

  async useFreeDoubleCard(): Promise<boolean> {
    return !!successOrShowRefusal(
      await request(Hall.useFreeDoubling, { item_func: DOUBLING_FUNCTION }, { spends: true }),
    );
  }

  async getInfiniteInfo(room_lv: number): Promise<FreeDoublings | null> {
    return successOrNull(await request(Hall.getUnlimitedDoublings, { room_lv }))?.free_jiabei_info ?? null;
  }

  /** Claims an item's top-up for a low balance. With `type` 1, only queries how long the item lasts. */
  async getInfiniteReward(ruletype = 0, type = 0): Promise<Refill | null> {
    const kind = ruletype === 0 ? INFINITE_TYPE.INFINITE_GOLD : INFINITE_TYPE.INFINITE_SUIBEI;
    if (type !== 1 && !hub.userBagManager.getcountByItemtype_infinite(kind)) return null;
    return successOrNull(await request(Hall.refillBalance, { ruletype, type }, { spends: type !== 1 }));
  }

  // ---- doubling

  useProp(kind: number): Promise<void> {
    this.requestedCards = null;
    return this.once(() => this.useCards(kind));
  }

  protected override async useCards(kind = DOUBLE_BY_CARD): Promise<void> {
    if (await this.spendCards(kind)) eventMananger.sendEvent(EventName.on_start_game);
  }

  toDoubleByAd(): void {
    watchAd(AdSceneType.ad_3, () => void this.useProp(DOUBLE_BY_ADVERT), { skipped: '您已跳过广告，无法获得' });
  }

  toDoubleByProp(cardCount: number, card: number): Promise<void> {
    return this.useOrBuy(cardCount, card);
  }

  protected override offerAlternative(card: number, missing: number): Promise<boolean> {
    return hub.activityManager.checkActiveShow(SCENE_TYPE.MISSING_CARDS, {
      hall: '1',
      prop_id: String(card),
      prop_num: String(missing),
      ruletype: String(roomRow(globalData.goldSiteID)?.ruletype || 0),
    });
  }

  protected override confirmTopUp(price: string, amount: string, onConfirm: () => void): void {
    const message = `充值【${price}】可得【${amount}】充值后将自动购买当前商品，剩余钻石计入余额中`;
    showQuestion({ message, ok: '是', cancel: '否' }, onConfirm);
  }

  /** Declining also clears the checkbox for doubling. */
  protected override offer(question: string, price: number, onOk: (hide: () => void) => void): void {
    hub.uiManager.getUiFrm('uigameDoubleStartBuyTip', (tip) => {
      const hide = () => tip.hide();
      tip.show();
      tip.setMessage(question);
      tip.setBuyNum(price);
      tip.setOkClickListener(() => onOk(hide));
      tip.setCancelClickListener(() => {
        hide();
        eventMananger.sendEvent(EventName.change_double_select_state, 'false');
      });
    });
  }
}
