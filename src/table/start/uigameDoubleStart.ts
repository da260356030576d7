import { D } from '../../core/config/D.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import type { Events } from '../../core/events/Events.ts';
import { report } from '../../core/events/report.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { FreeDoublings } from '../../core/wire/hall/coinRooms.ts';
import type { Node } from '../../engine/Node.ts';
import { storage } from '../../engine/storage.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import type { UserChange } from '../../services/player/UserData.ts';
import { offerShop } from '../../services/rooms/entry.ts';
import { currencyOf, currentRoom, roomRow } from '../../services/rooms/roomRows.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { setText } from '../../ui/kit/elements/basic.ts';
import { badge } from '../../ui/kit/elements/rewards.ts';
import { buildNode } from '../../ui/kit/layout.ts';
import { cardToOffer, chooseStartOption, MONTH_CARDS, type StartOption } from './nextHand.ts';
import { findRoomMove, findStayOffer } from './roomMove.ts';
import { startLayout } from './startLayout.ts';
import { formatTimeLeft } from './timeLeft.ts';
import { toNextsessions } from './toNextsessions.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    uigameDoubleStart: uigameDoubleStart;
  }
}

/** Vertical position if no other window is open. */
const DEFAULT_Y = -213;
/** Vertical position while the tiles of the last hand are still shown. */
const ABOVE_TILES_Y = -130;
const CHECKED_KEY = 'double_useCard';
/** Storage key for the end of the free doublings that the player was last told about. */
const NOTIFIED_KEY = 'double_unlocked';
const BY_DAYS_CARD = 9;
const BY_ENDLESS_CARD = 10;

/**
 * The buttons that start a hand in a coin room, with or without doubling it. They are shown alone before the first
 * hand, and in settlements, where they also lead to other rooms.
 */
@window('ui_game_base://uigameDoubleStart', startLayout)
export class uigameDoubleStart extends formOf(startLayout) {
  private room = 0;
  private isSettlement = false;
  private begin: (() => void) | null = null;
  private stopTicking = () => {};

  override init(node: Node): void {
    super.init(node);
    const clicks: [Node, () => void][] = [
      [this.btn_start, () => this.onClickStart()],
      [this.btn_doublestart, () => this.startDoubled()],
      [this.btn_doubleWeeklyCard, () => void hub.doubleCardHelper.useProp(BY_DAYS_CARD)],
    ];
    for (const [button, onClick] of clicks) UIEventListener.Get(button).Click(onClick);
    this.checkBtn.changed.on((on) => this.onCheckToggle(on));
  }

  /** Shows the buttons that the room allows. */
  setData(room: number, isSettlement = false): void {
    if (room <= 0) return;
    if (!isSettlement) this.node.y = DEFAULT_Y;
    Object.assign(this, { room, isSettlement, begin: null });
    setText(this.btn_start, isSettlement ? '再来一局' : '开始');
    this.hideAll();
    // Shown at once, so that players who want none of the offers don't have to wait for them.
    this.btn_start.active = !isSettlement || !findRoomMove()?.isDue;
    void this.updateButtons();
  }

  /** Replaces what the start button does. Unused so far; for tables that start hands in their own way. */
  setStartGameFun(start: () => void): void {
    this.begin = start;
  }

  /** Shows only the start button, for tables that start hands in their own way. */
  initBgbjGData(start: () => void): void {
    this.trackOpening('buttons');
    this.hideAll();
    this.node.y = ABOVE_TILES_Y;
    this.btn_start.active = true;
    this.begin = start;
  }

  // ---- offers

  private get card(): number {
    return roomRow(this.room)?.itemuse?.[0] ?? 0;
  }

  private get need(): number {
    return roomRow(this.room)?.itemuse?.[1] ?? 0;
  }

  /** Keeps the current buttons until all responses have arrived. */
  private async updateButtons(): Promise<void> {
    const isCurrent = this.trackOpening('buttons');
    const { doubleCardHelper, userBagManager } = hub;
    const level = roomRow(this.room)?.roomlve ?? 0;
    let isAllowed = false;
    let hands = -1;
    await doubleCardHelper.canshowDoubleCard((allowed, played) => {
      isAllowed = allowed;
      hands = played;
    });
    if (!isCurrent() || !this.isShown) return;
    if (hands === 0 && level <= 1 && !this.isSettlement) return this.onClickStart();
    const [state, endless] = isAllowed
      ? await Promise.all([doubleCardHelper.getDoubleUnLockInfo(), doubleCardHelper.getInfiniteInfo(level)])
      : [null, null];
    let free = state;
    if (free && free.ex_tm <= 0 && (await doubleCardHelper.unLockDouleCard())) {
      free = await doubleCardHelper.getDoubleUnLockInfo();
    }
    if (!isCurrent()) return;
    const cards = D.globalConfig[126]?.globalArry;
    const hasCard = (card: number) => userBagManager.getValidItemCountById(card) > 0;
    const startOption = chooseStartOption({
      isAllowed,
      free,
      endless,
      card: cardToOffer(level, cards?.length ? cards : MONTH_CARDS, hasCard),
      hasCards: userBagManager.getValidItemCountById(this.card) >= this.need,
      isTicked: storage.get(CHECKED_KEY) !== 'false',
      now: globalData.getServerTime() / 1000,
    });
    if (!isAllowed) storage.set(CHECKED_KEY, 'false');
    this.hideAll();
    this.offer(startOption);
    if (startOption.way === 'free' && !startOption.isEndless && free) notifyUnlocked(free);
    if (this.isSettlement) await this.offerRooms(isCurrent);
  }

  private hideAll(): void {
    this.stopTicking();
    for (const button of this.node.children) button.active = false;
  }

  private offer(start: StartOption): void {
    const show = {
      plain: () => {},
      choice: ({ doubles }: StartOption & { way: 'choice' }) => this.showChoice(doubles),
      card: ({ card }: StartOption & { way: 'card' }) => this.showDaysCard(card),
      free: ({ left, total, isEndless }: StartOption & { way: 'free' }) => this.showFree(left, total, isEndless),
    };
    this.btn_start.active = true;
    (show[start.way] as (start: StartOption) => void)(start);
  }

  private showChoice(doubles: boolean): void {
    storage.set(CHECKED_KEY, String(doubles));
    this.checkBtn.setSilently(doubles);
    this.checkBtn.node.active = this.checkNote.active = true;
    this.btn_doublestart.active = doubles;
    const count = hub.userBagManager.getValidItemCountById(this.card);
    this.checkTxt.text = this.isSettlement ? `剩余${count}张` : `使用加倍卡(剩余${count}张)`;
    const price = this.isForAdvert ? '看广告' : `${D.itemList[this.card]?.itemName ?? ''} x${this.need}`;
    setSubText(this.btn_doublestart, price);
  }

  private showDaysCard(card: number): void {
    this.btn_doubleWeeklyCard.active = true;
    const expiresAt = hub.userBagManager.getItemExpireTime(card);
    if (!expiresAt) return void setSubText(this.btn_doubleWeeklyCard, '永久有效');
    const updateTime = () => {
      // Rounded up, so that the card has expired when the countdown ends. Otherwise the same card would be offered
      // again.
      const left = Math.max(0, Math.ceil(expiresAt - globalData.getServerTime() / 1000));
      setSubText(this.btn_doubleWeeklyCard, `有效期 ${formatTimeLeft(left)}`);
      if (left > 0) return;
      this.stopTicking();
      void this.updateButtons();
    };
    this.schedule(updateTime, 1);
    this.stopTicking = () => this.unschedule(updateTime);
    updateTime();
  }

  private showFree(left: number, total: number, isEndless: boolean): void {
    this.btn_newPlayerDouble.active = true;
    setSubText(this.btn_newPlayerDouble, `剩余${left}${total > 0 ? `/${total}` : ''}次`);
    UIEventListener.Get(this.btn_newPlayerDouble).Click(async () => {
      if (isEndless) return hub.doubleCardHelper.useProp(BY_ENDLESS_CARD);
      if (await hub.doubleCardHelper.useFreeDoubleCard()) this.onClickStart();
      else if (this.isShown) void this.updateButtons();
    });
  }

  private onCheckToggle(on: boolean): void {
    this.showChoice(on);
    report('c_double_pick', { check_state: on ? '已勾选' : '未勾选' });
  }

  /** At some tables, players with too few cards can watch an advertisement instead. */
  private get isForAdvert(): boolean {
    const takesCards = (roomRow(this.room)?.itemuse?.[2] ?? 0) > 0;
    if (!takesCards || !globalData.getMjconfig()?.table?.doublesForAdverts) return false;
    return hub.userBagManager.getValidItemCountById(this.card) < this.need;
  }

  private startDoubled(): void {
    if (this.isForAdvert) hub.doubleCardHelper.toDoubleByAd();
    else void hub.doubleCardHelper.toDoubleByProp(this.need, this.card);
  }

  // ---- other rooms

  private async offerRooms(isCurrent: () => boolean): Promise<void> {
    const move = findRoomMove();
    if (!move) return;
    if (move.isDue) this.hideAll();
    if (move.to !== 'hall') {
      const button = move.to === 'up' ? this.btn_upRoom : this.btn_downRoom;
      button.active = true;
      UIEventListener.Get(button).Click(() => toNextsessions(move.room));
    }
    if (move.to !== 'up') await this.offerToStay(isCurrent);
  }

  private async offerToStay(isCurrent: () => boolean): Promise<void> {
    const offer = await findStayOffer();
    if (!offer || !isCurrent()) return;
    const button = offer.words ? this.btn_buy : this.btn_buy_lim;
    button.active = true;
    if (offer.words) setSubText(button, offer.words);
    UIEventListener.Get(button).Click(async () => {
      report('c_dongshanzaiqi_click', {});
      const currency = currencyOf(currentRoom());
      if (await offer.ask()) return;
      eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => offerShop(currency));
    });
  }

  // ---- the start

  onClickStart(): void {
    if (this.begin) this.begin();
    else if (this.isSettlement) hub.deskManager.goldAgainPlayGame();
    else {
      // Hidden at once, because the search may appear late on a slow connection, and a second tap would pay for another
      // card.
      this.hide();
      globalData.gameClient?.startGame?.();
    }
  }

  private get isShown(): boolean {
    return this.node.activeInTree;
  }

  @listen_method(EventName.on_start_game)
  onDoubled(): void {
    if (this.isShown) this.onClickStart();
  }

  @listen_method(EventName.change_double_select_state)
  onDeclined(state: string): void {
    if (!this.isShown) return;
    this.showChoice(state === 'true');
    if (state === 'false') this.onClickStart();
  }

  @listen_method(EventName.on_bag_itemChange)
  onBagChange(): void {
    if (this.isShown && !this.begin) void this.updateButtons();
  }

  /** The player may be able to enter another room now. */
  @listen_method(EventName.on_user_change)
  onUserChange({ uid, prop }: UserChange): void {
    if (this.isSettlement && uid === globalData.myUid && prop === 'gold_bean') this.onBagChange();
  }

  @listen_method(EventName.gold_match_game)
  onMatching(): void {
    if (!this.isSettlement) this.hide();
  }

  /** Shows how many hands are left until a red envelope can be opened, and nothing once it has been. */
  @listen_method(EventName.on_game_hongbao_change)
  onEnvelope(progress?: Events['on_game_hongbao_change'][0]): void {
    const { btn_start: button } = this;
    button.child('hongbaoTag')?.destroy();
    if (!progress) return;
    const words = progress[0] > 0 ? `再玩${progress[0]}局可翻牌` : '可翻牌领奖';
    buildNode(badge(words, 'red', { at: [0, -37] }), 'hongbaoTag', button);
  }
}

function setSubText(button: Node, words: string): void {
  button.child('sub')!.component(Label)!.text = words;
}

/** Tells the player about free doublings once, and only while none has been used. */
function notifyUnlocked({ ex_tm, tm, total_tm }: FreeDoublings): void {
  if (tm !== total_tm || tm <= 0 || storage.get(NOTIFIED_KEY) === String(ex_tm)) return;
  storage.set(NOTIFIED_KEY, String(ex_tm));
  hub.uiManager.getUiFrm('uigameDoubleunlockTips', (form) => form.show(total_tm));
}
