import { AppConfig } from '../../core/config/AppConfig.ts';
import { onOffManager } from '../../core/config/OnOffManager.ts';
import { PlayType } from '../../core/constants/PlayType.ts';
import { SCENE_TYPE } from '../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../core/events/EventHelper.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { dovTools } from '../../core/tools/DovTools.ts';
import type { FriendsRoom } from '../../core/wire/hall/friendsRooms.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { app } from '../../engine/app.ts';
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { transformOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { showRules } from '../../hall/school/rules/showRules.ts';
import { hub } from '../../hub.ts';
import { createRequest } from '../../net/hall/hallBase.ts';
import { showQuestion } from '../../net/questions.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import { isWatching } from '../client/mjClientBase.ts';
import { roomOf } from '../client/roomOf.ts';
import { waitEvenIfHidden } from '../client/waitEvenIfHidden.ts';
import { hasDeskRecord, openDeskRecord } from '../coins/openDeskRecord.ts';
import { labelExitButton, leaveFriendsRoom } from '../friends/leaving.ts';
import { MIDDLE_VIEW, type View } from '../protocol/seats.ts';
import { announceOper, announceSign, rollAtTable, SIGN_SECONDS } from './announceOper.ts';
import { showAutoPlayer } from './autoPlayBar.ts';
import { mainLayout, menuHeight } from './mainLayout.ts';
import { showNetDelay } from './netDelay.ts';
import { showWildRow, TURN_UP_SECONDS, turnUpWildRow } from './wildRow.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameMain: UiGameMain;
  }
}

declare module '../../core/events/Events.ts' {
  interface Events {
    /** The argument is 2 if the chat button of a friend room was tapped. No listener needs it. */
    on_gamebf_room_chat: [source?: 2];
  }
}

/** Value of `play_type` for friend rooms whose length is counted in rounds (圈) instead of hands. */
const COUNTED_IN_ROUNDS = 2;
/** Selects the buttons for activities that are shown at coin tables. */
const AT_COIN_TABLE = SCENE_TYPE.COIN_TABLE;
/** Values of `cmd_506`, which switches auto-play. */
const [AUTO_PLAY_OFF, AUTO_PLAY_ON] = [0, 1];

/**
 * Window over the table, with the room's name, the menu, announcements, and the strip that is shown during auto-play.
 */
@window('ui_game_base://UiGameMain', mainLayout)
export class UiGameMain extends formOf(mainLayout) {
  /** Resolves when the last announcement of a player's move has been shown. */
  announcementShown?: Promise<void>;
  private isCountedInRounds = false;

  override init(node: Node): void {
    super.init(node);

    // Buttons at the table.
    UIEventListener.Get(this.btn_record).Click(() => void openDeskRecord());
    UIEventListener.Get(this.btnChat).Click(() => eventMananger.sendEvent(EventName.on_gamebf_room_chat));
    UIEventListener.Get(this.btnAuto).Click(() => this.requestAutoPlay());
    UIEventListener.Get(this.btn_cancle).Click(() => this.close_tuoguan());

    // The menu.
    UIEventListener.Get(this.btnMenu).Click(() => void this.set_menuVisible(true));
    UIEventListener.Get(this.btnSettings).Click(() => this.openSettings());
    UIEventListener.Get(this.btnRules).Click(() => this.openRules());
    UIEventListener.Get(this.btnLeave).Click(() => this.leave());
    UIEventListener.Get(this.mjGM).Click(() => this.openTestTool());
    UIEventListener.Get(this.show_aipai).Click(() => this.toggleHands());
    // The mask also covers the menu button, so the second tap of a double tap must not close the menu that the first
    // has opened.
    UIEventListener.withSharedCooldown(this.bgmask).Click(() => void this.set_menuVisible(false));

    this.netDelay.active = onOffManager.getOnff('game_signal');
    // Animations stand still while the page is hidden, so all moves announced meanwhile would otherwise appear at once.
    this.stopOnDestroy(
      showNetDelay(this.netDelay),
      app.shown.on(() => this.removeAnnouncements()),
    );
  }

  /**
   * Shows the activities in this coin room, with the player's progress. Divine beast rooms (bonus rooms) have no
   * activities.
   */
  showActivities(): void {
    const { goldSiteID: room, entergame } = globalData;
    if (room <= 0 || !globalData.isForCoins() || isWatching()) return;
    if (entergame?.play_type === PlayType.DIVINE_BEASTS) return;
    void hub.activityManager.checkStaticActive(AT_COIN_TABLE, { room_id: String(room) });
  }

  override reload(): void {
    this.on_init();
    this.showActivities();
  }

  /** Restores the initial state of the table's buttons, and removes announcements. */
  on_init(): void {
    this.showButtonsOfTable();
    this.placeDelayIndicator();

    // After a reconnect to a running hand, the player may be on auto-play.
    const isHandRunning = globalData.deskStateType === DeskState.playing;
    this.set_tuoguanPanel(isHandRunning && !!globalData.gameData?.trusteeshipState);

    void this.set_menuVisible(false);
    this.recshow_laizi([]);

    // The streamer's card shows the player's own coins, which aren't in play at a table that they only watch.
    if (globalData.hasExchangeCode && !isWatching()) showForm('uihalllive');

    this.removeAnnouncements();
    this.showGoldRoomInfo();
    void this.ball.refresh();
  }

  /** Shows only the buttons that this kind of table has. */
  private showButtonsOfTable(): void {
    const { isWithoutTrustees, isNotMahjong } = globalData.getMjconfig()?.table ?? {};
    // Friend rooms have a bar of their own and no auto-play. In tournaments players are anonymous, so there is no chat.
    const isAmongFriends = globalData.isAmongFriends();

    this.friendsRoom.active = isAmongFriends;
    this.btnAuto.active = !isAmongFriends && !isWithoutTrustees && !isWatching();
    this.btnChat.active = globalData.isForCoins() && !isWatching();
    this.btn_record.active = hasDeskRecord();
    this.mjGM.active = env.testBuild && AppConfig.ENV === 0 && !isNotMahjong;
    // Activities are about hands that are still to be played, so a replay doesn't show them.
    this.activeBtnArr.node.active = !globalData.IsReplaying;
  }

  /**
   * In friend rooms, the delay indicator is below the menu. Next to the room's buttons, it would overlap the board or
   * the tiles of the player opposite.
   */
  private placeDelayIndicator(): void {
    const bar = globalData.isAmongFriends() ? this.belowMenu : this.corner;
    bar.add(this.netDelay, 0);
  }

  private removeAnnouncements(): void {
    for (const announcementNode of this.effroot.children) announcementNode.removeChildren();
  }

  // ---- the room

  /** Shows the name and the stake of a coin room. Without an id, it is the room that the player is in. */
  @listen_method(GmeventName.refresh_gold_deskinfo)
  showGoldRoomInfo([id]: number[] = []): void {
    const room = roomOf(id);
    this.roomInfo.active = !!room;
    this.watched.active = isWatching();
    if (!room) return;
    this.lb_rule.text = room.name;

    const { stakeLabel = '底分 ' } = globalData.gameData ?? {};
    this.lb_stake.text = `${stakeLabel}${dovTools.format(room.stake)} ${room.special ?? ''}`.trim();
  }

  /** Shows the number of a friend room, and how far the game there has got. */
  setBfRuleinfo({
    bf_pwd: roomNumber,
    ju_shu: total = 0,
    curr_ju: current = 0,
    play_type,
  }: Partial<FriendsRoom>): void {
    this.roomInfo.active = true;
    this.lb_rule.text = `房号 ${roomNumber}`;
    this.isCountedInRounds = play_type === COUNTED_IN_ROUNDS;
    this.setBfju(current, total);
  }

  /** Shows the number of the current hand or round in a friend room, and how many there are. */
  setBfju(current: number, total: number): void {
    if (!globalData.isAmongFriends()) return;
    const unit = this.isCountedInRounds ? '圈' : '局';
    this.lb_stake.text = `${current}/${total}${unit}`;
  }

  // ---- announcements

  /** Announces a special event of a game at a player's seat. `name` is that of its picture. */
  show_sign(view: View, name: string, seconds = SIGN_SECONDS): Promise<void> {
    return announceSign(this, view, `art://tiles/call-${name}`, seconds);
  }

  /** Announces a player's move, such as a kong, with its sign or with `sign` instead. */
  show_oper(player: View, operCode: number, sign?: string): Promise<void> {
    this.announcementShown = announceOper(this, player, operCode, sign);
    return this.announcementShown;
  }

  /** Rolls the dice. Resolves when their values have been shown for a moment. */
  roll(points: readonly number[]): Promise<void> {
    return rollAtTable(this, points);
  }

  /**
   * Returns the node in which announcements for a player appear, or the node in the middle of the table if `view` is
   * unknown.
   */
  announcementNodeOf(view: View): Node {
    return this.effroot.children[view] ?? this.effroot.children[MIDDLE_VIEW]!;
  }

  override wait(seconds: number): Promise<void> {
    return waitEvenIfHidden(this, seconds);
  }

  // ---- wild tiles

  async show_laizi(values: number[]): Promise<void> {
    turnUpWildRow(this.laiziroot, values);
    if (values.length) await this.wait(TURN_UP_SECONDS);
  }

  recshow_laizi(values: number[]): void {
    showWildRow(this.laiziroot, values);
  }

  // ---- the menu

  /** Opens or closes the table's menu. */
  async set_menuVisible(on: boolean): Promise<void> {
    this.btns.active = this.bgmask.active = on;
    if (!on) return;

    labelExitButton(this.btnLeave);
    // Only test servers send the other players' hands.
    this.show_aipai.active = !!hub.uiManager.get_loaded_ui('uigameShowAiPai');
    this.fitMenuToItems();

    this.btns.setScale(0);
    await tween(this.btns).to(0.2, { scale: 1 }, { ease: 'backOut' }).ended();
  }

  private fitMenuToItems(): void {
    const menuItems = this.btnLeave.parent!.children;
    const visibleItems = menuItems.filter(({ active }) => active);
    const height = menuHeight(visibleItems.length);

    const menuTransform = transformOf(this.btns);
    // Keeps the menu's upper edge below its button.
    this.btns.y -= (height - menuTransform.height) / 2;
    menuTransform.height = height;
  }

  /** Prepares the window for tables such as replays, where the player can neither chat nor use auto-play. */
  showAsReplay(): void {
    this.on_init();
    this.btnChat.active = this.btnAuto.active = false;
  }

  setBtnMeunVisible(on = true): void {
    this.btnMenu.active = on;
  }

  /**
   * Hides the menu while the server looks for other players. Meanwhile, players leave with a button in the search
   * window, which also cancels the search.
   */
  @listen_method(EventName.gold_match_game)
  onSearch(): void {
    this.setBtnMeunVisible(false);
    void this.set_menuVisible(false);
  }

  /** Shows the menu again when a hand begins, or after a reconnect to a table. */
  @listen_method([EventName.on_game_desk_init, EventName.ON_GAME_RECONNECT])
  onFound(): void {
    this.setBtnMeunVisible();
  }

  private openSettings(): void {
    void this.set_menuVisible(false);
    showForm(UI_NAME.UiGameSetting);
  }

  private openTestTool(): void {
    void this.set_menuVisible(false);
    showForm('SimpleGM');
  }

  /** Shows or hides the other players' tiles, for testers. */
  private toggleHands(): void {
    void this.set_menuVisible(false);
    hub.uiManager.get_loaded_ui('uigameShowAiPai')?.show_active();
  }

  private openRules(): void {
    void this.set_menuVisible(false);
    const { rulesGame = globalData.gameID } = globalData.getMjconfig()?.table ?? {};
    showRules(rulesGame);
  }

  private leave(): void {
    void this.set_menuVisible(false);
    const { gameClient } = globalData;
    if (gameClient?.leave) gameClient.leave();
    else if (globalData.isAmongFriends()) leaveFriendsRoom();
    else this.leaveCoinTable();
  }

  private leaveCoinTable(): void {
    const closeTable = () => eventMananger.sendEvent(EventName.on_gamebf__closeroom);

    const hasDesk = globalData.deskStateType >= DeskState.waiting;
    if (!hasDesk) {
      closeTable();
      return;
    }

    if (keepDuringHand()) return;
    showQuestion({ message: '你是否要返回大厅?', ok: '确定', cancel: '取消' }, () => {
      // The next hand of a tournament or a series may have begun while the question was open.
      if (keepDuringHand()) return;
      if (isBroke()) hub.msgHelper.sendMsg(globalData.deskID, 0, createRequest(Hall.leaveDeskDuringHand, {}));
      closeTable();
    });
  }

  // ---- auto-play

  /** Switches auto-play on, or tells the player that it isn't possible now. */
  requestAutoPlay(): void {
    const { deskStateType, gameClient } = globalData;
    if (deskStateType === DeskState.over) {
      hub.UiToast.showToast('牌局已结束，不能托管！');
      return;
    }

    if (globalData.gameData?.trusteeshipState) return;

    const areTilesPlayed = deskStateType === DeskState.playing && !gameClient?.isBidding;
    if (!areTilesPlayed) {
      hub.UiToast.showToast('牌局开始才能托管！');
      return;
    }

    globalData.gameData!.trusteeshipState = true;
    gameClient?.cmd_506(AUTO_PLAY_ON);
    eventMananger.sendEvent(EventName.CLICK_TUOGUAN);
  }

  /** Shows or hides the auto-play strip. Unless `kind` is 0, the player can't end auto-play. */
  set_tuoguanPanel(on: boolean, kind = 0): void {
    const mayEnd = kind === 0;
    if (on && !this.tuoguan.active) showAutoPlayer(this);
    this.tuoguan.active = on;
    this.btn_cancle.active = mayEnd;
    this.img_tips.node.active = !mayEnd;
  }

  /** Moves the auto-play strip, for games where it would cover too much of the hand or of the played cards. */
  moveAutoPlayStrip(x: number, y: number, scale = 1): void {
    this.tuoguan.component(Widget)!.enabled = false;
    this.tuoguan.setPosition(x, y).setScale(scale);
  }

  /**
   * Shows or hides the auto-play strip after the server has sent which players are on auto-play. If the strip is
   * already right, it isn't changed, because it may show that the player can't end auto-play.
   */
  set_showtuoguan(seats: object[]): void {
    const isOnAutoPlay = !!globalData.gameData?.trusteeshipState;
    const isStripShown = this.tuoguan.active;
    if (seats.length && isOnAutoPlay !== isStripShown) this.set_tuoguanPanel(isOnAutoPlay);
  }

  close_tuoguan(): void {
    this.set_tuoguanPanel(false);
    if (!globalData.gameData?.trusteeshipState) return;
    globalData.gameClient?.cmd_506(AUTO_PLAY_OFF);
    // Removes the auto-play mark from the player's panel at once. Otherwise, it would stay until all earlier moves have
    // been shown and the server's confirmation is handled.
    hub.uiManager.get_loaded_ui('UiGameUser')?.set_userdelegate(0, false);
  }
}

/** Whether the player has run out of coins, so that they no longer take part in the hand. */
const isBroke = () => !!globalData.gameData?.is_GoldFly;

/**
 * Returns true if the player can't leave now, which they are told. This is the case during a hand and right before it,
 * because the others would have nobody to play against.
 */
function keepDuringHand(): boolean {
  const { deskStateType } = globalData;
  const isBeforeOrDuringHand = deskStateType === DeskState.waiting || deskStateType === DeskState.playing;
  const mustStay = isBeforeOrDuringHand && !isBroke();
  if (mustStay) hub.UiToast.showToast('游戏过程中不能退出');
  return mustStay;
}
