import { D } from '../../core/config/D.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Events } from '../../core/events/Events.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { sleep } from '../../core/timers/sleep.ts';
import type { FreeDoublings } from '../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { hub } from '../../hub.ts';
import { waitForOffer } from '../../services/activity/waitForOffer.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { ANY_AGE } from '../../services/player/UserManager.ts';
import { offerShop } from '../../services/rooms/entry.ts';
import { currencyOf, currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { setText } from '../../ui/kit/elements/basic.ts';
import { setSubtitle } from '../../ui/kit/elements/buttons.ts';
import { badge } from '../../ui/kit/elements/marks.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import { loadDoublingState } from './doublingState.ts';
import {
  cardToOffer,
  chooseStartOption,
  type FreeOffer,
  MONTH_CARDS,
  type StartConditions,
  type StartOption,
} from './nextHand.ts';
import { findRoomMove, findStayOffer, openStayOffers, type StayOffer } from './roomMove.ts';
import { startLayout } from './startLayout.ts';
import { formatTimeLeft } from './timeLeft.ts';
import { toNextsessions } from './toNextsessions.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameDoubleStart: uigameDoubleStart;
  }
}

/** Vertical position of the start buttons before the first hand, when no other window is open. */
const DEFAULT_Y = -213;
/** Vertical position of the start buttons while the tiles of the last hand are still shown. */
const ABOVE_TILES_Y = -130;
/** Storage key for the last state of the checkbox for doubling a hand. */
const CHECKED_KEY = 'double_useCard';
/** Storage key for the expiry time of the free doublings in the latest notice, so that each notice opens only once. */
const NOTIFIED_KEY = 'double_unlocked';
/** How long the settlement is visible before the notice opens in front of it, in milliseconds. */
const NOTICE_DELAY = 2000;
/** Arguments of `useProp`: double the hand with a card that is valid for some days, or with an unlimited one. */
const BY_DAYS_CARD = 9;
const BY_ENDLESS_CARD = 10;
/** Row of `globalConfig` with the ids of the cards that double every hand for some days. */
const DAYS_CARDS_ROW = 126;

/** Returns what doubling a hand costs in a room. */
function doublingPrice(room: number) {
  const [card = 0, count = 0, advertFlag = 0] = roomRow(room)?.itemuse ?? [];
  return { card, count, allowsAdverts: advertFlag > 0 };
}

const ownedCount = (item: number): number => hub.userBagManager.getValidItemCountById(item);

type Doublings = Pick<StartConditions, 'freeDoublings' | 'endlessDoublings'>;
const NO_FREE_DOUBLINGS: Doublings = { freeDoublings: null, endlessDoublings: null };

/** Returns the player's free doublings. If these are still locked, unlocks them first. */
async function loadFreeDoublings(level: number): Promise<Doublings> {
  const { doubleCardHelper } = hub;
  const [freeDoublings, endlessDoublings] = await Promise.all([
    doubleCardHelper.getDoubleUnLockInfo(),
    doubleCardHelper.getInfiniteInfo(level),
  ]);

  const isLocked = !!freeDoublings && freeDoublings.ex_tm <= 0;
  const hasUnlocked = isLocked && (await doubleCardHelper.unLockDouleCard());
  if (hasUnlocked) return { freeDoublings: await doubleCardHelper.getDoubleUnLockInfo(), endlessDoublings };

  return { freeDoublings, endlessDoublings };
}

function findDaysCard(level: number): number {
  const cards = D.globalConfig[DAYS_CARDS_ROW]?.globalArry;
  return cardToOffer(level, cards?.length ? cards : MONTH_CARDS, (card) => ownedCount(card) > 0);
}

/**
 * The buttons that start a hand in a coin room, with or without doubling it. Before the first hand, they are a window
 * of their own. In settlements, they are a part of the window, and can also lead to other rooms.
 */
@window('ui_game_base://uigameDoubleStart', startLayout)
export class uigameDoubleStart extends formOf(startLayout) {
  private room = 0;
  private isSettlement = false;
  /** Whether this settlement has already opened the activities for players with too few coins for any room. */
  private hasOpenedStayOffers = false;
  /** Replaces the action of the start button at tables that start hands in their own way. */
  private customStart: (() => void) | null = null;
  private envelopeNote: Node | null = null;
  /** Ends the countdown until a card expires, if there is one. */
  private stopTicking = () => {};

  override init(node: Node): void {
    super.init(node);

    UIEventListener.Get(this.btn_start).Click(() => this.onClickStart());
    UIEventListener.Get(this.btn_doublestart).Click(() => this.startDoubled());
    UIEventListener.Get(this.btn_doubleWeeklyCard).Click(() => void hub.doubleCardHelper.useProp(BY_DAYS_CARD));
    this.checkBtn.changed.on((on) => this.onCheckToggle(on));
  }

  /** Shows the buttons for starting a hand that this room allows. */
  setData(room: number, isSettlement = false): void {
    if (room <= 0) return;

    this.room = room;
    this.isSettlement = isSettlement;
    this.hasOpenedStayOffers = false;
    this.customStart = null;
    // Not every room has red envelopes. If this one has, an event shows the remaining number of hands again.
    this.onEnvelope();

    if (!isSettlement) this.node.y = DEFAULT_Y;
    setText(this.btn_start, isSettlement ? '再来一局' : '开始');
    this.hideAll();

    // The start button is shown at once, so that players who want none of the offers don't have to wait for them.
    this.btn_start.active = !this.mustLeaveRoom;
    void this.updateButtons();
  }

  /** Whether the player can't stay in this room, so that the settlement doesn't offer another hand in it. */
  private get mustLeaveRoom(): boolean {
    return this.isSettlement && !!findRoomMove()?.isDue;
  }

  /** Replaces what the start button does. Unused so far; for tables that start hands in their own way. */
  setStartGameFun(start: () => void): void {
    this.customStart = start;
  }

  /** Shows only the start button, for tables that start hands in their own way. */
  initBgbjGData(start: () => void): void {
    this.trackOpening('buttons');
    this.hideAll();
    this.node.y = ABOVE_TILES_Y;
    this.btn_start.active = true;
    this.customStart = start;
  }

  // ---- offers

  /** Loads how the player can start the next hand, and then shows the buttons for it. */
  private async updateButtons(): Promise<void> {
    const isCurrent = this.trackOpening('buttons');
    const level = roomRow(this.room)?.roomlve ?? 0;
    const bagLoaded = hub.userBagManager.getUserBag(ANY_AGE);
    const [{ isAllowed, playedHands }] = await Promise.all([loadDoublingState(), bagLoaded]);
    if (!isCurrent() || !this.isShown) return;

    // New players start their first hand without having to choose anything.
    const isFirstHand = playedHands === 0 && level <= 1 && !this.isSettlement;
    if (isFirstHand) {
      this.onClickStart();
      return;
    }

    const doublings = isAllowed ? await loadFreeDoublings(level) : NO_FREE_DOUBLINGS;
    if (!isCurrent()) return;

    const startOption = this.findStartOption(isAllowed, level, doublings);
    // If a reply got lost, the room may still allow doubling, so the checkbox keeps its state for the next hand.
    const isForbidden = !isAllowed && playedHands >= 0;
    if (isForbidden) storage.set(CHECKED_KEY, 'false');

    this.hideAll();
    this.showStartOption(startOption);

    const offersFreeDoublings = startOption.way === 'free' && !startOption.isEndless && !this.mustLeaveRoom;
    if (offersFreeDoublings && doublings.freeDoublings) this.notifyUnlocked(doublings.freeDoublings, isCurrent);

    if (this.isSettlement) await this.offerRooms(isCurrent);
  }

  /**
   * Opens the notice about new free doublings, once for each offer and only if the player hasn't used any yet. After a
   * hand, it waits until the player has seen the settlement and no other window is in front of it.
   */
  private notifyUnlocked(
    { ex_tm: expiresAt, tm: left, total_tm: total }: FreeDoublings,
    isCurrent: () => boolean,
  ): void {
    const isUnused = left > 0 && left === total;
    const isNotified = storage.get(NOTIFIED_KEY) === String(expiresAt);
    if (!isUnused || isNotified) return;

    const openNotice = () => {
      storage.set(NOTIFIED_KEY, String(expiresAt));
      showForm('uigameDoubleunlockTips', total);
    };
    if (!this.isSettlement) {
      openNotice();
      return;
    }

    // The player may use a free doubling for the next hand before the notice opens. The next settlement then decides
    // again whether to open it.
    const prepareNotice = async () => {
      await sleep(NOTICE_DELAY);
      return isCurrent() && this.isShown ? openNotice : null;
    };
    void hub.userManager.queueOffer(prepareNotice, [UI_NAME.uiGamediss]);
  }

  /** Returns how the player can double the next hand, which depends on their cards and free doublings. */
  private findStartOption(isAllowed: boolean, level: number, doublings: Doublings): StartOption {
    const price = doublingPrice(this.room);
    return chooseStartOption({
      isAllowed,
      ...doublings,
      daysCard: findDaysCard(level),
      hasCards: ownedCount(price.card) >= price.count,
      isTicked: storage.get(CHECKED_KEY) !== 'false',
      now: globalData.getServerTime() / 1000,
    });
  }

  private hideAll(): void {
    this.stopTicking();
    for (const button of this.node.children) button.active = false;
  }

  private showStartOption(option: StartOption): void {
    this.btn_start.active = true;
    if (option.way === 'choice') this.showChoice(option.doubles);
    else if (option.way === 'card') this.showDaysCard(option.card);
    else if (option.way === 'free') this.showFreeOffer(option);
  }

  /** Shows the checkbox for doubling the hand, and stores its state for the next one. */
  private showChoice(doubles: boolean): void {
    storage.set(CHECKED_KEY, String(doubles));
    this.checkBtn.setSilently(doubles);
    this.checkBtn.node.active = true;

    // The note next to the checkbox says how many double cards the player has.
    const price = doublingPrice(this.room);
    const count = ownedCount(price.card);
    this.checkNote.active = true;
    this.checkTxt.text = this.isSettlement ? `剩余${count}张` : `使用加倍卡(剩余${count}张)`;

    // The button that starts a doubled hand is only shown while the checkbox is ticked.
    const priceText = `${D.itemList[price.card]?.itemName ?? ''} x${price.count}`;
    this.btn_doublestart.active = doubles;
    setSubtitle(this.btn_doublestart, this.isForAdvert ? '看广告' : priceText);
  }

  /**
   * Offers to double the hand with a card that is valid for some days, and counts down the time until the card expires.
   */
  private showDaysCard(card: number): void {
    this.btn_doubleWeeklyCard.active = true;

    const expiresAt = hub.userBagManager.getItemExpireTime(card);
    if (!expiresAt) {
      setSubtitle(this.btn_doubleWeeklyCard, '永久有效');
      return;
    }

    const updateTime = () => {
      // Rounded up, so that the card has expired when the countdown ends. Otherwise the same card would be offered
      // again.
      const secondsLeft = Math.max(0, Math.ceil(expiresAt - globalData.getServerTime() / 1000));
      setSubtitle(this.btn_doubleWeeklyCard, `有效期 ${formatTimeLeft(secondsLeft)}`);

      const hasExpired = secondsLeft === 0;
      if (hasExpired) {
        this.stopTicking();
        void this.updateButtons();
      }
    };

    this.schedule(updateTime, 1);
    this.stopTicking = () => this.unschedule(updateTime);
    updateTime();
  }

  private showFreeOffer({ left, total, isEndless }: FreeOffer): void {
    const totalText = total > 0 ? `/${total}` : '';
    this.btn_newPlayerDouble.active = true;
    setSubtitle(this.btn_newPlayerDouble, `剩余${left}${totalText}次`);
    UIEventListener.Get(this.btn_newPlayerDouble).Click(() => {
      if (isEndless) void hub.doubleCardHelper.useProp(BY_ENDLESS_CARD);
      else void this.doubleForFree();
    });
  }

  /**
   * Uses one of the free doublings and starts the hand. If that fails, the buttons are updated. Does nothing more if the
   * player has left in the meantime.
   */
  private async doubleForFree(): Promise<void> {
    const isDoubled = await hub.doubleCardHelper.useFreeDoubleCard();
    if (!this.isShown) return;
    if (isDoubled) this.onClickStart();
    else void this.updateButtons();
  }

  private onCheckToggle(doubles: boolean): void {
    this.showChoice(doubles);
    report('c_double_pick', { check_state: doubles ? '已勾选' : '未勾选' });
  }

  /**
   * Whether the player doubles the hand by watching an advertisement. Some tables allow this if the player has too few
   * double cards.
   */
  private get isForAdvert(): boolean {
    const { card, count, allowsAdverts } = doublingPrice(this.room);
    if (!allowsAdverts || !globalData.getMjconfig()?.table?.doublesForAdverts) return false;
    return ownedCount(card) < count;
  }

  private startDoubled(): void {
    const { card, count } = doublingPrice(this.room);
    if (this.isForAdvert) hub.doubleCardHelper.toDoubleByAd();
    else void hub.doubleCardHelper.toDoubleByProp(count, card);
  }

  // ---- other rooms

  /** Shows the button for moving to another room. If the player can't stay in this one, the start buttons disappear. */
  private async offerRooms(isCurrent: () => boolean): Promise<void> {
    const move = findRoomMove();
    if (!move) return;

    if (move.isDue) this.hideAll();
    if (move.to === 'up') {
      offerRoom(this.btn_upRoom, move.room);
      return;
    }

    if (move.to === 'down') offerRoom(this.btn_downRoom, move.room);

    const stayOffer = await findStayOffer();
    if (!isCurrent()) return;
    if (stayOffer) this.showStayOffer(stayOffer);
    else if (move.to === 'hall') this.btn_start.active = !!globalData.getMjconfig()?.table?.offersCoins;
  }

  /** Shows the button for an activity that tops up the player's balance, so that they can stay in the room. */
  private showStayOffer({ isRefill, words }: StayOffer): void {
    const button = isRefill ? this.btn_buy_lim : this.btn_buy;
    button.active = true;
    if (!isRefill) setSubtitle(button, words);
    UIEventListener.Get(button).Click(() => this.openStayOffer());
  }

  /**
   * Opens an offer that tops up the player's balance. If it has ended, opens the shop in the hall instead, unless the
   * player has continued to another hand in the meantime.
   */
  private async openStayOffer(): Promise<void> {
    report('c_dongshanzaiqi_click', {});
    const currency = currencyOf(currentRoom());
    const hasOpened = await openStayOffers();
    if (hasOpened || !this.isShown) return;
    eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => offerShop(currency));
  }

  // ---- starting the hand

  onClickStart(): void {
    if (this.customStart) {
      this.customStart();
      return;
    }

    if (this.isSettlement) {
      void this.playAgain();
      return;
    }

    // Hides the buttons at once. On a slow connection, the search for players may appear late, and a second tap would
    // pay for another double card.
    this.hide();
    globalData.gameClient?.startGame?.();
  }

  /**
   * Looks for a desk for the next hand. Players with too few coins for any room are offered the activities that give them
   * some instead. If there are none, or with the next tap, they are offered the shop.
   */
  private async playAgain(): Promise<void> {
    const needsCoins = findRoomMove()?.to === 'hall';
    if (needsCoins && !this.hasOpenedStayOffers) {
      this.hasOpenedStayOffers = await waitForOffer(openStayOffers());
      if (this.hasOpenedStayOffers || !this.isShown) return;
    }

    void hub.deskManager.goldAgainPlayGame();
  }

  private get isShown(): boolean {
    return this.node.activeInTree;
  }

  @listen_method(EventName.on_start_game)
  onDoubled(): void {
    if (this.isShown) this.onClickStart();
  }

  /**
   * Called when the player declines to buy double cards. Clears the checkbox for doubling, and starts the hand
   * undoubled.
   */
  @listen_method(EventName.change_double_select_state)
  onDeclined(state: string): void {
    if (!this.isShown) return;
    const doubles = state === 'true';
    this.showChoice(doubles);
    if (state === 'false') this.onClickStart();
  }

  @listen_method(EventName.on_bag_itemChange)
  onBagChange(): void {
    if (this.isShown && !this.customStart) void this.updateButtons();
  }

  /**
   * Updates the buttons in the settlement when the player's coins have changed, because other rooms may be open to
   * them.
   */
  @listen_method(EventName.on_user_change)
  onUserChange({ uid, prop }: UserChange): void {
    if (this.isSettlement && uid === globalData.myUid && prop === 'gold_bean') this.onBagChange();
  }

  @listen_method(EventName.gold_match_game)
  onMatching(): void {
    if (!this.isSettlement) this.hide();
  }

  /** Shows on the start button how many hands are left until the player can open a red envelope. */
  @listen_method(EventName.on_game_hongbao_change)
  onEnvelope(progress?: Events['on_game_hongbao_change'][0]): void {
    this.envelopeNote?.destroy();
    if (!progress) return;

    const [handsLeft] = progress;
    const words = handsLeft > 0 ? `再玩${handsLeft}局可翻牌` : '可翻牌领奖';
    this.envelopeNote = buildNode(badge(words, 'red', { at: [0, -37] }), 'hongbaoTag', this.btn_start);
  }
}

/** Shows a button that takes the player to another room. */
function offerRoom(button: Node, room: number): void {
  button.active = true;
  UIEventListener.Get(button).Click(() => toNextsessions(room));
}
