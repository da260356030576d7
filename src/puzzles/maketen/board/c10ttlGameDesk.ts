import { combineStops } from '../../../core/events/combineStops.ts';
import { eventMananger } from '../../../core/events/EventMananger.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { report } from '../../../core/events/report.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { app } from '../../../engine/app.ts';
import { Component } from '../../../engine/Component.ts';
import type { Stop } from '../../../engine/clock.ts';
import { keys } from '../../../engine/keys.ts';
import type { Vec3 } from '../../../engine/math.ts';
import { registerClass } from '../../../engine/registry.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import type { Touch } from '../../../engine/touch/Touch.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { hub } from '../../../hub.ts';
import { C10TTL_MODE, C10TTL_NETWORK } from '../../../services/rooms/c10ttl.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { fieldPicture } from '../../../ui/kit/skins/field.ts';
import { Locks } from '../../shared/Locks.ts';
import { preloadOutcomes } from '../../shared/outcome.ts';
import { backPicture, clothPicture } from '../../shared/pictures.ts';
import { preloadFaces } from '../../shared/preloadFaces.ts';
import { BOARD_WINDOWS } from '../boardWindows.ts';
import { c10ttlConditionManager } from '../c10ttlConditionManager.ts';
import { c10ttlDressConfig } from '../c10ttlDressConfig.ts';
import { floorOf, levelOf } from '../levels.ts';
import { deal, sizeOfMode } from '../rules/deal.ts';
import {
  type Cell,
  countRemaining,
  type Game,
  landingRow,
  openTopOf,
  type Plan,
  type Tile,
  tilesOf,
} from '../rules/Game.ts';
import { bestPair, hasPair, hasPairOfTops, isStuck, isWon } from '../rules/judge.ts';
import { drawSupply, openFirstRow } from '../rules/moves.ts';
import { isPair, VALUES } from '../rules/tiles.ts';
import { playSound } from '../sounds.ts';
import { c10ttlGameData } from './c10ttlGameData.ts';
import { loadDeadEnds } from './deadEnds.ts';
import { connectControls } from './deskControls.ts';
import { finishOwnGame } from './finishOwnGame.ts';
import { Grid } from './Grid.ts';
import { BOARD_MARGINS, type DeskUi, deskLayout } from './layout.ts';
import type { MoveObserver } from './MoveObserver.ts';
import { PropLayer } from './PropLayer.ts';
import { dropSupplyTile, removeSelectedPair } from './playerMoves.ts';
import { exchange, look, shuffle, takeHint } from './propEffects.ts';
import { SupplySlot } from './SupplySlot.ts';
import { saveLevel } from './savedLevel.ts';
import type { TileView } from './TileView.ts';
import { TopLayer } from './TopLayer.ts';

/**
 * How long the player can take to choose the row to begin with, in seconds. After that, the first row opens
 * automatically.
 */
const CHOICE_SECONDS = 10;
const MAX_SCALE = 1.35;

/**
 * The state of one game from its deal to its end. The next game gets a new object, so moves that are still running
 * can't affect it.
 */
interface Round {
  /** 'choosing': the player chooses the row to begin with. */
  stage: 'choosing' | 'playing' | 'over';
  /** Number of moves whose animations are still running. */
  runningMoves: number;
  /** Keeps the board locked, for example while the tiles are being shuffled. */
  locks: Locks;
}

/** The board of the make-ten game. The game itself is plain data; the board shows how the rules change it. */
@registerClass('c10ttlGameDesk')
export class c10ttlGameDesk extends Component {
  readonly game_Data = new c10ttlGameData();
  game: Game | null = null;
  /** In a game against others, notifies them of what happens on this board. */
  observer: MoveObserver | null = null;
  topLayer!: TopLayer;
  propLayer!: PropLayer;
  private ui!: DeskUi;
  grid!: Grid;
  supplySlot!: SupplySlot;
  private selectedTiles: Tile[] = [];
  /** Closes the question whether to leave, restart or give up. Called when the game ends. */
  closeQuestion: Stop = () => {};
  private round: Round = { stage: 'over', runningMoves: 0, locks: new Locks() };
  private stopListening: Stop = () => {};

  override onLoad(): void {
    this.ui = fieldsOf(this.node, deskLayout);

    const { field, numbers, cells, slot, supply, cloth } = this.ui;
    this.grid = new Grid(field.node, cells, numbers);
    this.supplySlot = new SupplySlot(slot, supply, this.grid, this);
    this.topLayer = new TopLayer(this.ui, this);
    this.propLayer = new PropLayer(this.ui, this);
    connectControls(this.ui, this);

    this.stopListening = combineStops(
      listenTouch(field.node, { everyFinger: true, start: (touch) => this.onFieldTouched(touch) }),
      ...[slot, cloth.node].map((node) => listenTouch(node, { start: () => this.propLayer.hideOptions() })),
      eventMananger.AddListener(EventName.on_bag_use_dressup, () => this.get_DressConfig()),
      this.propLayer.wake(),
      app.resized.on(() => this.updateLayout()),
      // The board isn't a window, so it handles the back key after all windows.
      keys.back.on((press) => {
        if (!press.taken) UIEventListener.Get(this.ui.btn_back).click();
        press.taken = true;
      }),
    );

    this.setVisible(false);
    this.get_DressConfig();
    preloadFaces(VALUES);
    preloadOutcomes();
  }

  override onDestroy(): void {
    this.stopListening();
  }

  /** Scales the board to the space that the bar above it and the props next to it leave free. */
  private updateLayout(): void {
    const { size: screen, notch } = app;
    const { top, bottom } = BOARD_MARGINS;
    const left = Math.max(BOARD_MARGINS.left, notch.left);
    const right = BOARD_MARGINS.right + notch.right;

    const { width, height } = this.grid.size;
    const freeWidth = screen.width - left - right;
    const freeHeight = screen.height - top - bottom;
    const scale = Math.min(freeWidth / width, freeHeight / height, MAX_SCALE);

    // Center the board in the free space. The board's center is that of its field, so move it up to make room for the
    // column numbers below.
    const numbersHeight = height - transformOf(this.ui.field.node).height;
    const centreX = (left - right) / 2;
    const centreY = (bottom - top + numbersHeight * scale) / 2;
    this.ui.board.setScale(scale).setPosition(centreX, centreY);
  }

  private get_DressConfig(): void {
    const { cloth, back } = c10ttlDressConfig.own();
    this.ui.cloth.picture = clothPicture(cloth);
    this.ui.field.picture = fieldPicture(cloth);
    this.grid.backPicture = backPicture(back);
    if (!this.game) return;

    // Redraw the tiles that show their backs.
    const hiddenTiles = tilesOf(this.game).filter(({ isUp }) => !isUp);
    for (const tile of hiddenTiles) this.grid.viewOf(tile)?.showTile(tile, this.grid.backPicture);
    this.supplySlot.showSupplyOf(this.game);
  }

  // ---- the course of a game

  /** Clears the board for the next game. */
  init(): void {
    this.round.stage = 'over';
    this.unscheduleAll();
    this.propLayer.init_tips_guide();
    this.topLayer.close_timeout();

    this.game_Data.init();
    this.game = this.observer = null;
    this.selectedTiles = [];

    this.grid.clear();
    // The player may have equipped another skin without an event, or the skin may have expired.
    this.get_DressConfig();
    this.setVisible(false);

    const boardWindows = Object.keys(BOARD_WINDOWS) as (keyof typeof BOARD_WINDOWS)[];
    for (const name of boardWindows) if (hub.uiManager.getUIVisible(name)) hub.uiManager.HideFrm(name, false);
  }

  /** Shows or hides the tiles and everything next to them, because the table stays empty until a game is dealt. */
  private setVisible(isVisible: boolean): void {
    this.ui.board.active = isVisible;
    this.ui.side.active = isVisible;
  }

  /** Starts a game of the mode that is set in `game_Data`. */
  game_start(): void {
    const data = this.game_Data;
    data.net_mode = C10TTL_NETWORK.SINGLE;

    const plan = this.planOf(data.floor);
    const game = deal(sizeOfMode(data.game_mode), plan, loadDeadEnds());
    this.beginGame(game);
    this.showNotes();
    hub.GC10ttlService.refreshStrength();
  }

  /** Shows the goals of a tower floor, or the exchange code of a streamer, above the player's own game. */
  showNotes(): void {
    const { floor, hasScore, game_mode } = this.game_Data;

    // The exchange code needs the space that the points or the clock take up in other modes.
    const hasPointsOrClock = hasScore || game_mode === C10TTL_MODE.RANK_TIME;
    if (!hasPointsOrClock && globalData.hasExchangeCode) showForm('c10ttlLive');

    c10ttlConditionManager.condition_init(floor);
    if (floor) showForm('c10ttlCTowerCondition');
    else hub.uiManager.HideFrm('c10ttlCTowerCondition', false);
  }

  /**
   * Returns the settings for dealing the tiles, or null for a random deal. The simple level is dealt at random, except
   * for the first one after the tutorial.
   */
  private planOf(floor: number): Plan | null {
    const { game_mode: mode, have_new_protect: isFirstAfterTutorial } = this.game_Data;
    const isRandom = mode === C10TTL_MODE.SIMPLENESS && !isFirstAfterTutorial;
    if (isRandom) return null;

    return floor ? floorOf(floor) : levelOf(mode);
  }

  /** Lays out a game in its current state. */
  showGame(game: Game, stage: Round['stage']): void {
    this.unschedule(this.openDefaultRow);
    this.game = game;
    this.selectedTiles = [];
    this.round = { stage, runningMoves: 0, locks: new Locks() };

    // After a reconnect the game may have begun without the player's choice.
    if (stage !== 'choosing') hub.uiManager.HideFrm('c10ttlOpening', false);

    this.setVisible(true);
    this.grid.showGame(game);
    this.updateLayout();
    this.propLayer.init();
    this.showSupply();
  }

  /** Continues a game that has already begun. */
  resumeGame(game: Game): void {
    this.showGame(game, 'playing');
    this.continueOrEnd();
  }

  /** Starts a new game, in which the player first chooses a row to begin with. */
  beginGame(game: Game): void {
    const { is_ClimbingTower, game_mode, level } = this.game_Data;
    if (is_ClimbingTower) report('c_pata_start', { stage_level: game_mode });
    else report('c_coushi_start', { coushi_level: level });

    this.showGame(game, 'choosing');
    this.topLayer.init();
    this.topLayer.showTimeNode();

    hub.uiManager.getUiFrm('c10ttlOpening', (form) => {
      // A row may have opened while the window was loading.
      const isStillChoosing = this.round.stage === 'choosing' && this.game === game;
      if (isStillChoosing) form.show(this.ui.board);
    });
    this.scheduleOnce(this.openDefaultRow, CHOICE_SECONDS);

    this.saveGame();
  }

  /**
   * Saves the game in case the page is closed. Games against others aren't saved, because the server knows their state.
   */
  private saveGame(): void {
    if (!this.game_Data.isAgainstOthers && this.round.stage !== 'over') saveLevel(this, this.game!);
  }

  private readonly openDefaultRow = () => void this.oping_fanpai(0);

  /**
   * Opens the row that the player chose. The tiles that appear are always those of the first row, because only that row
   * is sure to contain a pair.
   */
  async oping_fanpai(row: number): Promise<void> {
    this.unschedule(this.openDefaultRow);
    hub.uiManager.HideFrm('c10ttlOpening', false);
    this.round.stage = 'playing';
    const drawnTiles = openFirstRow(this.game!);
    this.observer?.onFirstRowOpened(this.game!, drawnTiles);
    playSound('select');

    // Lock the board until the row has opened. A tile that was turned over while the rows are still moving would stop
    // on its way.
    const release = this.lockBoard();
    await this.runMove(this.grid.openRow(row).then(release));
  }

  /** Waits for the animation of a move. Moves can overlap, and the game goes on when the last one has ended. */
  async runMove(move: Promise<unknown>): Promise<void> {
    const { round } = this;
    round.runningMoves++;
    this.saveGame();
    await move;
    round.runningMoves--;

    const isStillPlaying = round === this.round && round.stage === 'playing';
    const wasLastMove = round.runningMoves === 0;
    if (isStillPlaying && wasLastMove) this.continueOrEnd();
  }

  /** Called when nothing moves any more. Ends the game, draws a supply tile, or waits for the player's next move. */
  private continueOrEnd(): void {
    const game = this.game!;
    this.showSupply();

    if (isWon(game)) {
      this.endGame(true);
      return;
    }
    if (isStuck(game)) {
      this.endGame(false);
      return;
    }

    const needsSupplyTile = !hasPair(game) && !game.supply;
    if (needsSupplyTile) void this.drawSupplyTile();
    else this.showNextMoves();
  }

  /** Draws the next supply tile, the extra tile next to the grid. */
  private async drawSupplyTile(): Promise<void> {
    const tile = drawSupply(this.game!);
    this.observer?.onSupplyDrawn(this.game!, tile);
    this.topLayer.set_LeftPaiNum(this.game!.reserve.length);
    await this.runMove(this.supplySlot.turnOver(tile));
  }

  /**
   * Selects the supply tile (the extra tile next to the grid) if no two open tiles on the board form a pair. If it
   * forms no pair either, shows where it can be dropped.
   */
  showNextMoves(): void {
    const game = this.game!;
    const { supply } = game;
    if (supply && !hasPairOfTops(game)) {
      // The player may have tapped its partner while other tiles were still moving.
      const partner = this.selectedTiles.find((tile) => tile !== supply && isPair(tile.value, supply.value));
      if (partner) {
        removeSelectedPair(this, [partner, supply]);
        return;
      }
      this.selectedTiles = [supply];
    }

    this.showSelected();
    this.grid.showLandings(hasPair(game) ? null : game.supply);
    this.propLayer.sch_tips();
  }

  showSupply(): void {
    this.supplySlot.showSupplyOf(this.game!);
    this.topLayer.set_LeftPaiNum(this.game!.reserve.length);
  }

  selectTiles(tiles: Tile[]): void {
    this.selectedTiles = tiles;
    this.showSelected();
  }

  private showSelected(): void {
    this.grid.highlightTiles(this.selectedTiles);
    this.supplySlot.setHighlighted(!!this.game?.supply && this.selectedTiles.includes(this.game.supply));
  }

  /** Shows the game in its current state. */
  redrawGame(): void {
    this.grid.showGame(this.game!);
    this.continueOrEnd();
  }

  /** The scale at which the board's tiles are shown. */
  get tileScale(): number {
    return this.ui.board.scale.x;
  }

  worldPositionOf(tile: Tile): Vec3 {
    return this.viewOf(tile).node.worldPosition;
  }

  isSelected(tile: Tile): boolean {
    return this.selectedTiles.includes(tile);
  }

  viewOf(tile: Tile): TileView {
    return tile === this.game!.supply ? this.supplySlot.view : this.grid.viewOf(tile)!;
  }

  // ---- the player's moves

  get isPlaying(): boolean {
    return this.round.stage !== 'over';
  }

  /** Whether the board is locked, for example while the tiles are being shuffled. */
  get isLocked(): boolean {
    return this.round.locks.isLocked;
  }

  get mayTouch(): boolean {
    return this.round.stage === 'playing' && !this.isLocked;
  }

  /** Whether the board is unlocked and nothing is moving, so that a prop may be used. */
  get isAtRest(): boolean {
    return this.mayTouch && !this.round.runningMoves;
  }

  /** Locks the board until the returned function is called. */
  lockBoard(): Stop {
    return this.round.locks.add();
  }

  /** Returns a function that tells whether the board still shows the game that it shows now. */
  trackRound(): () => boolean {
    const { round } = this;
    return () => round === this.round;
  }

  /** Continues a game that the player had lost. */
  revive(): void {
    this.round.stage = 'playing';
  }

  private onFieldTouched(touch: Touch): void {
    this.propLayer.hideOptions();
    const cell = this.grid.cellAt(touch.in(this.ui.cells));
    if (cell) this.onCellTapped(cell);
  }

  private onCellTapped({ column, row }: Cell): void {
    if (this.round.stage === 'choosing') {
      void this.oping_fanpai(row);
      return;
    }
    if (!this.mayTouch) return;

    const tiles = this.game!.columns[column]!;
    const tile = tiles[row];
    if (tile) {
      // A new tile isn't visible at once.
      const isVisible = !!this.grid.viewOf(tile)?.node.opacity;
      const isOpenTop = tile === openTopOf(tiles);
      if (isOpenTop && isVisible) this.onTileTapped(tile);
      return;
    }

    // A tap on the empty cell above a column drops the supply tile (the extra tile next to the grid) there, but only if
    // there is no pair.
    const isAboveColumn = row === landingRow(tiles);
    if (isAboveColumn && this.isAtRest && !hasPair(this.game!)) this.dropSupplyOn(column);
  }

  /**
   * Selects a tile, or deselects it if it was selected. If it forms a pair with the tile selected before, both are
   * removed. Otherwise only the new one stays selected.
   */
  onTileTapped(tile: Tile): void {
    this.propLayer.sch_tips();

    if (this.selectedTiles.includes(tile)) {
      this.selectTiles(this.selectedTiles.filter((other) => other !== tile));
      return;
    }

    const [previousTile] = this.selectedTiles;
    if (previousTile && isPair(previousTile.value, tile.value)) {
      removeSelectedPair(this, [previousTile, tile]);
      return;
    }

    playSound(previousTile ? 'blocked' : 'select');
    this.selectTiles([tile]);
  }

  readonly dropSupplyOn = (column: number) => dropSupplyTile(this, column);

  // ---- props

  get hintPair(): [Tile, Tile] | null {
    return this.game && bestPair(this.game);
  }

  readonly takeHint = () => takeHint(this);
  readonly look = () => look(this);
  readonly exchange = () => exchange(this);
  readonly shuffle = () => shuffle(this);

  // ---- the end

  /**
   * Called when the time limit of a tower floor has passed. A player who has just removed the last pair wins, although
   * the tiles are still moving.
   */
  timeIsUp(): void {
    if (this.round.stage !== 'over') this.endGame(isWon(this.game!));
  }

  /** The level and the number of tiles left, for analytics. */
  get analyticsFields() {
    return { coushi_level: this.game_Data.level, cur_pai: this.game ? countRemaining(this.game) : 0 };
  }

  setGiveUpVisible(on: boolean): void {
    this.ui.btn_giveup.active = on;
  }

  /** Stops the game, so that no more moves are possible. */
  stopGame(): void {
    this.round.stage = 'over';
    this.closeQuestion();
    this.unschedule(this.openDefaultRow);

    this.selectedTiles = [];
    this.showSelected();
    this.grid.showLandings(null);

    this.topLayer.close_timeout();
    this.propLayer.close();
    hub.uiManager.HideFrm('c10ttlOpening', false);
    hub.uiManager.HideFrm('c10ttlDoubleHit', false);
  }

  private endGame(isWin: boolean): void {
    this.stopGame();
    if (this.observer) this.observer.onEnded(isWin);
    else finishOwnGame(this, isWin);
  }
}
