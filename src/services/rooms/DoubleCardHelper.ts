import { currencyOfType } from '../../core/config/currencies.ts';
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
import { AdSceneType } from '../../net/commercials/AdSceneType.ts';
import { showQuestion } from '../../net/questions.ts';
import { request } from '../../net/request.ts';
import { showAndSetUp } from '../../ui/forms/showForm.ts';
import { popup } from '../player/PopupQueue.ts';
import { type RoomRow, roomRow } from './roomRows.ts';
import { type CardCount, TableCards } from './TableCards.ts';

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

/**
 * The server's response about a refill item, which tops up a low balance automatically. It can do so several times
 * until it expires.
 */
interface Refill extends GrantedRefill {
  /** A value of `RefillRequest`. */
  type: number;
}

/** What a refill item has added to the balance, and how long and how many more times it can do so. */
export interface GrantedRefill {
  reward?: readonly Prop[];
  /** When the refill item expires, as a timestamp in seconds. */
  end_time: number;
  count: number;
}

/**
 * Whether to top up the balance with a refill item now, or only to fetch when that item expires and how often it can
 * still be used.
 */
export const RefillRequest = { CLAIM: 0, QUERY: 1 } as const;

/** The server's id for free doublings of a hand's score. */
const DOUBLING_FUNCTION = 7;
/** The server's ids for doubling the score of a hand after an advertisement, and with cards. */
const DOUBLE_BY_ADVERT = 8;
const DOUBLE_BY_CARD = 9;

/** Reported if the number of hands that the player has played can't be fetched. */
const UNKNOWN_COUNT = -1;

/**
 * Shows by how much a refill item has topped up the balance, after other rewards such as the refill item itself. Does
 * nothing if the balance wasn't topped up.
 */
export function showRefillReward(refill: GrantedRefill | null): void {
  if (!refill?.reward?.length) return;
  hub.userManager.queuePopups(() => popup('uiActLimitlessGift_Get', (form) => form.show(refill)));
}

/** Doubles the score of the next hand in exchange for cards, after an advertisement, or for free. */
export class DoubleCardHelper extends TableCards {
  constructor() {
    super('double', '。');
  }

  // ---- availability

  /**
   * Reports whether the player can double the score with cards in the current room, and how many hands they have
   * played. The number is -1 if it is unknown.
   */
  async canshowDoubleCard(onResult: (isAllowed: boolean, hands: number) => void): Promise<void> {
    const ruleIds = rowsOf(D.gameRule).map(({ ruleid }) => ruleid);
    const reply = successOrNull(await hub.userService.getGameHistorical(globalData.myUid, ruleIds));
    const row = roomRow(globalData.goldSiteID);
    if (!reply || !row) return onResult(false, UNKNOWN_COUNT);

    let handsPlayed = 0;
    for (const rule of reply.data) handsPlayed += rule.total_count;
    onResult(acceptsDoublingCards(row), handsPlayed);
  }

  /** Returns how many times the player can still double the score for free, or null if the request failed. */
  async getDoubleUnLockInfo(): Promise<FreeDoublings | null> {
    const reply = await request(Hall.getFreeDoublings, { item_func: DOUBLING_FUNCTION });
    return successOrNull(reply)?.free_jiabei_info ?? null;
  }

  /** Makes the free doublings available to the player. Returns whether that succeeded. */
  async unLockDouleCard(): Promise<boolean> {
    const reply = await request(Hall.unlockFreeDoublings, { item_func: DOUBLING_FUNCTION });
    return !!successOrNull(reply);
  }

  /** Uses a free doubling of the score. Returns whether that succeeded; otherwise, the player has seen the reason. */
  async useFreeDoubleCard(): Promise<boolean> {
    const reply = await request(Hall.useFreeDoubling, { item_func: DOUBLING_FUNCTION }, { spends: true });
    return !!successOrShowRefusal(reply);
  }

  /**
   * Returns the state of an item that doubles the score any number of times in rooms of this level, or null if the
   * request failed.
   */
  async getInfiniteInfo(room_lv: number): Promise<FreeDoublings | null> {
    const reply = await request(Hall.getUnlimitedDoublings, { room_lv });
    return successOrNull(reply)?.free_jiabei_info ?? null;
  }

  /**
   * Tops up a low balance with one of the player's refill items. If `type` is `RefillRequest.QUERY`, only returns the
   * state of the item. Returns null if no refill is possible or the request failed.
   */
  async getInfiniteReward(ruletype = 0, type: number = RefillRequest.CLAIM): Promise<Refill | null> {
    const isClaim = type !== RefillRequest.QUERY;
    if (isClaim) {
      const { refillType } = currencyOfType(ruletype);
      const canTopUp = !!refillType && hub.userBagManager.getcountByItemtype_infinite(refillType);
      if (!canTopUp) return null;
    }

    const reply = await request(Hall.refillBalance, { ruletype, type }, { spends: isClaim });
    return successOrNull(reply);
  }

  // ---- doubling

  /** Doubles the next hand with something else than double cards, such as an advertisement. */
  useProp(kind: number): Promise<void> {
    return this.runOneAtATime(() => this.spendAndStart(kind));
  }

  protected override useCards(cards: CardCount): Promise<void> {
    return this.spendAndStart(DOUBLE_BY_CARD, cards);
  }

  private async spendAndStart(kind: number, cards?: CardCount): Promise<void> {
    const isDoubled = await this.spend(kind, cards);
    if (isDoubled) eventMananger.sendEvent(EventName.on_start_game);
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

  /** Asks whether to buy the cards. If the player declines, the checkbox for doubling the score is cleared, too. */
  protected override askToBuy(question: string, price: number, onOk: (hide: () => void) => void): void {
    showAndSetUp('uigameDoubleStartBuyTip', (tip) => {
      const hide = () => tip.hide();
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

/**
 * Returns whether players can double the score with cards in this room. For that, `itemuse` has to contain a card, the
 * number of cards, and a third value.
 */
function acceptsDoublingCards({ itemuse }: RoomRow): boolean {
  const [card = 0] = itemuse ?? [];
  return card > 0 && (itemuse?.length ?? 0) > 2;
}
