import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../core/events/EventName.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { clock, type Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { showQuestion } from '../net/questions.ts';
import { hideSideWindows } from '../table/client/start.ts';
import { hideWindows } from '../ui/forms/hideWindows.ts';
import type { BattleModel } from './model/BattleModel.ts';
import { battleRoom, isBalanceAllowed } from './model/BattleRoomConfig.ts';
import { GameModel } from './model/GameModel.ts';
import { OPENING_CARDS, SONG_JING } from './model/itemConfig.ts';
import { battleConnection } from './net/BattleConnection.ts';
import { type BattleHandlers, type BattleMessageName, battleServer, handlerOf } from './net/schema.ts';
import type { CoinSeeker } from './offers/offerCoins.ts';

/** The player's state at the table. `going` leaves a hand for the next one, `bye` for the hall. */
type Stage = 'idle' | 'waiting' | 'asked' | 'playing' | 'out' | 'over' | 'going' | 'bye' | 'hall';

type FlowEvent =
  | 'start'
  | 'leave'
  | 'cancel'
  /** The request to find other players was sent. */
  | 'sent'
  | 'refused'
  | 'poor'
  | 'gaveUp'
  | 'ended'
  /** The server has released the player. */
  | 'left'
  /** The server has reported after a login that there is no hand for the player. */
  | 'free'
  | 'seated';

/** For each stage, the next stage by event. Events that aren't listed change nothing. */
const STAGES: Readonly<Record<Stage, Partial<Record<FlowEvent, Stage>>>> = {
  idle: { start: 'waiting', leave: 'hall' },
  over: { start: 'waiting', leave: 'hall' },
  waiting: { sent: 'asked', cancel: 'idle', leave: 'hall' },
  asked: { refused: 'idle', poor: 'hall', free: 'idle' },
  playing: { gaveUp: 'out', ended: 'over', left: 'hall', free: 'idle' },
  out: { start: 'going', leave: 'bye', ended: 'over', left: 'hall', free: 'idle' },
  going: { left: 'waiting', free: 'waiting', ended: 'waiting' },
  bye: { left: 'hall', free: 'hall', ended: 'hall' },
  hall: {},
};
const ANY_STAGE: Partial<Record<FlowEvent, Stage>> = { seated: 'playing' };

/** The state of the desk in each stage. */
const DESK_STATES: Partial<Record<Stage, DeskState>> = {
  playing: DeskState.playing,
  out: DeskState.over,
  over: DeskState.over,
  going: DeskState.over,
  bye: DeskState.over,
};

/** The server's game id for the battle rooms. */
const GAME_ID = 13;
/**
 * In milliseconds: how long the player can change their mind before the search for other players starts, and the time
 * until the next attempt if the connection is lost.
 */
const [SEARCH_DELAY, RETRY_DELAY] = [1500, 500];
/**
 * How long entering the room may take, in seconds. A slow device still has to load the table, and a hand may be waiting
 * there.
 */
const ENTER_SECONDS = 30;

/** Windows that would cover the table, including the offers that the first one opens. */
const PANELS = [
  'uiActHZStart',
  'uiActGameArtifact',
  'uiActStartGodCard',
  'uigameDoubleStart',
  'UiGameMatching',
] as const;

const NO_COINS = 2;
const REFUSALS: Record<number, string | undefined> = {
  8: '匹配失败，钻石不足',
  13: '匹配失败，没有位置',
  16: '匹配失败，松晶超过上限',
  18: '匹配失败，门票不足',
  20: '非游戏时间段',
  21: '无权限进入',
};

const { battleData } = GameModel;
const toast = (text: string) => hub.UiToast.showToast(text);
/** Messages at the table disappear with it, so `text` is shown in the hall. */
const goToHall = (text = '') => eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => text && toast(text));

/**
 * Controls what happens before and after a hand at a battle room's table: the start, the search for players, and
 * leaving.
 */
export class BattleFlow implements CoinSeeker {
  private stage: Stage = 'idle';
  /** Whether the next hand starts with three dragons. */
  private hasDragons = false;
  /**
   * Whether the server has reported the current state since the last login. Until then, other messages are ignored, no
   * start is offered, and no players are searched for.
   */
  isSettled = false;
  /**
   * Whether the whole table has arrived since it was last requested. It may arrive before the message that announces
   * it.
   */
  hasTable = false;
  private isNew = true;
  private hideWaiting: Stop = () => {};
  private stopSearchTimer: Stop = () => {};
  private stopEnterTimeout: Stop = () => {};

  constructor(private readonly model: BattleModel) {}

  // ---- the connection

  /** Called when the player enters the room. */
  connect(): void {
    this.setRoom(globalData.entergame?.room_id ?? 1);
    this.hideWaiting = hub.UiWaiting.showWaiting('正在进入', ENTER_SECONDS);
    this.stopEnterTimeout = clock.after(1000 * ENTER_SECONDS, () => this.fail('连接失败，请稍后再试'));
  }

  onDisconnected(): void {
    this.isSettled = false;
    // While the hall is signing in again, it shows a message itself.
    if (globalData.loginState) toast('网络已断开，重新连接中！');
  }

  fail(text: string): void {
    this.hideWaiting();
    goToHall(text);
  }

  stop(): void {
    this.stopSearchTimer();
    this.stopEnterTimeout();
    this.hideWaiting();
  }

  /** Until other players are found, the table shows the player's balance in these rooms. */
  private showOwnSeat(): void {
    hub.uiManager.getUiFrm('UiGameUser', (form) => {
      form.show();
      form.showMyInitInfo(hub.userBagManager.getMySongJingCount());
    });
  }

  /** Called when the server has reported the player's state: after a login, and whenever the player joins a table. */
  private settle(): void {
    this.isSettled = true;
    this.stopEnterTimeout();
    this.hideWaiting();
  }

  /** The server may have found players in another room than the requested one. */
  private joinTable({ room_info }: { room_info: { gameType: number } | null }): void {
    const room = (room_info?.gameType ?? 0) % 100;
    if (room) this.setRoom(room);
    this.settle();
    this.hasTable = true;
    this.isNew = false;
    this.handleEvent('seated');
  }

  // ---- stages

  /**
   * Moves on to the next stage. Returns false if the event changes nothing. `text` tells the player why they are
   * leaving.
   */
  handleEvent(event: FlowEvent, text = ''): boolean {
    const next = STAGES[this.stage][event] ?? ANY_STAGE[event];
    if (!next) return false;
    this.stage = next;
    globalData.deskStateType = DESK_STATES[next] ?? DeskState.none;
    this.stopSearchTimer();
    this.stageActions[next]?.(text);
    return true;
  }

  /**
   * Called when the hand has ended. Returns false for a player who has already gone on, and doesn't need to see the
   * result.
   */
  end(): boolean {
    this.handleEvent('ended');
    return this.stage === 'over' || this.stage === 'idle';
  }

  private readonly stageActions: Partial<Record<Stage, (text: string) => void>> = {
    idle: () => {
      // Clears what is left of a hand that has ended while the connection was lost.
      this.clearTable();
      hub.uiManager.HideFrm('UiGameMatching');
      hub.uiManager.get_loaded_ui('UiGameMain')?.setBtnMeunVisible();
      this.showDoubleStartLayer();
    },
    waiting: () => this.openMatching(),
    playing: () => this.hidePanels(),
    out: () => this.showDoubleStartLayer(),
    // A player who has given up still had these windows open. Now they would be behind the settlement.
    over: () => this.hidePanels(),
    going: () => battleConnection.send(battleServer.C2s_Leave),
    bye: () => battleConnection.send(battleServer.C2s_Leave),
    hall: goToHall,
  };

  private readonly handlers: BattleHandlers<[], [], void> = {
    C2s_Rsp_Going_play_game: ({ result }) => {
      // If there is a hand, the whole table follows in another message.
      if (result) {
        this.isSettled = this.hasTable;
        return;
      }
      this.settle();
      const isNew = this.isNew;
      this.isNew = false;
      if (isNew) this.showOwnSeat();
      // The end of the hand hasn't been shown yet, so the settlement comes first.
      if (this.model.result) return;
      // The player's hand has ended, or the search for players has stopped, so the other seats are empty.
      if (STAGES[this.stage].free) this.model.join([]);
      if (this.handleEvent('free')) return;
      // The settlement stays open, unless the player has gone on from it while disconnected.
      const hasGoneOn = this.stage === 'over' && !hub.uiManager.getUIVisible('uiGamebgbjgdiss');
      if (this.stage === 'idle' || hasGoneOn) this.showDoubleStartLayer(isNew || hasGoneOn);
      // Signing in to the hall has closed the search window, so it is opened again.
      if (this.stage === 'waiting') this.openMatching();
    },
    S2c_All_join: (message) => this.joinTable(message),
    S2c_Skill_release: (message) => this.joinTable(message),
    // The server decides in the end whether the hand starts with three dragons, thanks to a card or an advertisement.
    S2c_Game_start: ({ isBegin, buffs }) => {
      if (isBegin) this.hasDragons = buffs[0] === 1 || buffs[0] === 2;
    },
    S2c_Player_leave: ({ id }) => this.model.isOwn(id) && this.handleEvent('left'),
    S2c_OneClick_team_err: ({ e_info }) => {
      if (e_info === NO_COINS) this.handleEvent('poor', '匹配失败，松晶不足');
      else if (this.handleEvent('refused')) toast(REFUSALS[e_info] ?? '匹配错误！');
    },
    C2s_Rsp_Delete_team: ({ result }) => {
      if (!result) toast('取消匹配失败！');
      else if (this.handleEvent('refused')) toast('匹配已取消！');
    },
    // If the player has bought or received coins, they can go on to the next hand.
    S2c_Sync_goods: ({ goods_list }) => {
      const hasCoins = goods_list.some(({ id, num }) => id === SONG_JING && num > 0);
      // Nothing starts automatically while the start window is open, because the player may be looking at other offers.
      // Players who have given up a hand only lacked coins, so they go on at once.
      const isChoosing = this.stage !== 'out' && hub.uiManager.getUIVisible('uiActHZStart');
      if (hasCoins && this.stage !== 'playing' && !isChoosing) this.showDoubleStartLayer(true);
    },
  };

  onMessage(name: BattleMessageName, message: any): void {
    handlerOf(this.handlers, name)?.(message);
  }

  // ---- coins

  get room(): number {
    return GameModel.battleRoomData.battleRoomIndex;
  }

  onReliefReceived(): void {
    this.showDoubleStartLayer(true);
  }

  // ---- the start

  private get hasOpeningCard(): boolean {
    return GameModel.role.getBackpackInfoByID(OPENING_CARDS).size > 0;
  }

  /** Offers the ways to start a hand. If `isAutomatic` is set and there is nothing to choose, it starts at once. */
  showDoubleStartLayer(isAutomatic = false): void {
    if (!this.isSettled || !STAGES[this.stage].start) return;
    const isOut = this.stage === 'out';
    if (isAutomatic && (this.hasOpeningCard || isOut)) {
      this.start(this.hasOpeningCard || this.hasDragons);
      return;
    }
    // Players who have given up a hand need coins first. What they have chosen is kept until then.
    const start = (hasDragons: boolean) => {
      if (!isOut) {
        this.start(hasDragons);
        return;
      }
      this.hasDragons = hasDragons;
      battleData.sendEventCondition('recommended_recharge');
    };
    if (this.hasOpeningCard) {
      hub.uiManager.getUiFrm('uigameDoubleStart', (form) => {
        form.show();
        form.initBgbjGData(() => start(true));
      });
    } else hub.uiManager.getUiFrm('uiActHZStart', (form) => form.show(start, () => this.leave()));
  }

  private hidePanels(): void {
    hideWindows(...PANELS);
  }

  /** Also works while disconnected, because the player may have watched an advertisement for it. */
  start(hasDragons: boolean): void {
    this.hasDragons = hasDragons;
    this.handleEvent('start');
  }

  /** Selects a room that the player can pay for, if possible the current one. */
  private chooseRoom(): void {
    const { battleRoomIndex: currentId, battleRoomInfos: rooms } = GameModel.battleRoomData;
    const balance = hub.userBagManager.getMySongJingCount();
    const room = battleRoom(currentId);
    if (!room || !isBalanceAllowed(room, balance))
      this.setRoom(rooms.find((otherRoom) => isBalanceAllowed(otherRoom, balance))?.id ?? 1);
  }

  setRoom(id: number): void {
    GameModel.battleRoomData.battleRoomIndex = id;
    const { name, base_score: stake, cap } = battleRoom(id) ?? battleRoom(1)!;
    if (globalData.gameData) Object.assign(globalData.gameData, { room: { name, stake, cap: cap * stake } });
    eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo);
  }

  /** Removes everything that is left of the last hand. */
  private clearTable(): void {
    eventMananger.sendEvent(EventName.gold_re_start_match);
    hub.uiManager.get_loaded_ui('UiGameMain')?.on_init();
    hideSideWindows();
    // After a hand, the panels still show its players, so they are closed.
    if (this.model.players.length) hub.uiManager.HideFrm('UiGameUser');
    else this.showOwnSeat();
  }

  private openMatching(): void {
    this.chooseRoom();
    this.hidePanels();
    this.clearTable();
    eventMananger.sendEvent(EventName.gold_match_game);
    hub.uiManager.getUiFrm('UiGameMatching', (form) => {
      form.show();
      form.setBackFun(() => this.cancel());
    });
    this.stopSearchTimer = clock.after(SEARCH_DELAY, () => this.searchPlayers());
  }

  private searchPlayers(): void {
    // Coins that were bought together with a card arrive after it, over the hall's connection.
    this.chooseRoom();
    const { battleRoomIndex: place_id } = GameModel.battleRoomData;
    const gold = hub.userBagManager.getMySongJingCount();
    const searchRequest = { game_id: GAME_ID, place_id, is_goodcard: this.hasDragons, gold };
    if (this.isSettled && battleConnection.send(battleServer.C2s_OneClick_team, searchRequest))
      this.handleEvent('sent');
    else this.stopSearchTimer = clock.after(RETRY_DELAY, () => this.searchPlayers());
  }

  /** Once the search for players has begun, only the server can cancel it. */
  private cancel(): void {
    if (this.handleEvent('cancel')) toast('匹配已取消！');
    else if (this.stage === 'asked') {
      battleConnection.send(battleServer.C2s_Delete_team, {
        game_id: GAME_ID,
        place_id: GameModel.battleRoomData.battleRoomIndex,
      });
    }
  }

  // ---- leaving

  leave(): void {
    if (this.stage === 'playing') toast('游戏过程中不能退出');
    else if (this.stage === 'asked') this.cancel();
    else if (this.stage !== 'out') this.handleEvent('leave');
    else showQuestion({ message: '你是否要返回大厅?', ok: '确定', cancel: '取消' }, () => this.handleEvent('leave'));
  }
}
