import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../core/events/EventName.ts';
import { DeskState } from '../core/state/DeskState.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { clock, type Stop } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { ask } from '../net/ask.ts';
import { hideBeside } from '../table/client/start.ts';
import type { BattleModel } from './model/BattleModel.ts';
import { battleRoom, suits } from './model/BattleRoomConfig.ts';
import { GameModel } from './model/GameModel.ts';
import { OPENING_CARDS, SONG_JING } from './model/itemConfig.ts';
import { battleLine } from './net/BattleLine.ts';
import type { CoinSeeker } from './offers/offerCoins.ts';

/** How the player stands with the table; `going` leaves a hand for the next one, `bye` for the hall. */
export type Stage = 'idle' | 'waiting' | 'asked' | 'playing' | 'out' | 'over' | 'going' | 'bye' | 'hall';

type Event =
  | 'start'
  | 'leave'
  | 'cancel'
  /** Players are looked for. */
  | 'sent'
  | 'refused'
  | 'poor'
  | 'gaveUp'
  | 'ended'
  /** The server has let the player go. */
  | 'left'
  /** After a login there is no hand for him. */
  | 'free'
  | 'seated';

/** Where an event leads; what isn't here changes nothing. */
export const STAGES: Readonly<Record<Stage, Partial<Record<Event, Stage>>>> = {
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
const ANYWHERE: Partial<Record<Event, Stage>> = { seated: 'playing' };

/** What the table does in each. */
const DESK_STATES: Partial<Record<Stage, DeskState>> = {
  playing: DeskState.playing,
  out: DeskState.over,
  over: DeskState.over,
  going: DeskState.over,
  bye: DeskState.over,
};

/** The battle rooms as the server numbers its games. */
const GAME = 13;
/** Milliseconds until players are looked for: so long the player can think better of it. And until a lost line is tried. */
const [THINKING, AGAIN] = [1500, 500];
/** Seconds for the way in: a slow device still loads the table, and a hand may be waiting there. */
const PATIENCE = 30;

/** What would lie over the table, with the offers that the first one leads to. */
const PANELS = ['uiActHZStart', 'uiActGameArtifact', 'uiActStartGodCard', 'uigameDoubleStart', 'UiGameMatching'];

const POOR = 2;
const REFUSALS: Record<number, string | undefined> = {
  8: '匹配失败，钻石不足',
  13: '匹配失败，没有位置',
  16: '匹配失败，松晶超过上限',
  18: '匹配失败，门票不足',
  20: '非游戏时间段',
  21: '无权限进入',
};

const { battleData } = GameModel;
const toast = (words: string) => hub.UiToast.showToast(words);
/** What is said at the table goes with it: `words` are told in the hall. */
const goToHall = (words = '') => eventMananger.sendEvent(EventName.on_gamebf__closeroom, () => words && toast(words));

/** What happens at a battle room's table before a hand and after it: start, matching, and the ways out. */
export class Between implements CoinSeeker {
  private stage: Stage = 'idle';
  /** The next hand opens with three dragons. */
  private isGood = false;
  /** The server has said how things stand; before that nothing else counts, nothing is offered, and nobody looked for. */
  isSettled = false;
  /** A whole table has come since it was last asked for: it may be here before the word that there is one. */
  hasTable = false;
  private isNew = true;
  private uncover: Stop = () => {};
  private stopWaiting: Stop = () => {};
  private stopPatience: Stop = () => {};

  constructor(private readonly model: BattleModel) {}

  // ---- the line

  /** The player has come into the room. */
  connect(): void {
    this.setRoom(globalData.entergame?.room_id ?? 1);
    this.uncover = hub.UiWaiting.showWaiting('正在进入', PATIENCE);
    this.stopPatience = clock.after(1000 * PATIENCE, () => this.fail('连接失败，请稍后再试'));
  }

  lost(): void {
    this.isSettled = false;
    // Else the hall signs in again, and says so.
    if (globalData.loginState) toast('网络已断开，重新连接中！');
  }

  fail(words: string): void {
    this.uncover();
    goToHall(words);
  }

  stop(): void {
    this.stopWaiting();
    this.stopPatience();
    this.uncover();
  }

  /** Until players are found the table shows what he has in these rooms. */
  private sitAlone(): void {
    hub.uiManager.getUiFrm('UiGameUser', (form) => {
      form.show();
      form.showMyInitInfo(hub.userBagManager.getMySongJingCount());
    });
  }

  /** Once after each login. */
  private settle(): void {
    this.isSettled = true;
    this.stopPatience();
    this.uncover();
  }

  /** The server may have found players in another room than the one that was asked for. */
  private sitDown({ room_info }: { room_info: { gameType: number } | null }): void {
    const room = (room_info?.gameType ?? 0) % 100;
    if (room) this.setRoom(room);
    this.settle();
    this.hasTable = true;
    this.isNew = false;
    this.happen('seated');
  }

  // ---- stages

  /** `words` tell the player why he leaves. */
  happen(event: Event, words = ''): boolean {
    const next = STAGES[this.stage][event] ?? ANYWHERE[event];
    if (!next) return false;
    this.stage = next;
    globalData.deskStateType = DESK_STATES[next] ?? DeskState.none;
    this.stopWaiting();
    this.entered[next]?.(words);
    return true;
  }

  /** The hand is over; false for who has gone on from it already, and doesn't look back. */
  end(): boolean {
    this.happen('ended');
    return this.stage === 'over' || this.stage === 'idle';
  }

  private readonly entered: Partial<Record<Stage, (words: string) => void>> = {
    idle: () => {
      // The line may have been lost in the middle of a hand that is over by now.
      this.clearTable();
      hub.uiManager.HideFrm('UiGameMatching');
      hub.uiManager.get_loaded_ui('UiGameMain')?.setBtnMeunVisible();
      this.showDoubleStartLayer();
    },
    waiting: () => this.openMatching(),
    playing: () => this.hidePanels(),
    out: () => this.showDoubleStartLayer(),
    // Who has given up had them before him until then: now they would lie behind the settlement.
    over: () => this.hidePanels(),
    going: () => battleLine.send('C2s_Leave'),
    bye: () => battleLine.send('C2s_Leave'),
    hall: goToHall,
  };

  private readonly hears: Record<string, ((message: any) => void) | undefined> = {
    C2s_Rsp_Going_play_game: ({ result }) => {
      // The whole table follows.
      if (result) {
        this.isSettled = this.hasTable;
        return;
      }
      this.settle();
      const isNew = this.isNew;
      this.isNew = false;
      if (isNew) this.sitAlone();
      // How his hand has ended is still to be shown.
      if (this.model.result) return;
      // The hand that he was in is over, or players are no longer looked for: nobody sits with him.
      if (STAGES[this.stage].free) this.model.join([]);
      if (this.happen('free')) return;
      // A settlement stays, unless the player has gone on from it while the line was down.
      const isPassed = this.stage === 'over' && !hub.uiManager.getUIVisible('uiGamebgbjgdiss');
      if (this.stage === 'idle' || isPassed) this.showDoubleStartLayer(isNew || isPassed);
      // The hall's login has taken its screen away.
      if (this.stage === 'waiting') this.openMatching();
    },
    S2c_All_join: (message) => this.sitDown(message),
    S2c_Skill_release: (message) => this.sitDown(message),
    // With three dragons, by a card or by an advertisement; the server has the last word.
    S2c_Game_start: ({ isBegin, buffs }) => {
      if (isBegin) this.isGood = buffs[0] === 1 || buffs[0] === 2;
    },
    S2c_Player_leave: ({ id }) => this.model.isOwn(id) && this.happen('left'),
    S2c_OneClick_team_err: ({ e_info }) => {
      if (e_info === POOR) this.happen('poor', '匹配失败，松晶不足');
      else if (this.happen('refused')) toast(REFUSALS[e_info] ?? '匹配错误！');
    },
    C2s_Rsp_Delete_team: ({ result }) => {
      if (!result) toast('取消匹配失败！');
      else if (this.happen('refused')) toast('匹配已取消！');
    },
    // Coins were bought, or given: they are what the next hand was waiting for.
    S2c_Sync_goods: ({ goods_list }) => {
      const hasCoins = goods_list.some(({ id, num }: any) => id === SONG_JING && num > 0);
      // Who has the choice already may still look at what else there is to buy. Who has given up only lacked coins.
      const isChoosing = this.stage !== 'out' && hub.uiManager.getUIVisible('uiActHZStart');
      if (hasCoins && this.stage !== 'playing' && !isChoosing) this.showDoubleStartLayer(true);
    },
  };

  heard(name: string, message: any): void {
    this.hears[name]?.(message);
  }

  // ---- coins

  get room(): number {
    return GameModel.battleRoomData.battleRoomIndex;
  }

  goOn(): void {
    this.showDoubleStartLayer(true);
  }

  // ---- the start

  private get hasOpeningCard(): boolean {
    return GameModel.role.getBackpackInfoByID(OPENING_CARDS).size > 0;
  }

  /** Offers the ways to begin; `isAutomatic` begins at once where there is nothing to choose. */
  showDoubleStartLayer(isAutomatic = false): void {
    if (!this.isSettled || !STAGES[this.stage].start) return;
    const isOut = this.stage === 'out';
    if (isAutomatic && (this.hasOpeningCard || isOut)) {
      this.start(this.hasOpeningCard || this.isGood);
      return;
    }
    // Who has given up a hand has to get coins first: what he has chosen holds until then.
    const start = (isGood: boolean) => {
      if (!isOut) {
        this.start(isGood);
        return;
      }
      this.isGood = isGood;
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
    for (const name of PANELS) hub.uiManager.HideFrm(name);
  }

  /** Also while the line is down: the player may have watched an advertisement for it. */
  start(isGood: boolean): void {
    this.isGood = isGood;
    this.happen('start');
  }

  /** Leads to a room that the player can pay for, the one before if that is one. */
  private chooseRoom(): void {
    const { battleRoomIndex: now, battleRoomInfos: rooms } = GameModel.battleRoomData;
    const balance = hub.userBagManager.getMySongJingCount();
    const room = battleRoom(now);
    if (!room || !suits(room, balance)) this.setRoom(rooms.find((other) => suits(other, balance))?.id ?? 1);
  }

  setRoom(id: number): void {
    GameModel.battleRoomData.battleRoomIndex = id;
    const { name, base_score: stake, cap } = battleRoom(id) ?? battleRoom(1)!;
    if (globalData.gameData) Object.assign(globalData.gameData, { room: { name, stake, cap: cap * stake } });
    eventMananger.sendEvent(GmeventName.refresh_gold_deskinfo);
  }

  /** Nothing is left of the hand before. */
  private clearTable(): void {
    eventMananger.sendEvent(EventName.gold_re_start_match);
    hub.uiManager.get_loaded_ui('UiGameMain')?.on_init();
    hideBeside();
    // What the player's panel says is of the hand that he has left, if there was one.
    if (this.model.players.length) hub.uiManager.HideFrm('UiGameUser');
    else this.sitAlone();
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
    this.stopWaiting = clock.after(THINKING, () => this.look());
  }

  private look(): void {
    // Coins that were bought with a card come by the hall's line, after it.
    this.chooseRoom();
    const { battleRoomIndex: place_id } = GameModel.battleRoomData;
    const gold = hub.userBagManager.getMySongJingCount();
    const wish = { game_id: GAME, place_id, is_goodcard: this.isGood, gold };
    if (this.isSettled && battleLine.send('C2s_OneClick_team', wish)) this.happen('sent');
    else this.stopWaiting = clock.after(AGAIN, () => this.look());
  }

  /** Players who are being looked for can only be called off. */
  private cancel(): void {
    if (this.happen('cancel')) toast('匹配已取消！');
    else if (this.stage === 'asked') {
      battleLine.send('C2s_Delete_team', { game_id: GAME, place_id: GameModel.battleRoomData.battleRoomIndex });
    }
  }

  // ---- the way out

  leave(): void {
    if (this.stage === 'playing') toast('游戏过程中不能退出');
    else if (this.stage === 'asked') this.cancel();
    else if (this.stage !== 'out') this.happen('leave');
    else ask({ message: '你是否要返回大厅?', ok: '确定', cancel: '取消' }, () => this.happen('leave'));
  }
}
