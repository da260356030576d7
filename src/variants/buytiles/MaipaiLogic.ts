import { D } from '../../core/config/D.ts';
import { GAME_TYPE } from '../../core/constants/GAME_TYPE.ts';
import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { shuffleArray } from '../../core/tools/random.ts';
import { sum } from '../../core/tools/sum.ts';
import type { Stop } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import { prepareTable } from '../../services/rooms/entry.ts';
import type { ReadyOption } from '../../table/client/mjDataBase.ts';
import { BUY_TILES_GAME_ID, MAX_BUYS, maipai_action_type, OPTION } from './actions.ts';
import { CheckHu, CONCEALED_KONG, type Moment } from './MaipaiHuCheck.ts';
import type { maipaimjClient } from './maipaimjClient.ts';
import { GameState, readSavedGame, stateOf } from './savedGame.ts';
import { sendAction } from './sendAction.ts';
import { getFaPaiDataByTingid, newWall, removeOne, TILE_VALUES } from './wall.ts';

declare module '../../hub.ts' {
  interface Hub {
    maipaiLogic: MaipaiLogic;
  }
}
declare module '../../core/state/tableRecords.ts' {
  interface RoomToEnter {
    /** The activity from which the room is entered. */
    act_id?: number;
  }
}

/** What the player can do instead of discarding. */
interface MoveOption {
  code: (typeof OPTION)[keyof typeof OPTION];
  /** The tile of the kong, or the one that wins. */
  paiVal: number;
}

/** The patterns of a hand that has won, and what the player's previous win added to the multiplier. */
export interface EndData {
  huTypeTab: number[];
  lianxuTimes: number;
}

/**
 * The situation for evaluating discards. It isn't known yet when the hand will win, so patterns that depend on the
 * moment don't count.
 */
const NO_SITUATION: Moment = { lastId: 0, leavelPai: MAX_BUYS, optNum: 1 };

/**
 * The state of the buy-tiles game, in which a single player pays for each tile that they draw: the wall, the player's
 * hand, and the possible moves.
 */
export class MaipaiLogic extends GameState {
  wake(): Stop {
    return combineStops(
      eventMananger.AddListener(EventName.enter_maipai_game, ([room, activity, isNormal]: [number, number, boolean]) =>
        this.enterGame(room, activity, isNormal),
      ),
      eventMananger.AddListener(EventName.on_sys_login, () => void this.on_sys_login()),
    );
  }

  // ---- entering the game

  /**
   * The open table. Its class isn't checked with `tableClient`, because its code would then load with the hall, long
   * before the player plays this game.
   */
  private get client(): maipaimjClient {
    return globalData.gameClient as maipaimjClient;
  }

  /**
   * Enters a room. A player who is already at this game's table stays there and only changes the room. `isNormal` is
   * false if the game that is saved on the server is continued.
   */
  enterGame(room_id: number, act_id: number, isNormal: boolean): void {
    const { scenceManager, uiManager, UiToast } = hub;
    const isAtThisTable = scenceManager.isInOfflineGame();
    // At this game's table, the room can be changed between two games. Any other table must be left first.
    const mustFinishFirst = isAtThisTable ? this.client.isPlaying : scenceManager.isInGamesceen();
    if (mustFinishFirst) {
      UiToast.showToast('请先结束当前牌局');
      return;
    }

    const room = { isNormal, room_id, user_num: 4, game_id: BUY_TILES_GAME_ID, rule: [], act_id };
    globalData.chooseRoom(room);
    prepareTable(room);
    // The player is alone in the first seat, and not in a tournament.
    globalData.leaveEvent();
    globalData.store({ gameType: GAME_TYPE.DANJI });
    globalData.takeSeat(0);

    if (isAtThisTable) {
      void this.client.enterMaipaiGame(true);
      uiManager.HideFrm('uiActMaiPaiMj');
    } else {
      void scenceManager.enter_game(BUY_TILES_GAME_ID);
    }
  }

  /**
   * Returns the text of the game that is saved on the server: empty if there is none, null if the server didn't
   * respond.
   */
  async sendGetSaveGameData(): Promise<string | null> {
    const response = await sendAction(maipai_action_type.get_gamedata);
    return response && (response.act_data?.data ?? '');
  }

  /** Takes a player who has just logged in back to the game that they left. Returns false if that isn't possible. */
  async returnToGame(): Promise<boolean> {
    const game = readSavedGame(await this.sendGetSaveGameData());
    if (!game || hub.scenceManager.isInGamesceen()) return false;
    this.enterGame(game.room_id, game.act_id, false);
    return true;
  }

  /** Leaves the table after a reconnect if the server has ended the game meanwhile. */
  private async on_sys_login(): Promise<void> {
    if (!hub.scenceManager.isInOfflineGame()) return;

    const { client } = this;
    if (!client?.isPlaying) return;

    // Until the first purchase, it isn't certain that the server has received the game at all.
    const hasBoughtTile = this.leavelPai < MAX_BUYS;
    if (!hasBoughtTile) void client.sendSaveGameData();

    const savedText = await this.sendGetSaveGameData();
    const isStillPlaying = client.isPlaying && client === globalData.gameClient;
    if (!isStillPlaying) return;

    // The server deletes the saved game when it ends.
    const hasServerEndedGame = savedText === '';
    if (!hasServerEndedGame) {
      // The last save may have been lost with the connection. It is only repeated now, because some servers would store
      // it even if the game has ended, and then offer that game to the player again.
      void client.sendSaveGameData();
      return;
    }

    // The server may have settled a win without the client being notified. The player stays to declare it again.
    const canWin = this.checkHu();
    if (!canWin) eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  }

  // ---- the tiles

  init(): void {
    Object.assign(this, new GameState());
  }

  /** Deals the opening hand. */
  getFaPaiData(): number[] {
    this.allPaiData = newWall();
    const types = D.drawinghand[this.ting_id]?.Brand_type ?? [];
    this.handpaiData = getFaPaiDataByTingid(this.allPaiData, types, this.ting_count);
    return this.handpaiData;
  }

  /** Whether the hand has one more tile than a waiting hand. */
  get isFull(): boolean {
    return this.handpaiData.length % 3 === 2;
  }

  /** Returns how many copies of a tile the player doesn't see. */
  private countUnseen(value: number): number {
    const isInKong = this.gangpaiData.includes(value);
    if (isInKong) return 0;

    const visibleTiles = [...this.dachupaiData, ...this.handpaiData];
    const visibleCount = visibleTiles.filter((tile) => tile === value).length;
    return Math.max(0, 4 - visibleCount);
  }

  // ---- wins

  getHuTimes(tiles = this.handpaiData, moment: Moment = this): number[] {
    return CheckHu(tiles, this.gangpaiData, moment);
  }

  checkHu(tiles = this.handpaiData): boolean {
    return this.getHuTimes(tiles).length > 0;
  }

  getWinCountBeiShu(): number {
    return this.win_count >= 1 ? (D.Jackpot[1]?.Winning_multiple ?? 0) : 0;
  }

  private multiplierOf(types: readonly number[]): number {
    return sum(types.map((type) => D.gameHu[type]?.huType ?? 0)) + this.getWinCountBeiShu();
  }

  getAllHuTimes(): number {
    return this.multiplierOf(this.getHuTimes());
  }

  /**
   * Returns the tiles that would complete this waiting hand, with the multipliers of a win at this moment. `chuPai` is
   * the discard after which the hand waits, or 0.
   */
  private findWaits(waitingHand: readonly number[], chuPai: number, moment: Moment): ReadyOption {
    // In random order, so that `arrangeWall` doesn't always choose the same one of several tiles with equal multipliers.
    const winningValues = shuffleArray(TILE_VALUES).filter((value) => this.checkHu([...waitingHand, value]));

    const winningTiles = winningValues.map((value) => {
      const patterns = this.getHuTimes([...waitingHand, value], moment);
      const multiplier = this.multiplierOf(patterns);
      return { paiVal: value, leavenum: this.countUnseen(value), paiflg: 0, paiBeiShu: multiplier };
    });
    const remainingCount = sum(winningTiles.map(({ leavenum }) => leavenum));

    return { chuPai, paiArr: winningTiles, tingcnt: remainingCount };
  }

  /** Returns the tiles that complete the waiting hand, with the multipliers for a win with the next tile. */
  getNowTingData(): ReadyOption {
    const moment = { lastId: this.lastId, leavelPai: this.leavelPai - 1, optNum: this.optNum + 1 };
    return this.findWaits(this.handpaiData, 0, moment);
  }

  /** Returns the discards that leave the hand ready, with the tiles that it would then wait for. */
  getDaChuTing(): Map<number, ReadyOption> {
    const options = new Map<number, ReadyOption>();
    if (!this.isFull) return options;

    for (const value of new Set(this.handpaiData)) {
      const remainingTiles = [...this.handpaiData];
      removeOne(remainingTiles, value);
      const option = this.findWaits(remainingTiles, value, NO_SITUATION);
      if (option.paiArr.length) options.set(value, option);
    }

    return options;
  }

  /** Returns the kongs that the player can make, followed by the win if the hand is complete. */
  checkOpt(): MoveOption[] {
    const hand = this.handpaiData;
    const hasAllFour = (value: number) => hand.filter((tile) => tile === value).length === 4;

    const options: MoveOption[] = [];
    for (const paiVal of TILE_VALUES.filter(hasAllFour)) options.push({ code: OPTION.kong, paiVal });
    if (this.checkHu()) options.push({ code: OPTION.win, paiVal: hand.at(-1)! });

    return options;
  }

  // ---- moves

  /** Whether the next tile replaces a kong. */
  get isAfterKong(): boolean {
    return this.lastId === CONCEALED_KONG;
  }

  /** Moves the next tile from the wall to the hand. Returns its value. */
  getQiPai(): number {
    const paiVal = this.allPaiData.shift()!;
    this.leavelPai--;
    this.handpaiData.push(paiVal);
    this.lpaiVal = paiVal;
    // A replacement tile belongs to the kong, which has already been counted as a move.
    if (!this.isAfterKong) this.optNum++;
    return paiVal;
  }

  /** Moves a tile from the hand to the discards. Returns false if the hand doesn't contain it. */
  chupai(paiVal: number): boolean {
    if (!removeOne(this.handpaiData, paiVal)) return false;
    this.optNum++;
    this.lastId = 0;
    this.dachupaiData.push(paiVal);
    return true;
  }

  /** Makes a kong of the four tiles with this value. */
  gangpai(paiVal: number): void {
    this.optNum++;
    this.lastId = CONCEALED_KONG;
    this.handpaiData = this.handpaiData.filter((tile) => tile !== paiVal);
    this.gangpaiData.push(paiVal);
  }

  // ---- the game that the server saves

  buildSaveGameData(): { data: string } {
    const { act_id, room_id } = globalData.entergame ?? {};
    const save_time = globalData.getServerTime();
    return { data: JSON.stringify({ act_id, room_id, ...stateOf(this), save_time }) };
  }

  replaceData(game: GameState): void {
    Object.assign(this, stateOf(game));
  }
}
