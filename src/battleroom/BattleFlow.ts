import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../core/events/EventName.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { clock, type Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { showQuestion } from '../net/questions.ts';
import { hideSideWindows } from '../table/client/sideWindows.ts';
import { hideWindows } from '../ui/forms/hideWindows.ts';
import { showAndSetUp, showForm } from '../ui/forms/showForm.ts';
import type { BattleModel } from './model/BattleModel.ts';
import { battleRoom, isBalanceAllowed, LOWEST_ROOM } from './model/BattleRoomConfig.ts';
import { GameModel } from './model/GameModel.ts';
import { OPENING_CARDS, SONG_JING } from './model/itemConfig.ts';
import { battleConnection } from './net/BattleConnection.ts';
import {
  type BattleContent,
  type BattleHandlers,
  type BattleMessageName,
  battleServer,
  handlerOf,
} from './net/schema.ts';
import type { CoinSeeker } from './offers/offerCoins.ts';

type Stage =
  /** The player hasn't chosen to start a hand yet. */
  | 'idle'
  /**
   * The player has chosen to start, but the server hasn't been asked to find other players yet. Until then, the player
   * can cancel at once.
   */
  | 'matching'
  /** The server is searching for other players. */
  | 'searching'
  | 'playing'
  /** The player has given up the hand, which continues without them. */
  | 'givenUp'
  | 'handEnded'
  /** The server is being asked to release the player from a hand that they have given up, so that they can go on. */
  | 'leavingForNextHand'
  | 'leavingForHall'
  | 'inHall';

type FlowEvent =
  | 'start'
  | 'leave'
  | 'cancel'
  /** The request to find other players was sent. */
  | 'searchSent'
  | 'refused'
  | 'lacksCoins'
  | 'gaveUp'
  | 'ended'
  /** The server has released the player from the table. */
  | 'released'
  /** The server has reported after a login that there is no hand for the player. */
  | 'noHandFound'
  /** The player has joined a table, or is back at it. */
  | 'seated';

/** For each stage, the next stage by event. Other events change nothing, except those in `FROM_ANY_STAGE`. */
const STAGES: Readonly<Record<Stage, Partial<Record<FlowEvent, Stage>>>> = {
  idle: { start: 'matching', leave: 'inHall' },
  handEnded: { start: 'matching', leave: 'inHall' },
  matching: { searchSent: 'searching', cancel: 'idle', leave: 'inHall' },
  searching: { refused: 'idle', lacksCoins: 'inHall', noHandFound: 'idle' },
  playing: { gaveUp: 'givenUp', ended: 'handEnded', released: 'inHall', noHandFound: 'idle' },
  givenUp: {
    start: 'leavingForNextHand',
    leave: 'leavingForHall',
    ended: 'handEnded',
    released: 'inHall',
    noHandFound: 'idle',
  },
  leavingForNextHand: { released: 'matching', noHandFound: 'matching', ended: 'matching' },
  leavingForHall: { released: 'inHall', noHandFound: 'inHall', ended: 'inHall' },
  inHall: {},
};
/** Events that lead to the same stage, whatever the current stage is. */
const FROM_ANY_STAGE: Partial<Record<FlowEvent, Stage>> = { seated: 'playing' };

/** The state of the desk in each stage. If a stage isn't listed, it is `DeskState.none`. */
const DESK_STATES: Partial<Record<Stage, DeskState>> = {
  playing: DeskState.playing,
  givenUp: DeskState.over,
  handEnded: DeskState.over,
  leavingForNextHand: DeskState.over,
  leavingForHall: DeskState.over,
};

/** The id that the battle rooms have among the server's games. */
const GAME_ID = 13;
/** All room ids are lower than this number. In messages, the last two digits of `gameType` are the room id. */
const ROOM_ID_LIMIT = 100;
/** How long the player can cancel before the search for other players starts, in milliseconds. */
const SEARCH_DELAY = 1500;
/** The time until the next attempt to start the search if there is no connection, in milliseconds. */
const RETRY_DELAY = 500;
/**
 * How long entering the room may take, in seconds. A slow device still has to load the table, and a hand may be waiting
 * there.
 */
const ENTER_SECONDS = 30;

/** Windows shown between two hands. They would cover the table. */
const PANELS = [
  'uiActHZStart',
  'uiActGameArtifact',
  'uiActStartGodCard',
  'uigameDoubleStart',
  'UiGameMatching',
] as const;

/** The server's reason for refusing to search for players if this player has too few coins for the room. */
const NO_COINS = 2;
/** What the player is told if the server refuses to search for other players, by the server's reason. */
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
/** Takes the player from the table to the hall, and shows `text` there. */
const goToHall = (text = '') =>
  eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => {
    if (text) toast(text);
  });

/**
 * Controls what happens before and after a hand at a battle room's table: the start, the search for players, and
 * leaving.
 */
export class BattleFlow implements CoinSeeker {
  private stage: Stage = 'idle';
  /** Whether the current hand has started with three dragons, or whether the next one should. */
  private hasDragons = false;
  /**
   * Whether the server has sent the player's current state since the last login: their table, or that there is no hand
   * for them. Until then, messages don't reach the table, no start is offered, and no players are searched for.
   */
  isSettled = false;
  /**
   * Whether the server has sent all tiles and players of the table since they were last requested. They may arrive
   * before the server's reply that there is a hand.
   */
  hasTable = false;
  /** True until the server has reported for the first time whether there is a hand for the player. */
  private isNew = true;
  private hideWaiting: Stop = () => {};
  private stopSearchTimer: Stop = () => {};
  private stopEnterTimeout: Stop = () => {};

  constructor(private readonly model: BattleModel) {}

  // ---- the connection

  /** Called when the player enters the room. */
  connect(): void {
    this.setRoom(globalData.entergame?.room_id ?? LOWEST_ROOM);
    this.hideWaiting = hub.UiWaiting.showWaiting('正在进入', ENTER_SECONDS);
    this.stopEnterTimeout = clock.after(1000 * ENTER_SECONDS, () => this.fail('连接失败，请稍后再试'));
  }

  onDisconnected(): void {
    this.isSettled = false;
    // While the player is being signed in to the hall again, the hall shows its own message.
    if (globalData.loginState) toast('网络已断开，重新连接中！');
  }

  /** Returns to the hall, because the player can't enter the room. `text` explains why. */
  fail(text: string): void {
    this.hideWaiting();
    goToHall(text);
  }

  stop(): void {
    this.stopSearchTimer();
    this.stopEnterTimeout();
    this.hideWaiting();
  }

  /** Shows only the player's own panel, with their coins for the battle rooms, until other players are found. */
  private showOwnSeat(): void {
    showAndSetUp('UiGameUser', (form) => {
      // Opening the panels has shown the players and marks of the last hand again.
      form.hideflg();
      form.showMyInitInfo(hub.userBagManager.getMySongJingCount());
    });
  }

  /** Called when the server has reported the player's state: after a login, and whenever the player joins a table. */
  private settle(): void {
    this.isSettled = true;
    this.stopEnterTimeout();
    this.hideWaiting();
  }

  private joinTable({ room_info }: Pick<BattleContent<'S2c_All_join'>, 'room_info'>): void {
    // The server may seat the player in another battle room than the requested one.
    const roomId = (room_info?.gameType ?? 0) % ROOM_ID_LIMIT;
    if (roomId) this.setRoom(roomId);
    this.settle();
    this.hasTable = true;
    this.isNew = false;
    this.handleEvent('seated');
  }

  // ---- stages

  /**
   * Moves on to the next stage. Returns false if the event changes nothing. `leaveReason` is shown to players who
   * return to the hall.
   */
  handleEvent(event: FlowEvent, leaveReason = ''): boolean {
    const nextStage = STAGES[this.stage][event] ?? FROM_ANY_STAGE[event];
    if (!nextStage) return false;

    this.stage = nextStage;
    globalData.storeDeskState(DESK_STATES[nextStage] ?? DeskState.none);
    this.stopSearchTimer();
    this.stageActions[nextStage]?.(leaveReason);

    return true;
  }

  /**
   * Called when the hand has ended. Returns false for a player who has already gone on, and doesn't need to see the
   * result.
   */
  endHand(): boolean {
    this.handleEvent('ended');
    return this.stage === 'handEnded' || this.stage === 'idle';
  }

  /** What the client does when the player reaches a stage, such as the search for other players. */
  private readonly stageActions: Partial<Record<Stage, (leaveReason: string) => void>> = {
    idle: () => {
      // Clears what is left of a hand that has ended while the connection was lost.
      this.clearTable();
      hub.uiManager.HideFrm('UiGameMatching');
      hub.uiManager.get_loaded_ui('UiGameMain')?.setBtnMeunVisible();
      this.showDoubleStartLayer();
    },
    matching: () => this.openMatching(),
    playing: () => this.hidePanels(),
    givenUp: () => this.showDoubleStartLayer(),
    // A player who has given up still had these windows open. Now they would be behind the settlement.
    handEnded: () => this.hidePanels(),
    leavingForNextHand: () => battleConnection.send(battleServer.C2s_Leave),
    leavingForHall: () => battleConnection.send(battleServer.C2s_Leave),
    inHall: goToHall,
  };

  private readonly handlers: BattleHandlers<[], [], void> = {
    C2s_Rsp_Going_play_game: ({ result: hasHand }) => {
      // If there is a hand, the whole table follows in another message.
      if (hasHand) this.isSettled = this.hasTable;
      else this.continueWithoutHand();
    },
    S2c_All_join: (message) => this.joinTable(message),
    S2c_Skill_release: (message) => this.joinTable(message),
    // Only the server knows whether the hand really starts with three dragons. It does if the player has a card for it
    // or has watched an advertisement.
    S2c_Game_start: ({ isBegin, buffs }) => {
      if (isBegin) this.hasDragons = buffs[0] === 1 || buffs[0] === 2;
    },
    S2c_Player_leave: ({ id }) => {
      if (this.model.isOwn(id)) this.handleEvent('released');
    },
    S2c_OneClick_team_err: ({ e_info: reason }) => {
      if (reason === NO_COINS) this.handleEvent('lacksCoins', '匹配失败，松晶不足');
      else if (this.handleEvent('refused')) toast(REFUSALS[reason] ?? '匹配错误！');
    },
    C2s_Rsp_Delete_team: ({ result: isCancelled }) => {
      if (isCancelled) {
        if (this.handleEvent('refused')) toast('匹配已取消！');
        return;
      }

      // After a reconnect, the server may have stopped the search itself, so there was nothing to cancel.
      if (this.stage !== 'idle') toast('取消匹配失败！');
    },
    // If the player has bought or received coins, they can go on to the next hand.
    S2c_Sync_goods: ({ goods_list }) => {
      const hasCoins = goods_list.some(({ id, num }) => id === SONG_JING && num > 0);
      if (!hasCoins || this.stage === 'playing') return;

      // Nothing starts automatically while the start window is open, because the player may be looking at other offers.
      // Players who have given up a hand have already chosen to start, and were only waiting for coins, so they go on
      // at once.
      const isChoosing = this.stage !== 'givenUp' && hub.uiManager.getUIVisible('uiActHZStart');
      if (!isChoosing) this.showDoubleStartLayer(true);
    },
  };

  /** Called when the server has reported after a login that there is no hand for the player. */
  private continueWithoutHand(): void {
    this.settle();

    const isFirstReport = this.isNew;
    this.isNew = false;
    if (isFirstReport) this.showOwnSeat();

    // The result of the last hand is shown first.
    if (this.model.result) return;

    const hasExpectedHand = !!STAGES[this.stage].noHandFound;
    if (hasExpectedHand) {
      // The server may still be searching, and would then seat a player who has gone back to the start.
      if (this.stage === 'searching') this.cancelSearch();

      // The player's hand has ended, or the search for players has stopped, so the other seats are empty.
      this.model.join([]);
      this.handleEvent('noHandFound');
      return;
    }

    switch (this.stage) {
      case 'idle':
        this.showDoubleStartLayer(isFirstReport);
        break;
      case 'handEnded': {
        // The settlement stays open, unless the player has gone on from it while disconnected.
        const isSettlementOpen = hub.uiManager.getUIVisible('uiGamebgbjgdiss');
        if (!isSettlementOpen) this.showDoubleStartLayer(true);
        break;
      }
      case 'matching':
        // Signing in to the hall has closed the window that shows the search, so it is opened again.
        this.openMatching();
        break;
      default:
    }
  }

  onMessage<Name extends BattleMessageName>(name: Name, message: BattleContent<Name>): void {
    handlerOf(this.handlers, name)?.(message);
  }

  // ---- coins

  get room(): number {
    return GameModel.battleRoomData.battleRoomIndex;
  }

  /** A player who has received coins while the offer was being requested already goes on to the next hand. */
  get isWaitingForOffer(): boolean {
    return !!STAGES[this.stage].start;
  }

  onReliefReceived(): void {
    this.showDoubleStartLayer(true);
  }

  // ---- starting a hand

  private get hasOpeningCard(): boolean {
    return GameModel.role.getBackpackInfoByID(OPENING_CARDS).size > 0;
  }

  /**
   * Opens the window in which the player starts the next hand, with or without three dragons. If `isAutomatic` is set
   * and there is nothing to choose, the hand starts at once.
   */
  showDoubleStartLayer(isAutomatic = false): void {
    const canStart = this.isSettled && !!STAGES[this.stage].start;
    if (!canStart) return;

    const { hasOpeningCard } = this;
    const hasGivenUp = this.stage === 'givenUp';

    // With an opening card, every hand starts with three dragons. Players who have given up a hand have already chosen.
    const hasNothingToChoose = hasOpeningCard || hasGivenUp;
    if (isAutomatic && hasNothingToChoose) {
      this.start(hasOpeningCard || this.hasDragons);
      return;
    }

    // Otherwise, the last hand would stay visible behind the window until the search begins.
    if (this.stage === 'handEnded') this.clearTable();

    const onStartClicked = (hasDragons: boolean) => {
      if (hasGivenUp) this.buyCoinsBeforeStart(hasDragons);
      else this.start(hasDragons);
    };

    if (hasOpeningCard) {
      showAndSetUp('uigameDoubleStart', (form) => form.initBgbjGData(() => onStartClicked(true)));
    } else {
      showForm('uiActHZStart', onStartClicked, () => this.leave());
    }
  }

  /**
   * Players who have given up a hand have no coins left, so they are offered some before they can start. Whether they
   * want to start with three dragons is stored until then.
   */
  private buyCoinsBeforeStart(hasDragons: boolean): void {
    this.hasDragons = hasDragons;
    void battleData.openOffer('recommended_recharge');
  }

  private hidePanels(): void {
    hideWindows(...PANELS);
  }

  /**
   * Starts the search for the next hand. This also works while disconnected, because the connection may drop while the
   * player watches an advertisement to start with dragons.
   */
  start(hasDragons: boolean): void {
    this.hasDragons = hasDragons;
    this.handleEvent('start');
  }

  /** Keeps the current room if it suits the player's balance. Otherwise, selects the lowest room that does. */
  private chooseRoom(): void {
    const { battleRoomIndex: currentId, battleRoomInfos: rooms } = GameModel.battleRoomData;
    const balance = hub.userBagManager.getMySongJingCount();
    const currentRoom = battleRoom(currentId);
    if (currentRoom && isBalanceAllowed(currentRoom, balance)) return;
    const suitableRoom = rooms.find((room) => isBalanceAllowed(room, balance));
    this.setRoom(suitableRoom?.id ?? LOWEST_ROOM);
  }

  setRoom(id: number): void {
    GameModel.battleRoomData.battleRoomIndex = id;

    // The table expects the cap as an amount of coins, not as a multiple of the stake.
    const { name, base_score: stake, cap: highestFactor } = battleRoom(id) ?? battleRoom(LOWEST_ROOM)!;
    const room = { name, stake, cap: highestFactor * stake };
    if (globalData.gameData) Object.assign(globalData.gameData, { room });

    eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo);
  }

  /** Removes everything that is left of the last hand. */
  private clearTable(): void {
    eventMananger.sendEvent(EventName.gold_re_start_match);
    hub.uiManager.get_loaded_ui('UiGameMain')?.on_init();
    hideSideWindows();
    this.showOwnSeat();
  }

  private openMatching(): void {
    this.chooseRoom();
    this.hidePanels();
    this.clearTable();
    eventMananger.sendEvent(EventName.gold_match_game);
    showAndSetUp('UiGameMatching', (form) => form.setBackFun(() => this.cancel()));
    // After a reconnect, the window opens again while its first timer may still be running.
    this.stopSearchTimer();
    this.stopSearchTimer = clock.after(SEARCH_DELAY, () => this.searchPlayers());
  }

  private searchPlayers(): void {
    // The player may have received more coins since the search window opened, so the room is chosen again. For example,
    // coins that are sold together with a card arrive after the card.
    this.chooseRoom();

    const searchRequest = {
      address: '',
      game_id: GAME_ID,
      place_id: GameModel.battleRoomData.battleRoomIndex,
      is_goodcard: this.hasDragons,
      gold: hub.userBagManager.getMySongJingCount(),
    };

    const isSent = this.isSettled && battleConnection.send(battleServer.C2s_OneClick_team, searchRequest);
    if (isSent) {
      this.handleEvent('searchSent');
      return;
    }

    // Without a connection, or before the server has reported the player's state, the client tries again shortly.
    this.stopSearchTimer = clock.after(RETRY_DELAY, () => this.searchPlayers());
  }

  /** Stops matching. Once the search for players has begun, only the server can cancel it. */
  private cancel(): void {
    const isCancelled = this.handleEvent('cancel');
    if (isCancelled) {
      toast('匹配已取消！');
      return;
    }

    if (this.stage === 'searching') this.cancelSearch();
  }

  private cancelSearch(): void {
    battleConnection.send(battleServer.C2s_Delete_team, {
      game_id: GAME_ID,
      place_id: GameModel.battleRoomData.battleRoomIndex,
    });
  }

  // ---- leaving

  /** Returns to the hall if the player can leave now. Players who have given up a hand have to confirm it. */
  leave(): void {
    switch (this.stage) {
      case 'playing':
        toast('游戏过程中不能退出');
        break;
      case 'searching':
        this.cancel();
        break;
      case 'givenUp':
        showQuestion({ message: '你是否要返回大厅?', ok: '确定', cancel: '取消' }, () => this.handleEvent('leave'));
        break;
      default:
        this.handleEvent('leave');
    }
  }
}
