import { D } from '../../core/config/D.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { showErrorCode } from '../../core/tools/errorMessages.ts';
import { OneAtATime } from '../../core/tools/OneAtATime.ts';
import { successOrNull, successOrShowRefusal } from '../../core/tools/replies.ts';
import { retryUntilReply } from '../../core/tools/retryUntilReply.ts';
import { withWaitingOverlay } from '../../core/tools/withWaitingOverlay.ts';
import type { Prop } from '../../core/wire/Prop.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { handOf, type Tile } from '../../table/board/Board.ts';
import { emptyHandState } from '../../table/board/HandState.ts';
import { coverUntilDrawn } from '../../table/client/cover.ts';
import { preloadPictures, preloadWinEffects } from '../../table/client/loadAhead.ts';
import { mjClientBase } from '../../table/client/mjClientBase.ts';
import type { Option } from '../../table/client/offer.ts';
import { bestDiscards } from '../../table/client/turns.ts';
import { GameDesk } from '../../table/desk/GameDesk.ts';
import { Opt_Enum_MJ } from '../../table/protocol/codes.ts';
import { common } from '../../table/protocol/common.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { showForm } from '../../ui/forms/showForm.ts';
import { FLAT_TILES } from '../../ui/kit/elements/tiles.ts';
import { parseActivityData } from '../../ui/rules/activityPage.ts';
import { maipai_action_type as Action, ERROR_TEXTS, OPTION } from './actions.ts';
import { arrangeWall } from './arrangeWall.ts';
import type { EndData, MaipaiLogic } from './MaipaiLogic.ts';
import { maipaimjData } from './maipaimjData.ts';
import { type GameState, isExpired, readSavedGame } from './savedGame.ts';
import { sendAction } from './sendAction.ts';
import { buyTilesSteps, kongMessage, SEAT, tileMessage } from './steps.ts';
import type { BuyTilesData } from './uiActMaiPaiMj.ts';

/** Pause before a loss is shown, in seconds. */
const LOSS_DELAY = 1;
/** How long the notice about an ended game is shown, in seconds. */
const NOTICE_TIME = 2;
/** How long to wait before the saved game is requested again, in milliseconds. */
const RETRY_DELAY = 1000;

/** The client for the table of a single player. Shows the moves of the game and reports them to the server. */
export class maipaimjClient extends mjClientBase {
  /** True from the deal until the player wins, loses or gives up. */
  isPlaying = false;
  private readonly payments = new OneAtATime();
  /** The report to the server that the last game has ended. */
  private exitRequest: Promise<unknown> = Promise.resolve();

  constructor() {
    super(buyTilesSteps, {});
  }

  /** Whether a request that costs or pays something is running. The player can't make another move meanwhile. */
  get isPaying(): boolean {
    return this.payments.isBusy;
  }

  override get data(): maipaimjData {
    return tableData(maipaimjData);
  }

  private get logic(): MaipaiLogic {
    return hub.maipaiLogic;
  }

  /** Whether the player has left, even if something is still moving or arriving. */
  private get hasLeft(): boolean {
    return globalData.gameClient !== this || !this.gameDesk.isValid;
  }

  private get main() {
    return hub.uiManager.get_loaded_ui('uimaipaimjMain');
  }

  // ---- opening and clearing the table

  override load_game(): void {
    const desk = app.scene.root.componentBelow(GameDesk)!;
    desk.deskLeftNum.centreTilesLeft();
    this.gameDesk = desk;
  }

  override enterGoldGame(): void {
    void this.enterMaipaiGame(true);
  }

  /** Restores the table from the saved game. */
  override requestFullTable(): void {
    void this.enterMaipaiGame(false);
  }

  /** Prepares the table for a new game or, if `isNormal` is false, continues the game that is saved on the server. */
  async enterMaipaiGame(isNormal: boolean): Promise<void> {
    if (!isNormal) return this.openSavedGame();

    await this.clearTable();
    this.main?.showStartGameBtn(true);

    const { act_id = 0, room_id = 0 } = globalData.entergame ?? {};
    const detail = await hub.activityService.getActiveDetail(act_id, { room_id: String(room_id) });
    const isWaitingForStart = !this.hasLeft && !this.isPlaying;
    if (detail && isWaitingForStart) this.main?.initInfo(parseActivityData<BuyTilesData>(detail));
  }

  private async openSavedGame(): Promise<void> {
    let text = await this.logic.sendGetSaveGameData();
    // Without a response, it is unknown whether the game can continue. The request is repeated until the connection is
    // restored.
    while (text === null && !this.hasLeft) {
      await sleep(RETRY_DELAY);
      text = await this.logic.sendGetSaveGameData();
    }
    if (this.hasLeft) return;

    const game = readSavedGame(text);
    const canContinue = game && !isExpired(game, globalData.getServerTime());
    if (canContinue) await this.continueGame(game);
    else await this.leaveExpiredGame();
  }

  private async leaveExpiredGame(): Promise<void> {
    hub.UiToast.showToast('买牌游戏已经结束！', NOTICE_TIME);
    await sleep(1000 * NOTICE_TIME);
    await this.sendExitGame();
    if (!this.hasLeft) eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  }

  private async continueGame(game: GameState): Promise<void> {
    this.logic.replaceData(game);
    await this.clearTable();
    if (this.hasLeft) return;

    this.isPlaying = true;
    this.restoreTiles();
    this.showTurn();
    this.checkTing();
    if (this.main) void coverUntilDrawn(this.gameDesk.node, this.main.node);
  }

  /** Clears the table and opens its main window. */
  async clearTable(): Promise<void> {
    this.isPlaying = false;
    this.gameDesk.endChoice();
    this.data.init();
    void this.gameDesk.setCameraSite(SEAT);
    for (const name of ['uigameoper_maipaimj', 'uimaipaiTing'] as const) hub.uiManager.HideFrm(name);

    const form = await hub.uiManager.getUiFrmPromise('uimaipaimjMain');
    if (this.hasLeft) return;

    form?.show();
    void preloadMoveImages();
  }

  /** Puts all tiles where the saved game has them. */
  private restoreTiles(): void {
    const { handpaiData, gangpaiData, dachupaiData, lpaiVal, isFull } = this.logic;
    const createTile = (value: number, flag = 0): Tile => ({ value, flag });
    const seat = this.board.seats[SEAT]!;

    seat.hand = handpaiData.map((value) => createTile(value));
    seat.drawn = [];

    if (isFull) {
      // One tile is moved out of the hand and shown apart: the tile bought last or, if there is none, the last tile.
      const boughtIndex = handpaiData.lastIndexOf(lpaiVal);
      const drawnIndex = boughtIndex >= 0 ? boughtIndex : handpaiData.length - 1;
      seat.drawn = seat.hand.splice(drawnIndex, 1);
    }

    seat.discards = dachupaiData.map((value) => createTile(value));
    this.board.latest = { seat: SEAT, tiles: seat.discards.slice(-1) };
    seat.melds = gangpaiData.map((value) => {
      const tiles = kongMessage(value).map(({ paiflg }) => createTile(value, paiflg));
      return { code: Opt_Enum_MJ.OPT_AGANG, tiles };
    });
  }

  /** Shows a move. Resolves when the next one may follow. */
  private async step(id: number, paiArr: object[]): Promise<void> {
    this.gameDesk.endChoice();
    Object.assign(this.data.hand, emptyHandState());
    hub.uiManager.HideFrm('uigameoper_maipaimj');
    await this.showStep(id, { pSite: SEAT, zhuangSite: SEAT, paiNum: paiArr.length, paiArr });
  }

  // ---- what the player can do

  /** Updates everything on the screen that depends on the hand, and asks for the next move. */
  showTurn(): void {
    if (this.hasLeft || !this.isPlaying) return;

    const { logic, data, main } = this;
    const { isFull, leavelPai } = logic;
    // After the last tile has been bought, the player can only win. Otherwise, a full hand must discard.
    const isLastTurn = isFull && leavelPai <= 0;
    const mustDiscard = isFull && !isLastTurn;

    this.updateAdvice(isLastTurn);
    this.board.wall = leavelPai;
    this.align();

    this.showWaitsButton();
    const hasOffer = this.showOptList();

    main?.setLeiJi_count();
    main?.setMaiPaiGold();
    main?.showMaiPaiBtn(!isFull);
    main?.showGiveUpBtn(true);
    main?.showTingPaiZhong(data.canHuArr !== null);
    main?.showOutPaiTips(mustDiscard && !hasOffer);

    if (mustDiscard) this.askForDiscard();
    if (isLastTurn) void this.showGameLoseLayer();
  }

  /** If the hand waits for tiles, shows the button that lists them. */
  private showWaitsButton(): void {
    const { data } = this;
    hub.uiManager.getUiFrm('uimaipaiTing', (form) => {
      if (this.hasLeft) return;
      form.show();
      form.setbtn_ting(data.canHuArr !== null);
    });
  }

  /** Stores what the hand waits for, and which discards leave it ready. In the last turn, nothing is discarded. */
  private updateAdvice(isLastTurn: boolean): void {
    const { logic, data } = this;
    data.hand.canWin = logic.isFull && logic.checkHu();

    // What the hand is waiting for now. A full hand waits for nothing, because it must discard first.
    const currentWaits = logic.isFull ? null : logic.getNowTingData();
    data.canHuArr = currentWaits?.paiArr.length ? currentWaits : null;

    // What the hand would wait for after each discard.
    data.tingArr = isLastTurn ? new Map() : logic.getDaChuTing();
    data.isTing = data.tingArr.size > 0;

    // Mark these discards in the hand, and those after which the most tiles would win.
    const readyDiscards = [...data.tingArr.values()];
    data.hand.ready = readyDiscards.map(({ chuPai }) => chuPai);
    data.hand.most = readyDiscards.length > 1 ? bestDiscards(readyDiscards, ({ tingcnt }) => tingcnt) : [];
  }

  private askForDiscard(): void {
    const options = this.logic.handpaiData.map((value) => createOption(Opt_Enum_MJ.OPT_CHU_PAI, [tileMessage(value)]));
    this.gameDesk.askForTile(options, async (_option, tile) => {
      const warning = this.data.discardWarning(tile);
      const isConfirmed = !warning || (await this.offer.confirm(warning));
      if (isConfirmed && this.isPlaying) void this.discard(tile.value);
    });
  }

  /** Offers kongs and the win. Returns false if there is neither. */
  private showOptList(): boolean {
    const { logic } = this;
    if (!logic.isFull) return false;

    // A kong needs a replacement tile, which the player can't get after the last one.
    const canMakeKong = logic.leavelPai > 0;
    const options: Option[] = [];
    for (const { code, paiVal } of logic.checkOpt()) {
      if (code === OPTION.win) options.push(createOption(Opt_Enum_MJ.OPT_HU, [tileMessage(paiVal)]));
      else if (canMakeKong) options.push(createOption(Opt_Enum_MJ.OPT_AGANG, kongMessage(paiVal)));
    }
    if (!options.length) return false;

    options.push(createOption(Opt_Enum_MJ.OPT_GUO, []));
    hub.uiManager.getUiFrm('uigameoper_maipaimj', (form) => {
      if (this.hasLeft || !this.isPlaying) return;
      form.ask_oper_select(options, ({ operCode, paiArr }) => this.choose(operCode, paiArr[0]?.paiVal ?? 0));
    });

    return true;
  }

  private choose(code: number, value: number): void {
    if (!this.isPlaying || this.isPaying) return;

    if (code === Opt_Enum_MJ.OPT_AGANG) void this.makeKong(value);
    else if (code === Opt_Enum_MJ.OPT_GUO) this.pass();
    else void this.declareWin();
  }

  /** Notifies the server if the hand is waiting for a tile. */
  private checkTing(): void {
    if (this.data.canHuArr) void this.sendTingPai();
  }

  // ---- the moves of the game

  private async startFaPai(): Promise<void> {
    const tiles = this.logic.getFaPaiData();
    void this.sendSaveGameData();
    await this.step(
      common.OPT_FA_PAI,
      tiles.map((value) => tileMessage(value)),
    );
    this.showTurn();
  }

  /** Pays for the next tile and adds it to the hand. Returns false if the player didn't get a tile. */
  async buyTile(): Promise<boolean> {
    const { logic, main } = this;
    if (logic.isFull || logic.leavelPai <= 0) return false;

    const isPaid = await this.sendMaiPai();
    if (!isPaid) return false;

    const value = logic.getQiPai();
    void this.sendSaveGameData();
    main?.setLeiJi_count();
    // The bought tile moves to where the button for the list of winning tiles is.
    hub.uiManager.get_loaded_ui('uimaipaiTing')?.setbtn_ting(false);
    main?.showTingPaiZhong(false);
    await this.step(common.OPT_MO_PAI, [tileMessage(value)]);
    this.showTurn();

    return true;
  }

  async discard(value: number): Promise<void> {
    const wasInHand = this.logic.chupai(value);
    if (!wasInHand) return;

    void this.sendSaveGameData();
    this.main?.showOutPaiTips(false);
    await this.step(common.OPT_CHU_PAI, [tileMessage(value)]);
    this.showTurn();
    this.checkTing();
  }

  /** Makes a concealed kong and buys the replacement tile. */
  private async makeKong(value: number): Promise<void> {
    this.logic.gangpai(value);
    void this.sendSaveGameData();
    this.main?.showOutPaiTips(false);
    this.main?.callOut(Opt_Enum_MJ.OPT_AGANG);
    await this.step(common.OPT_AGANG, kongMessage(value));
    if (this.hasLeft) return;

    // If the player doesn't get the replacement tile, they can buy it with the button.
    const hasReplacement = await this.buyTile();
    if (!hasReplacement) this.showTurn();
  }

  /** Declines a kong or a win. */
  private pass(): void {
    this.data.hand.canWin = false;
    this.align();
    const canDiscard = this.logic.leavelPai > 0;
    this.main?.showOutPaiTips(canDiscard);
    // Ends the game only if the player has passed on a win with the last tile.
    void this.showGameLoseLayer(true);
  }

  /** Lets the server pay the reward, and then shows the win. */
  private async declareWin(): Promise<void> {
    const { logic, main } = this;
    this.gameDesk.endChoice();
    // The player sees the reward in the result window first, and only then in the balance.
    main?.setMoneyFrozen(true);

    const huTypeTab = logic.getHuTimes();
    const rewards = await this.sendHuPai(logic.getAllHuTimes());
    if (rewards) {
      await this.showWin(rewards, { huTypeTab, lianxuTimes: logic.getWinCountBeiShu() });
      return;
    }

    // A win that wasn't settled can be declared again.
    main?.setMoneyFrozen(false);
    this.showTurn();
  }

  /** Shows a win: first the announcement and the hand, then its best pattern, and finally the result window. */
  private async showWin(rewards: Prop[], end: EndData): Promise<void> {
    const { main, data, logic } = this;
    this.isPlaying = false;
    data.huing = true;

    hub.uiManager.HideFrm('uimaipaiTing');
    main?.reset();
    logic.win_count++;
    main?.setLianXu_count();

    main?.callOut(Opt_Enum_MJ.OPT_HU);
    const winningTile = logic.handpaiData.at(-1)!;
    await this.step(common.OPT_HU, [tileMessage(winningTile)]);
    if (this.hasLeft) return;

    for (const tile of handOf(this.board.seats[SEAT]!)) tile.facing = 'up';
    this.gameDesk.layDown(SEAT);
    hub.AudioHelper.Self?.playClip(AudioName.desk_daopai);
    await sleep(300);

    const patternBanner = await hub.uiManager.getUiFrmPromise('uigamegoldscore');
    if (this.hasLeft) return;

    patternBanner?.show();
    await patternBanner?.showHuType({ extradata: bestPatternName(end.huTypeTab) });
    patternBanner?.hide();

    if (!this.hasLeft) showForm('uimaipaimjDiss', true, rewards, end);
    data.huing = false;
  }

  /** Whether the last tile has been bought and the player can't win with it, or has passed on the win (`hasPassed`). */
  private isLost(hasPassed: boolean): boolean {
    const hasBoughtLastTile = this.logic.leavelPai <= 0;
    if (!this.isPlaying || !hasBoughtLastTile) return false;
    return hasPassed || !this.logic.checkHu();
  }

  /** Ends the game and shows the loss, but only if the game is lost. */
  async showGameLoseLayer(hasPassed = false): Promise<void> {
    if (!this.isLost(hasPassed)) return;

    // Gives the player time to see the last tile. Meanwhile, they may have left or given up.
    if (!hasPassed) await sleep(1000 * LOSS_DELAY);
    if (this.hasLeft || !this.isLost(hasPassed)) return;

    this.isPlaying = false;
    this.gameDesk.endChoice();
    hub.uiManager.HideFrm('uigameoper_maipaimj');
    this.main?.reset();
    showForm('uimaipaimjDiss', false);
    void this.sendExitGame();
  }

  // ---- requests to the server

  /** Pays for a new game and deals the opening hand. */
  async sendStartGame(): Promise<void> {
    if (this.isPlaying) return;

    const response = await this.payments.run(() => this.requestStart());
    if (!response || this.hasLeft) return;
    if (!successOrShowRefusal(response)) return;

    const { logic } = this;
    const { ting_count = 0, win_count = 0, ting_id = 1 } = response.act_data ?? {};
    logic.init();
    logic.ting_count = ting_count;
    logic.win_count = win_count;
    logic.ting_id = ting_id;
    await this.clearTable();
    if (this.hasLeft) return;

    this.isPlaying = true;
    this.main?.setLianXu_count();
    await this.startFaPai();
  }

  private async requestStart() {
    // Waits until the server has received the end of the last game. If that message arrived after the start, it would
    // end the new game.
    await withWaitingOverlay(this.exitRequest);
    return sendAction(Action.start);
  }

  /**
   * Pays for the next tile. The client sends the multipliers with which that tile could win. The server decides whether
   * it wins and with which of them, and the wall is then arranged accordingly. Returns false if the player gets no tile.
   */
  private async sendMaiPai(): Promise<boolean> {
    const { logic } = this;
    const winningTiles = logic.getNowTingData().paiArr;
    const waits = winningTiles.filter(({ leavenum: remainingCount }) => remainingCount > 0);
    const possibleMultipliers = [...new Set(waits.map(({ paiBeiShu }) => paiBeiShu))];
    const fields = { is_gang: Number(logic.isAfterKong), score_list: possibleMultipliers };

    const response = await this.payments.run(() => sendAction(Action.maipai, fields));
    if (!response || this.hasLeft || !this.isPlaying) return false;
    if (!this.checkReply(response)) return false;

    const { buy_count, gang_num, is_hu = 0, score = 0 } = response.act_data ?? {};
    if (buy_count) logic.buy_count = buy_count;
    if (gang_num) logic.gang_num = gang_num;

    const isWinningTile = is_hu > 0;
    arrangeWall(logic, isWinningTile ? score : null, waits);

    return true;
  }

  /** Returns the rewards; null if the win wasn't settled. */
  private async sendHuPai(score: number): Promise<Prop[] | null> {
    const response = await this.payments.run(() => sendAction(Action.hupai, { score }));
    if (!response || !this.checkReply(response) || this.hasLeft) return null;
    return response.act_data ?? [];
  }

  sendTingPai(): Promise<unknown> {
    return sendAction(Action.tingpai);
  }

  async sendSaveGameData(): Promise<void> {
    this.checkReply(await sendAction(Action.save_gamedata, this.logic.buildSaveGameData()));
  }

  /**
   * Reports the end of the game. The request is repeated if there is no response; otherwise a player who gives up would
   * stay at the table without getting any more tiles.
   */
  async sendExitGame(): Promise<boolean> {
    const response = retryUntilReply(() => sendAction(Action.exit));
    this.exitRequest = response;
    return this.checkReply(await response);
  }

  /** Returns whether the action succeeded, and shows the player why the server has refused it. */
  private checkReply(response: Awaited<ReturnType<typeof sendAction>>): boolean {
    const isSuccess = !!successOrNull(response);
    if (response && !isSuccess) this.showErrorToast(response.err_id);
    return isSuccess;
  }

  showErrorToast(errorId = 0): void {
    const text = ERROR_TEXTS[errorId];
    if (text) hub.UiToast.showToast(text);
    else showErrorCode(errorId);
  }
}

/**
 * Loads what must appear without delay: the effect for wins, the buttons for kongs and wins, and the tiles in the list of
 * winning tiles.
 */
async function preloadMoveImages(): Promise<void> {
  preloadWinEffects();
  const panel = await hub.uiManager.getUiFrmPromise('uigameoper_maipaimj');
  if (panel) void preloadPictures([`${FLAT_TILES}/bg`, ...panel.pictures]);
}

/** Creates a possible move in the format in which servers offer moves at other tables. */
const createOption = (operCode: number, paiArr: Option['paiArr']): Option => ({
  operCode,
  flgAuto: 0,
  paiNum: paiArr.length,
  paiArr,
});

/**
 * Returns the name of the pattern with the highest multiplier, which the win is named after. If several are equal, the
 * last one counts.
 */
function bestPatternName(types: readonly number[]): string {
  const patterns = types.flatMap((type) => D.gameHu[type] ?? []);
  const highestMultiplier = Math.max(...patterns.map(({ huType }) => huType));
  return patterns.findLast(({ huType }) => huType === highestMultiplier)?.huDesc ?? '';
}
