import { displayedAmount } from '../../../core/config/currencies.ts';
import { SCENE_TYPE } from '../../../core/constants/SCENE_TYPE.ts';
import { listen_method } from '../../../core/events/EventHelper.ts';
import { EventName } from '../../../core/events/EventName.ts';
import { DeskState } from '../../../core/state/DeskState.ts';
import { globalData } from '../../../core/state/GlobalData.ts';
import { dovTools } from '../../../core/tools/DovTools.ts';
import { randomInt } from '../../../core/tools/random.ts';
import type { Jackpot } from '../../../core/wire/hall/activities.ts';
import { app } from '../../../engine/app.ts';
import { pictureAt } from '../../../engine/assets/pictures.ts';
import type { Node } from '../../../engine/Node.ts';
import { trackLatest } from '../../../engine/trackLatest.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { Widget } from '../../../engine/widgets/Widget.ts';
import { hub } from '../../../hub.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { showForm } from '../../../ui/forms/showForm.ts';
import { LAYER, window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { fieldsOf } from '../../../ui/kit/layout.ts';
import { tableCurrency } from '../../coins/amounts.ts';
import { showFlatTile } from '../../screens/flatTiles.ts';
import { isOnPhone } from '../../screens/SeatPlace.ts';
import { playSound } from '../sounds.ts';
import { JackpotTile } from './JackpotTile.ts';
import { ICON_LEFT, JACKPOTS, jackpotLayout, jackpotPanel, tileCell } from './layout.ts';
import { getMjValueByType } from './sequence.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    uigamejackpot: uigamejackpot;
  }
}

/** Icons that show how full the jackpot is. The first one whose `below` is above the percentage is used. */
const HEAP_ICONS = [
  { below: 10, icon: '', size: 0.7 },
  { below: 30, icon: '', size: 0.85 },
  { below: 50, icon: '-some', size: 0.85 },
  { below: 70, icon: '-some', size: 1 },
  { below: 90, icon: '-pile', size: 0.9 },
  { below: 100, icon: '-pile', size: 1 },
  { below: Number.POSITIVE_INFINITY, icon: '-pile', size: 1.15 },
];
const AT_COIN_TABLE = SCENE_TYPE.COIN_TABLE;
/**
 * Vertical position and scale of the jackpot below the player on the left. On phones, that player's panel and badges
 * are larger; on other screens there is less room.
 */
const ICON_PLACES = { phone: { y: -68, scale: 1 }, other: { y: -37, scale: 0.85 } };

/** A game in which the player turns over tiles to find out which jackpot they have won. */
interface Game {
  readonly jackpot: Jackpot;
  /** Values of the tiles that the player hasn't turned over yet, in their order. */
  readonly remainingValues: number[];
  /** For each of the four jackpots, how many of its three tiles have been turned up. */
  readonly turnedUpCounts: number[];
  /** Empty until the tiles appear. */
  tiles: readonly JackpotTile[];
}

/**
 * Shows how full the coin room's jackpot is, and the tiles that a winner turns over to find out which jackpot it is.
 */
@window('ui_game_base://uigamejackpot', jackpotLayout)
export class uigamejackpot extends formOf(jackpotLayout) {
  private game: Game | null = null;
  /** A jackpot that was won during a hand and is shown after the settlement has opened. */
  private pendingJackpot: Jackpot | null = null;
  /** Whether the player can turn over a tile of the jackpot game now. */
  isTouchMj = false;
  private isOnTop = false;

  override init(node: Node): void {
    super.init(node);
    UIEventListener.Get(this.heap.node).Click(() => this.openRules());
    UIEventListener.Get(this.rewardDark).Click(() => this.hide());

    for (const [index, tileNode] of this.list.children.entries()) {
      UIEventListener.forQuickTaps(fieldsOf(tileNode, tileCell).tile).Click(() => this.touch(index));
    }

    this.placeIcon();
    this.stopOnDestroy(app.resized.on(() => this.placeIcon()));
  }

  private placeIcon(): void {
    const { y, scale } = isOnPhone() ? ICON_PLACES.phone : ICON_PLACES.other;
    // The settlement only leaves room at the edge of the screen.
    const place = this.isOnTop ? undefined : globalData.getMjconfig()?.table?.jackpotAt;
    this.iconRoot.setScale(scale).y = place?.y ?? y;

    const widget = this.iconRoot.component(Widget)!;
    widget.left = place?.left ?? ICON_LEFT;
    widget.align();
  }

  /** Ends the jackpot game, so that only the icon with the fill level is left. */
  initLayer(): void {
    this.closeTiles();
    // The icon appears again when the current fill level has been loaded.
    this.iconRoot.active = false;
    void this.updateprogress();
  }

  /** Ends the jackpot game when the next hand begins, because its tiles would cover that hand. */
  @listen_method(EventName.on_game_desk_init)
  closeTiles(): void {
    // Players who haven't turned over their tiles in time still get the coins.
    const hasUnturnedTiles = this.seletRoot.active;
    if (this.game && hasUnturnedTiles) {
      const { reward_type: jackpotType, prop_num: amount } = this.game.jackpot;
      hub.UiToast.showToast(`${dovTools.getBigRewardText(jackpotType)} +${amountText(amount)}`);
    }

    this.endGame();
  }

  // ---- fill level

  /**
   * Updates how full the jackpot is. With `isAfterHand`, the window moves in front of the settlement and animates the
   * change. If the player has won the jackpot during the hand, they can then turn over its tiles.
   */
  async updateprogress(isAfterHand = false): Promise<void> {
    const room = globalData.entergame?.room_id;
    if (!room) return;

    const isCurrent = trackLatest(this, 'jackpot');
    if (isAfterHand) this.openAfterHand();

    const pools = await hub.deskManager.checkBlessingBigReward(AT_COIN_TABLE, [room]);
    if (!isCurrent()) return;

    const pool = pools?.room_list?.[0];
    this.iconRoot.active = !!pool;
    if (!pool) return;

    const { complete_gold: collectedAmount, need_gold: fullAmount } = pool;
    const ratio = fullAmount > 0 ? collectedAmount / fullAmount : 0;
    this.showFillLevel(ratio, isAfterHand);
  }

  private showFillLevel(ratio: number, isAnimated: boolean): void {
    const { bar } = this;
    stopTweens(bar);

    // A bar that was full fills up again from the beginning.
    const wasFull = bar.progress >= 1;
    if (wasFull) bar.progress = 0;

    const progress = Math.min(ratio, 1);
    const showLevel = () => {
      bar.progress = progress;
      this.showHeap(ratio);
    };

    if (isAnimated) tween(bar).to(0.5, { progress }).call(showLevel).start();
    else showLevel();
  }

  private showHeap(ratio: number): void {
    const percent = Math.floor(100 * ratio);
    this.lb_percent.text = `${percent}%`;
    const { icon, size } = HEAP_ICONS.find(({ below }) => percent < below)!;
    this.heap.picture = currencyPicture(icon);
    this.heap.node.setScale(size);
    this.fullLight.active = ratio >= 1;
  }

  private openRules(): void {
    showForm('uijackpotrule');
  }

  // ---- the game

  /** Lets the player turn over the tiles of a jackpot that they have won, at once or after the current hand. */
  setData(jackpot: Jackpot): void {
    const { deskStateType } = globalData;
    const isAtDesk = deskStateType === DeskState.waiting || deskStateType === DeskState.playing;
    // When several hands are played in a row, the desk counts as playing even between them.
    const isSettlementOpen = hub.uiManager.getUIVisible('uiGamediss');
    const isBetweenHands = !isAtDesk || isSettlementOpen;
    if (isBetweenHands) {
      void this.startGame(jackpot);
      return;
    }

    // A player who has changed desks may still win the jackpot of the old desk. The jackpot's tiles would cover their
    // current hand, so they are shown after it.
    this.pendingJackpot = jackpot;
  }

  /** Moves the window in front of the settlement, and starts the game if the player has won a jackpot during the hand. */
  private openAfterHand(): void {
    this.setOnTop(true);
    if (this.pendingJackpot) void this.startGame(this.pendingJackpot);
  }

  /** Starts the jackpot game: a chest opens, the tiles appear, then the player can touch them. `endGame` stops this. */
  private async startGame(jackpot: Jackpot): Promise<void> {
    this.pendingJackpot = null;
    this.endGame();
    const game: Game = { jackpot, remainingValues: getMjValueByType(jackpot), turnedUpCounts: [], tiles: [] };
    this.game = game;

    this.setOnTop(true);
    this.iconRoot.active = false;
    this.board.active = false;
    this.seletRoot.active = true;
    await this.openChest();

    this.board.active = true;
    this.showAmounts(jackpot);
    this.showMarks(game);
    game.tiles = this.list.children.map((place, index) => new JackpotTile(place, index));
    await this.wait(1.5);

    this.isTouchMj = true;
    this.pointAt(game.tiles[randomInt(0, game.tiles.length)]!);
  }

  /** Shows a chest that opens, and hides it after a moment. */
  private async openChest(): Promise<void> {
    const { chest } = this;
    chest.node.active = true;
    chest.picture = pictureAt('art://item-box-closed');
    await tween(chest.node.setScale(0)).to(0.5, { scale: 1 }, { ease: 'backOut' }).ended();

    playSound('box');
    chest.picture = pictureAt('art://item-box-open');
    await tween(chest.node).delay(1).ended();
    chest.node.active = false;
  }

  /** Shows how much can be won with each of the four jackpots. */
  private showAmounts({ reward_pool_gold: amounts }: Jackpot): void {
    for (const [index, panel] of this.jackpotRoot.children.entries()) {
      const { sum, icon } = fieldsOf(panel, jackpotPanel);
      sum.text = amountText(amounts[index] ?? 0);
      icon.picture = currencyPicture();
    }
  }

  private pointAt({ node: tileNode }: JackpotTile): void {
    const finger = this.fingerRoot;
    finger.active = true;
    finger.setPosition(this.list.x + tileNode.x + 44, this.list.y + tileNode.y - 48);
    tween(finger).by(0.3, { x: 8, y: -8 }).by(0.3, { x: -8, y: 8 }).forever().start();
  }

  /** Called when the player touches a tile. Does nothing if they can't turn it over now. */
  touch(index: number): void {
    this.fingerRoot.active = false;

    const { game } = this;
    const tile = game?.tiles[index];
    const isFaceDown = tile?.value === null;
    if (game && isFaceDown && this.isTouchMj) void this.turnUp(tile, game);
  }

  /** Turns a tile over. The order of the values is fixed, so it doesn't matter which tile the player has touched. */
  private async turnUp(tile: JackpotTile, game: Game): Promise<void> {
    // The next tile can be touched once this one has been turned over.
    this.isTouchMj = false;
    playSound('flip');
    const value = game.remainingValues.shift()!;
    await tile.turnUp(value);

    // While the tile was being turned over, the next hand may have started.
    const isGameOver = game !== this.game;
    if (isGameOver) return;

    const standsForJackpot = !!JACKPOTS[value - 1];
    if (standsForJackpot) this.showover(value);

    const isLastTile = game.remainingValues.length === 0;
    if (isLastTile) await this.mjSelectOver(game);
    else this.isTouchMj = true;
  }

  /** Marks another tile of a jackpot as turned up. `jackpotType` starts with 1. */
  showover(jackpotType: number): void {
    const { game } = this;
    if (!game) return;

    const count = game.turnedUpCounts[jackpotType - 1] ?? 0;
    game.turnedUpCounts[jackpotType - 1] = count + 1;
    this.showMarks(game);
  }

  /** Shows for each jackpot how many of its three tiles have been turned up. */
  private showMarks({ turnedUpCounts }: Game): void {
    for (const [jackpotIndex, panel] of this.jackpotRoot.children.entries()) {
      const turnedUpCount = turnedUpCounts[jackpotIndex] ?? 0;
      const { tile } = JACKPOTS[jackpotIndex]!;
      for (const [markIndex, mark] of fieldsOf(panel, jackpotPanel).marks.children.entries()) {
        showMark(mark, tile, markIndex < turnedUpCount);
      }
    }
  }

  /** Highlights the tiles that have won the jackpot, then shows the reward. */
  private async mjSelectOver({ jackpot, tiles }: Game): Promise<void> {
    for (const tile of tiles) if (tile.value === jackpot.reward_type) tile.highlight();
    await this.wait(1.5);
    this.showReward(jackpot);
  }

  private showReward({ reward_type: jackpotType, prop_num: amount }: Jackpot): void {
    this.seletRoot.active = false;
    this.rewardRoot.active = true;

    const isLargeJackpot = jackpotType > 2;
    this.hykRoot.active = isLargeJackpot;
    this.lb_title.text = dovTools.getBigRewardText(jackpotType);
    this.lb_money.text = `+${amountText(amount)}`;
    this.rewardIcon.picture = currencyPicture('-pile');

    playSound('firework');
    stopTweens(this.rays);
    tween(this.rays).by(30, { angle: -360 }).forever().start();

    this.rewardBg.setScale(0);
    stopTweens(this.rewardBg);
    tween(this.rewardBg).to(0.3, { scale: 1 }, { ease: 'backOut' }).start();
  }

  private endGame(): void {
    this.unscheduleAll();
    stopTweens(this.chest.node);
    stopTweens(this.fingerRoot);

    this.game = null;
    this.isTouchMj = false;

    for (const part of [this.fingerRoot, this.rewardRoot, this.seletRoot]) part.active = false;
    this.setOnTop(false);
  }

  // ---- display

  /**
   * Puts the window in front of the settlement after a hand and while the player turns over jackpot tiles. Otherwise it
   * is behind everything that opens at the table.
   */
  private setOnTop(on: boolean): void {
    this.isOnTop = on;
    this.placeIcon();
    hub.uiManager.resetUiLayer(this.node, on ? LAYER.window + 1 : LAYER.table);
  }
}

const amountText = (value: number): string => dovTools.format_new(displayedAmount(value, tableCurrency()), 0);

/** Returns the picture of the room's currency. `heapSuffix` chooses a larger heap. */
const currencyPicture = (heapSuffix = '') => pictureAt(tableCurrency().icon + heapSuffix);

/** Shows one of the three marks of a jackpot. It blinks once its tile has been turned up. */
function showMark(mark: Node, tile: number, isTurnedUp: boolean): void {
  showFlatTile(mark, tile);

  // Restarts the animations of all marks for turned tiles, so that they blink together.
  stopTweens(mark);
  mark.setScale(1);
  mark.opacity = isTurnedUp ? 255 : 90;
  if (isTurnedUp) tween(mark).to(0.4, { scale: 1.15 }).to(0.4, { scale: 1 }).forever().start();
}
