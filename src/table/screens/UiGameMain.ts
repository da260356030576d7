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
import { env } from '../../engine/env.ts';
import type { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { sizeOf } from '../../engine/widgets/UITransform.ts';
import { Widget } from '../../engine/widgets/Widget.ts';
import { showRules } from '../../hall/school/rules/showRules.ts';
import { hub } from '../../hub.ts';
import { ask } from '../../net/ask.ts';
import { hallMessage } from '../../net/hall/hallBase.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { window } from '../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../ui/forms/UiFrmBase.ts';
import { UI_NAME } from '../../ui/UI_NAME.ts';
import { isWatching, type mjClientBase } from '../client/mjClientBase.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { roomOf } from '../client/roomOf.ts';
import { hasDeskRecord, openDeskRecord } from '../coins/openDeskRecord.ts';
import { leaveFriendsRoom, nameWayOut } from '../friends/leaving.ts';
import type { View } from '../protocol/seats.ts';
import { callOper, callOut, rollAtTable, SIGN } from './callOut.ts';
import { mainLayout, menuHeight } from './mainLayout.ts';
import { followDelay } from './netDelay.ts';
import { showStandIn } from './standIn.ts';
import { showWildRow, TURN_UP, turnUpWildRow } from './wildRow.ts';

declare module '../../ui/forms/Forms.ts' {
  interface Forms {
    UiGameMain: UiGameMain;
  }
}

/** A friends room that counts them, and not single hands. */
const ROUNDS = 2;

/** What lies over every table: room, menu, what is called out, and the trusteeship. */
@window('ui_game_base://UiGameMain', mainLayout)
export class UiGameMain extends formOf(mainLayout) {
  /** Resolves when the last operation that was called out has been seen. */
  called?: Promise<void>;
  private countsRounds = false;

  override init(node: Node): void {
    super.init(node);
    const clicks: [Node, () => void][] = [
      [this.btnMenu, () => void this.set_menuVisible(true)],
      [this.btn_record, () => void openDeskRecord()],
      [this.btnChat, () => eventMananger.sendEvent(EventName.on_gamebf_room_chat)],
      [this.btnAuto, () => this.askForTrustee()],
      [this.btn_cancle, () => this.close_tuoguan()],
      [this.btnSettings, () => this.openSettings()],
      [this.btnRules, () => this.openRules()],
      [this.btnLeave, () => this.leave()],
      [this.mjGM, () => this.openTestTool()],
      [this.show_aipai, () => this.showHands()],
    ];
    for (const [button, act] of clicks) UIEventListener.Get(button).Click(act);
    // It lies over the menu's button, too: the second tap of two there must not close what the first has opened.
    UIEventListener.Get(this.bgmask, true, true).Click(() => void this.set_menuVisible(false));
    this.netDelay.active = onOffManager.getOnff('game_signal');
    this.whenGone(followDelay(this.netDelay));
  }

  /**
   * What runs in this coin room, and how far the player is with it; a beast's room has none. Who has just sat down is told
   * when his desk is found.
   */
  showActivities(): void {
    const { goldSiteID: room, entergame } = globalData;
    if (room <= 0 || !globalData.isForCoins() || isWatching()) return;
    if (entergame?.play_type === PlayType.DIVINE_BEASTS) return;
    void hub.activityManager.checkStaticActive(SCENE_TYPE.TYPE_7, { room_id: String(room) });
  }

  override reload(): void {
    this.on_init();
    this.showActivities();
  }

  /** As before a hand. */
  on_init(): void {
    // Friends have a bar of their own, and play themselves. In a tournament nobody knows the others.
    const isAmongFriends = globalData.isAmongFriends();
    this.btnAuto.active = !isAmongFriends;
    this.btnChat.active = globalData.isForCoins();
    this.friendsRoom.active = isAmongFriends;
    const { isWithoutTrustees, isWithoutTiles } = globalData.getMjconfig()?.table ?? {};
    if (isWithoutTrustees) this.btnAuto.active = false;
    this.mjGM.active = env.testBuild && AppConfig.ENV === 0 && !isWithoutTiles;
    // Beside friends' buttons it would lie on the board, or on what the player opposite has laid out.
    (isAmongFriends ? this.belowMenu : this.corner).add(this.netDelay, 0);
    this.btn_record.active = hasDeskRecord();
    // It tells of hands that are still to be played.
    this.activeBtnArr.node.active = !globalData.IsReplaying;
    // Who comes back into a hand may have let the table play for him.
    this.set_tuoguanPanel(globalData.deskStateType === DeskState.playing && !!this.data?.trusteeshipState);
    void this.set_menuVisible(false);
    this.recshow_laizi([]);
    // It tells the player's own coins, which aren't at a table that he only watches.
    if (globalData.hasExchangeCode && !isWatching()) hub.uiManager.getUiFrm('uihalllive', (form) => form.show());
    for (const place of this.effroot.children) place.removeChildren();
    this.showGoldRoomInfo();
    void this.ball.refresh();
  }

  // ---- the room

  @listen_method(GmeventName.refresh_gold_deskinfo)
  showGoldRoomInfo([id]: number[] = []): void {
    const room = roomOf(id);
    this.roomInfo.active = !!room;
    this.watched.active = isWatching();
    if (!room) return;
    this.lb_rule.text = room.name;
    this.lb_stake.text = `底分 ${dovTools.format(room.stake)} ${room.special ?? ''}`.trim();
  }

  setBfRuleinfo({ bf_pwd, ju_shu = 0, curr_ju = 0, play_type }: Partial<FriendsRoom>): void {
    this.roomInfo.active = true;
    this.lb_rule.text = `房号 ${bf_pwd}`;
    this.countsRounds = play_type === ROUNDS;
    this.setBfju(curr_ju, ju_shu);
  }

  setBfju(hand: number, hands: number): void {
    if (globalData.isAmongFriends()) this.lb_stake.text = `${hand}/${hands}${this.countsRounds ? '圈' : '局'}`;
  }

  // ---- what is called out

  /** A word of the game's own, by the name of its drawing. */
  show_sign(view: View, name: string, seconds = SIGN): Promise<void> {
    return callOut(this, view, `art://tiles/call-${name}`, seconds);
  }

  /** `sign` is called out in place of the usual word. */
  show_oper(player: View, code: number, sign?: string): Promise<void> {
    this.called = callOper(this, player, code, sign);
    return this.called;
  }

  roll(points: readonly number[]): Promise<void> {
    return rollAtTable(this, points);
  }

  /** Where something is called out for a player. */
  placeOf(view: View): Node {
    return this.effroot.child(String(view)) ?? this.effroot.child('4')!;
  }

  // ---- wild tiles

  async show_laizi(values: number[]): Promise<void> {
    turnUpWildRow(this.laiziroot, values);
    if (values.length) await this.wait(TURN_UP);
  }

  recshow_laizi(values: number[]): void {
    showWildRow(this.laiziroot, values);
  }

  // ---- the menu

  async set_menuVisible(on: boolean): Promise<void> {
    this.btns.active = this.bgmask.active = on;
    if (!on) return;
    nameWayOut(this.btnLeave);
    // Only a server for tests has told them.
    this.show_aipai.active = !!hub.uiManager.get_loaded_ui('uigameShowAiPai');
    const size = sizeOf(this.btns);
    const height = menuHeight(this.btnLeave.parent!.children.filter(({ active }) => active).length);
    // Its upper edge stays below the button.
    this.btns.y -= (height - size.height) / 2;
    size.height = height;
    this.btns.setScale(0);
    await tween(this.btns).to(0.2, { scale: 1 }, { ease: 'backOut' }).ended();
  }

  /** Nothing can be done at the table but leave it. */
  showAsReplay(): void {
    this.on_init();
    this.btnChat.active = this.btnAuto.active = false;
  }

  setBtnMeunVisible(on = true): void {
    this.btnMenu.active = on;
  }

  /** While players are looked for the way out is in the window that says so: it also ends the search. */
  @listen_method(EventName.gold_match_game)
  onSearch(): void {
    this.setBtnMeunVisible(false);
    void this.set_menuVisible(false);
  }

  /** That players were found may have been told while the line was dead. */
  @listen_method([EventName.on_game_desk_init, EventName.ON_GAME_RECONNECT])
  onFound(): void {
    this.setBtnMeunVisible();
  }

  private openSettings(): void {
    void this.set_menuVisible(false);
    hub.uiManager.getUiFrm(UI_NAME.UiGameSetting, (form) => form.show());
  }

  private openTestTool(): void {
    void this.set_menuVisible(false);
    hub.uiManager.getUiFrm('SimpleGM', (form) => form.show());
  }

  /** What the others hold. */
  private showHands(): void {
    void this.set_menuVisible(false);
    hub.uiManager.get_loaded_ui('uigameShowAiPai')?.show_active();
  }

  private openRules(): void {
    void this.set_menuVisible(false);
    showRules(globalData.gameID);
  }

  private leave(): void {
    void this.set_menuVisible(false);
    const { deskStateType, deskID, gameClient } = globalData;
    if (gameClient?.leave) {
      gameClient.leave();
      return;
    }
    if (globalData.isAmongFriends()) {
      leaveFriendsRoom();
      return;
    }
    const isOut = !!this.data?.is_GoldFly;
    const close = () => eventMananger.sendEvent(EventName.on_gamebf__closeroom);
    if (deskStateType < DeskState.waiting) {
      close();
      return;
    }
    // Also in the moment before the hand: the others would play against nobody.
    if (!isOut && (deskStateType === DeskState.waiting || deskStateType === DeskState.playing)) {
      hub.UiToast.showToast('游戏过程中不能退出');
      return;
    }
    ask({ message: '你是否要返回大厅?', ok: '确定', cancel: '取消' }, () => {
      if (isOut) hub.msgHelper.sendMsg(deskID, 0, hallMessage(113014, {}));
      close();
    });
  }

  // ---- trusteeship

  private get data(): mjDataBase | undefined {
    return globalData.gameData as mjDataBase | undefined;
  }

  askForTrustee(): void {
    const { deskStateType, gameClient } = globalData;
    if (this.data?.trusteeshipState) return;
    if (deskStateType !== DeskState.playing || gameClient?.isBidding) {
      hub.UiToast.showToast(deskStateType === DeskState.over ? '牌局已结束，不能托管！' : '牌局开始才能托管！');
      return;
    }
    this.data!.trusteeshipState = true;
    gameClient?.cmd_506(1);
    eventMananger.sendEvent(EventName.CLICK_TUOGUAN);
  }

  /** Kind 1 can't be left. */
  set_tuoguanPanel(on: boolean, kind = 0): void {
    if (on && !this.tuoguan.active) showStandIn(this);
    this.tuoguan.active = on;
    this.btn_cancle.active = kind === 0;
    this.img_tips.node.active = kind !== 0;
  }

  /** Where it would cover too much of the hand, or of what is played, it stands elsewhere. */
  placeStrip(x: number, y: number, scale = 1): void {
    this.tuoguan.component(Widget)!.enabled = false;
    this.tuoguan.setPosition(x, y).setScale(scale);
  }

  /** One that can't be left stays so. */
  set_showtuoguan(seats: object[]): void {
    const on = !!this.data?.trusteeshipState;
    if (seats.length && on !== this.tuoguan.active) this.set_tuoguanPanel(on);
  }

  close_tuoguan(): void {
    this.set_tuoguanPanel(false);
    if (!this.data?.trusteeshipState) return;
    (globalData.gameClient as mjClientBase | undefined)?.cmd_506(0);
    // The table says so only after the moves that are still to be shown.
    hub.uiManager.get_loaded_ui('UiGameUser')?.set_userdelegate(0, false);
  }
}
