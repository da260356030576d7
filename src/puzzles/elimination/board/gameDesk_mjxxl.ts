import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { report } from '../../../core/events/report.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { shuffleArray } from '../../../core/tools/random.ts';
import { app } from '../../../engine/app.ts';
import { Component } from '../../../engine/Component.ts';
import { clock, type Stop } from '../../../engine/clock.ts';
import { registerClass } from '../../../engine/registry.ts';
import { hub } from '../../../hub.ts';
import { AudioName } from '../../../ui/audio/AudioName.ts';
import { Locks } from '../../shared/Locks.ts';
import { preloadOutcomes } from '../../shared/outcome.ts';
import { preloadFaces } from '../../shared/preloadFaces.ts';
import { getLevelConfig, mjxxl_model, scoreOfTypes } from '../levels.ts';
import { cellsOf, ROWS, sharedKind, tileAt, valuesOf } from '../rules/Game.ts';
import { declareHand, exchangeTiles, findSets, problemOf, returnGroup, shuffleGrid, takeSet } from '../rules/moves.ts';
import { kindOfSet } from '../rules/sets.ts';
import { fullSet, type Tile } from '../rules/tiles.ts';
import { playSound } from '../sounds.ts';
import type { BoardHost } from './Board.ts';
import type { mjxxlSnapshot } from './mjxxlCommand.ts';
import { mjxxlProviderType } from './mjxxlCommand.ts';
import { mjxxlData } from './mjxxlData.ts';
import { forgetGame, saveGame } from './savedGame.ts';

declare module '../../../core/events/Events.ts' {
  interface Events {
    on_mjxxl_eliminate_rollback: [step: mjxxlSnapshot];
    on_mjxxl_delete_handpais_rollback: [step: mjxxlSnapshot];
  }
}

/** The windows that show a running game. */
const GAME_WINDOWS = ['mjxxlTop', 'mjxxlPropRoot', 'mjxxlPaiRoot'] as const;
const OTHER_WINDOWS = ['mjxxlTip', 'mjxxlGoldDiss', 'mjxxlTowerDiss'] as const;

/** Vertical position of messages, below the hand. */
const MESSAGE_Y = -339;
/** Duration of a message that stays until it is hidden or replaced. */
const UNTIL_HIDDEN = -1;
/** The countdown plays a sound every second once this many seconds are left. */
const LAST_SECONDS = 10;
/** Maximum time for which the clock stops while the player chooses tiles for an exchange, in seconds. */
const EXCHANGE_SECONDS = 10;

/** The component that runs the tile-matching game in the current scene. */
export const currentDesk = (): gameDesk_mjxxl => globalData.gameClient?.gameDesk as gameDesk_mjxxl;

/** Runs the tile-matching game: moves the tiles, updates the windows and detects the end. */
@registerClass('gameDesk_mjxxl')
export class gameDesk_mjxxl extends Component implements BoardHost {
  /** The running game, or the one whose result is shown. */
  data: mjxxlData | null = null;
  private startedAt = 0;
  /** When the page was hidden while the game clock was running, in milliseconds; null if that isn't the case. */
  private hiddenSince: number | null = null;
  private stopListening: Stop = () => {};

  override onLoad(): void {
    preloadFaces(fullSet().map(({ value }) => value));
    preloadOutcomes();
    this.stopListening = combineStops(
      app.hidden.on(() => this.onPageHidden()),
      app.shown.on(() => this.onPageShown()),
    );
  }

  override onDestroy(): void {
    this.stopListening();
  }

  // ---- the start of a game

  /** Closes all windows of a game and cancels its pending steps. */
  on_init(): void {
    this.unscheduleAll();
    this.data = null;
    for (const name of [...GAME_WINDOWS, ...OTHER_WINDOWS]) hub.uiManager.HideFrm(name, false);
  }

  game_start(mode: number, floor: number): void {
    this.startGame(new mjxxlData(mode, floor, getLevelConfig(mode, floor)!));
    report('c_match3_start', this.analyticsFields);
  }

  /**
   * Continues a saved game. If `hasPaidExchange` is true, the player can still swap two tiles, because that is already
   * paid for.
   */
  resumeGame(data: mjxxlData, hasPaidExchange: boolean): void {
    this.startGame(data);
    if (hasPaidExchange) this.use_exchange();
    void this.showChange();
  }

  private startGame(data: mjxxlData): void {
    this.on_init();
    this.data = data;
    this.startedAt = clock.now() - 1000 * data.cur_use_time;
    this.hiddenSince = null;
    this.on_game_fapai();
    this.schedule(this.tick, 1);
    saveGame(data);
  }

  private on_game_fapai(): void {
    const { data } = this;
    for (const name of GAME_WINDOWS)
      hub.uiManager.getUiFrm(name, (form) => {
        if (data === this.data) form.show();
      });

    const message = data!.rules.start_tips;
    if (message) this.showMessage(message, 5);
  }

  // ---- the game clock

  /** Whether the game clock is running. It stops during a shuffle, an exchange or an advertisement. */
  private get isClockRunning(): boolean {
    return !!this.data && !this.data.is_game_end && !this.data.locks.isLocked;
  }

  /** Called every second, except while the page is hidden. */
  private readonly tick = () => {
    const { data } = this;
    if (!data || data.is_game_end) return;

    saveGame(data);
    if (this.isClockRunning) this.advanceClock(data, 1);
  };

  private onPageHidden(): void {
    this.hiddenSince = this.isClockRunning ? clock.now() : null;
  }

  /** Counts the time for which the page was hidden. Otherwise, players could hide it to get more time to think. */
  private onPageShown(): void {
    const { data, hiddenSince } = this;
    this.hiddenSince = null;
    if (!data || hiddenSince === null || !this.isClockRunning) return;

    const hiddenSeconds = Math.floor((clock.now() - hiddenSince) / 1000);
    if (hiddenSeconds > 0) this.advanceClock(data, hiddenSeconds);
  }

  /** Advances the clock, except for a limited time while the player chooses tiles for an exchange. */
  private advanceClock(data: mjxxlData, seconds: number): void {
    const freeSeconds = data.exchange_pais ? Math.min(seconds, data.exchangeSecondsLeft) : 0;
    data.exchangeSecondsLeft -= freeSeconds;
    if (freeSeconds === seconds) return;

    data.cur_use_time += seconds - freeSeconds;
    this.topBar?.showTime();

    const secondsLeft = data.timeLeft;
    if (secondsLeft === 0) this.checkGameEnd();
    else if (secondsLeft !== null && secondsLeft <= LAST_SECONDS) playSound('game_daojishi');
  }

  // ---- the end of a game

  /** The mode of the game and its floor of the tower, for analytics. */
  get analyticsFields() {
    const { game_mode, curr_climbing_level } = this.data!;
    return { match3_id: game_mode, stage_level: game_mode === mjxxl_model.CLIMB ? curr_climbing_level : null };
  }

  /** Ends the game if it is won or lost. Does nothing while the game is locked, for example during a shuffle. */
  checkGameEnd(): void {
    const { data } = this;
    if (!data || data.is_game_end || data.locks.isLocked) return;

    // A declared hand is scored first, because the result would cover it.
    if (data.isScoringHand) return;

    const isWin = data.outcome;
    if (isWin === null) return;

    // A player who is choosing tiles for an exchange can still avoid a dead end with it, unless the time is up.
    const isChoosingTiles = !!data.exchange_pais;
    const canStillAvoidLoss = isChoosingTiles && !data.outGameTime;
    if (isWin || !canStillAvoidLoss) this.endGame(data, isWin);
  }

  private endGame(data: mjxxlData, isWin: boolean): void {
    data.is_game_end = true;
    const awaitsConfirmation = isWin && data.game_mode !== mjxxl_model.TIME;
    // A won game stays saved until the hall has received the result, in case the page is closed before. Games in time
    // mode don't: the clock of a saved game runs on, so the player's time would get worse.
    if (!awaitsConfirmation) forgetGame();

    this.unschedule(this.tick);
    this.closeDialogs();

    const during_time = Math.floor((clock.now() - this.startedAt) / 1000);
    report('c_match3_end', { ...this.analyticsFields, during_time });

    const isTower = data.game_mode === mjxxl_model.CLIMB;
    hub.uiManager.getUiFrm(isTower ? 'mjxxlTowerDiss' : 'mjxxlGoldDiss', (form) => {
      // The player may have started another game while the window was loading.
      if (data === this.data) form.show(isWin);
    });
  }

  /** Closes the open question and message, and stops the shaking of the button for a prop (helping item) in use. */
  private closeDialogs(): void {
    this.topBar?.closeQuestion();
    this.propWindow?.cancel_shake();
    hub.uiManager.HideFrm('mjxxlTip', false);
  }

  // ---- windows

  private get tileWindow() {
    return hub.uiManager.get_loaded_ui('mjxxlPaiRoot');
  }

  private get topBar() {
    return hub.uiManager.get_loaded_ui('mjxxlTop');
  }

  /**
   * Shows a message where it covers no tile of the grid or the hand. With negative `seconds` it stays until it is
   * hidden.
   */
  private showMessage(message: string, seconds: number): void {
    const { data } = this;
    hub.uiManager.getUiFrm('mjxxlTip', (form) => {
      if (data && data === this.data) form.show(message, { x: 0, y: MESSAGE_Y }, seconds);
    });
  }

  /** Saves and shows a changed game and, half a second later, checks whether the change has ended it. */
  private async showChange(): Promise<void> {
    saveGame(this.data!);
    this.tileWindow?.refresh();
    await this.wait(0.5);
    this.checkGameEnd();
  }

  // ---- the player's moves

  get mayTouch(): boolean {
    return !!this.data && !this.data.is_game_end && !this.data.locks.isLocked && !this.paymentLocks.isLocked;
  }

  /**
   * Locks for buying and using props (helping items). They lock the tiles but don't stop the clock, so that the payment
   * question gives no extra time to think.
   */
  readonly paymentLocks = new Locks();

  /** Locks the game and stops its clock until the returned function is called. */
  lockGame(): Stop {
    const data = this.data!;
    const release = data.locks.add();
    return () => {
      release();
      // While the game was locked, its end wasn't detected, so check for it now.
      if (data === this.data) this.checkGameEnd();
    };
  }

  onTileTouched(tile: Tile): boolean {
    this.topBar?.hideTypeGuide();
    if (this.data!.exchange_pais) {
      this.selectTile(tile);
      return true;
    }

    this.propWindow?.cancel_shake();
    return false;
  }

  onTilesSelected(tiles: Tile[]): void {
    const { game, rules, steps, exchange_pais: exchangedTiles } = this.data!;
    // During an exchange, the player chooses tiles by tapping, not by dragging. Dragging has removed the highlight from
    // the chosen tiles, so highlight them again.
    if (exchangedTiles) {
      this.tileWindow?.highlightTiles(exchangedTiles);
      return;
    }

    // Null if the tiles can be taken, and an empty text if there is nothing to explain.
    const problem = problemOf(game, tiles);
    if (problem !== null) {
      hub.AudioHelper.Self?.playClip(AudioName.btnclose);
      if (problem) hub.UiToast.showToast(problem);
      return;
    }

    steps.record(mjxxlProviderType.Eliminate, game);
    takeSet(game, tiles, rules);
    playSound('peng_pai');
    void this.showChange();
  }

  onClickClose(group: number): void {
    const { data } = this;
    if (!data || !this.mayTouch) return;

    const isEmpty = !data.game.hand[group]!.length;
    if (isEmpty) return;

    data.steps.record(mjxxlProviderType.DeleteHandPais, data.game);
    returnGroup(data.game, group);
    void this.showChange();
  }

  /** Declares the hand if it is complete. */
  onClickHu(): void {
    const { data } = this;
    if (!data || !this.mayTouch) return;

    const types = data.huTypes;
    if (!types) return;

    data.steps.clear();
    data.all_score += scoreOfTypes(types);
    data.all_hu_types.push(types);
    playSound('hu');
    this.tileWindow?.animateDeclaredHand(data.game.hand.flat(), types);
    declareHand(data.game);
    void this.showHandScore();
  }

  private async showHandScore(): Promise<void> {
    const data = this.data!;
    data.isScoringHand = true;
    saveGame(data);
    this.tileWindow?.refresh();
    this.topBar?.refreshHuTypes();
    this.topBar?.showFlyCupAni(this.tileWindow!.groupPositions);
    await this.wait(1);
    this.topBar?.showAllScore(true);
    await this.wait(0.3);
    data.isScoringHand = false;
    this.checkGameEnd();
  }

  // ---- props

  private get propWindow() {
    return hub.uiManager.get_loaded_ui('mjxxlPropRoot');
  }

  /**
   * Highlights a set of tiles (a run, a triplet or a pair) as a hint. Prefers a set that can be taken, and among those
   * one of the same suit as the hand.
   */
  use_tip(): void {
    const { game } = this.data!;
    const sets = shuffleArray(findSets(game));

    const kindOfHand = sharedKind(game);
    const matchesHand = (tiles: Tile[]) => kindOfSet(valuesOf(tiles)) === kindOfHand;
    const matchingSets = sets.filter(matchesHand);
    const otherSets = sets.filter((tiles) => !matchesHand(tiles));
    const bestFirst = [...matchingSets, ...otherSets];

    const canBeTaken = (tiles: Tile[]) => problemOf(game, tiles) === null;
    const suggestedSet = bestFirst.find(canBeTaken) ?? bestFirst[0];
    if (suggestedSet) this.tileWindow?.highlightTiles(suggestedSet);
  }

  /** Lets the player choose two tiles that change places. */
  use_exchange(): void {
    const data = this.data!;
    data.exchange_pais = [];
    data.exchangeSecondsLeft = EXCHANGE_SECONDS;
    this.tileWindow?.highlightTiles([]);
    this.showMessage('请选择要交换的牌张', UNTIL_HIDDEN);
    saveGame(data);
  }

  /** Selects a tile for the exchange, or deselects it. The second selected tile changes places with the first. */
  private selectTile(tile: Tile): void {
    const selectedTiles = this.data!.exchange_pais!;
    const index = selectedTiles.indexOf(tile);

    if (index < 0) selectedTiles.push(tile);
    else selectedTiles.splice(index, 1);
    playSound('select');
    this.tileWindow?.highlightTiles(selectedTiles);
    if (selectedTiles.length === 2) void this.exchangeSelected(selectedTiles);
  }

  private async exchangeSelected([firstTile, secondTile]: Tile[]): Promise<void> {
    const data = this.data!;
    const { game, steps } = data;
    const release = this.lockGame();

    // An exchange can't be undone, and neither can what the player has done with the hand while choosing the tiles.
    steps.clear();
    data.exchange_pais = null;
    this.showMessage('交换中', 0.6);
    await this.wait(0.1);

    const cellOf = (tile: Tile) => cellsOf(game).find((cell) => tileAt(game, cell) === tile)!;
    exchangeTiles(game, cellOf(firstTile!), cellOf(secondTile!));
    this.tileWindow?.refresh();
    await this.wait(0.4);
    this.tileWindow?.highlightTiles([]);
    this.propWindow?.cancel_shake();
    release();
  }

  /** Turns all tiles face down row by row, from the bottom up, and then face up again as new ones. */
  async use_shuffle(): Promise<void> {
    const { game, rules, steps } = this.data!;
    const release = this.lockGame();

    steps.clear();
    this.tileWindow?.highlightTiles([]);
    playSound('shuffle');
    await this.turnRows(false);
    await this.wait(0.1);
    this.tileWindow?.pais.replaceTiles(() => shuffleGrid(game, rules));
    await this.turnRows(true);
    this.tileWindow?.refresh();
    this.propWindow?.cancel_shake();
    await this.wait(0.3);
    release();
  }

  private async turnRows(isUp: boolean): Promise<void> {
    for (let row = ROWS - 1; row >= 0; row--) {
      this.tileWindow?.pais.turnRow(row, isUp);
      playSound('fan_pai');
      await this.wait(0.2);
    }
  }

  /**
   * Undoes the last step. If that step took a set of tiles, the next refills come from the wall (the stock of tiles) in
   * its fixed order, so that players can't undo repeatedly to get better tiles.
   */
  use_undo(): void {
    const data = this.data!;
    const step = data.steps.undo();
    if (!step) return;

    const { game } = data;
    data.game = { ...step.game, forced: game.forced };
    if (step.type === mjxxlProviderType.Eliminate) {
      // The undo takes the set out of the hand again. Each of its tiles had been replaced by one refill.
      data.game.forced = game.hand.flat().length - step.game.hand.flat().length;
    }

    eventMananger.sendEvent(step.type, step);
  }
}
