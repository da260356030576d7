import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop } from '../../engine/clock.ts';
import type { Vec2 } from '../../engine/math.ts';
import { boxAt } from '../../engine/space/BoxCollider.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import type { TouchEvent } from '../../engine/touch/listenTouch.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { isCoolingDown, UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { Tile } from '../board/Board.ts';
import { NO_TILE } from '../board/HandState.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import type { Option } from '../client/offer.ts';
import type { TilePictures } from '../tiles/TilePictures.ts';

/**
 * Distances for dragging a tile out of the hand, as `heightOf` measures them. A tile that is pulled up by more than
 * `DRAG_DISTANCE` follows the finger, and is discarded if it is released above `PLAY_HEIGHT`.
 */
const DRAG_DISTANCE = 30;
const PLAY_HEIGHT = 120;
/** How far a finger may slip during a tap without reaching the next tile, in design units. */
const SLIP_DISTANCE = 30;
/** Maximum time between the two taps that discard a tile, in milliseconds. */
const DOUBLE_TAP_TIME = 2000;

/**
 * Returns how far a finger is above the lower edge of the screen, in pixels. On large screens, where the tiles are larger,
 * too, the height is in design units. Otherwise, a tile that is put back into the hand would be discarded.
 */
const heightOf = (touch: Touch): number => touch.onScreen.y / Math.max(1, app.scale);

interface Question {
  options: readonly Option[];
  answer(option: Option, tile: Tile): Promise<void>;
}

interface Table {
  readonly data: mjDataBase;
  /** Null while the table is already shown but the hand's data hasn't arrived. */
  readonly loadedData: mjDataBase | null;
  readonly tiles: TilePictures;
  readonly handCamera: Camera;
  align(): void;
  showTouch(): void;
}

/** Handles touches on the player's hand: raises tiles, drags them out, and plays them if the player may discard. */
export class HandInput {
  private question: Question | null = null;
  /** The tile under the finger, and where the finger reached it. */
  private touched: { tile: Tile; height: number } | null = null;
  private lastTap: { tile: Tile; at: number } | null = null;
  /** The tile that the player has just dragged out of the hand and released, and where. */
  private dropped: { tile: Tile; point: Vec2 } | null = null;
  /** The last tile that the finger has picked or put back, while the player has to choose several tiles. */
  private lastPicked: Tile | null = null;
  /** Whether the player has drawn a tile, or been dealt their hand, since the finger touched the screen. */
  private hasDrawnSinceTouch = false;
  /**
   * Whether this is the second tap on a button that has disappeared after the first. It must not move the tile behind.
   */
  private isStrayTap = false;

  constructor(private readonly table: Table) {}

  wake(): Stop {
    const putTileBack = () => this.putTileBack();
    return combineStops(
      touches.free.on((event, touch) => this.handleTouch(event, touch)),
      app.shown.on(putTileBack),
      eventMananger.AddListener(EventName.on_sys_hide, putTileBack),
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, putTileBack),
    );
  }

  startChoice(question: Question): void {
    this.question = question;
  }

  /**
   * Ends the player's choice: no tile can be played any more. Returns whether the player held a tile, which goes back to
   * the hand when the table arranges its tiles the next time.
   */
  endChoice(): boolean {
    this.question = null;
    this.lastTap = null;
    return this.letGo();
  }

  /**
   * Called when the player draws a tile. Puts a dragged tile back, because the player took it before seeing the new one.
   */
  clearCurDragpai(): void {
    this.hasDrawnSinceTouch = true;
    if (this.table.data.hand.dragged) this.putTileBack();
  }

  /** Returns where on the screen the player has just released this tile, or null if they didn't drag it. */
  dropPointOf(tile: Tile): Vec2 | null {
    return this.dropped?.tile === tile ? this.dropped.point : null;
  }

  // ---- touches

  private handleTouch(event: TouchEvent, touch: Touch): void {
    if (event === 'start') {
      touch.isIdle = () => !this.touched;
      this.hasDrawnSinceTouch = !!this.table.loadedData?.fapai_ing;
      this.isStrayTap = isCoolingDown(UIEventListener.publicTime, UIEventListener.publicCD, touch.time);
    }

    if (this.isStrayTap) return;
    if (!this.canMoveTiles) {
      // The finger may still hold a tile from before.
      if (event === 'end' || event === 'cancel') this.putTileBack();
      return;
    }

    // The player may have to choose several tiles while the finger still holds one, which isn't part of the choice.
    if (this.table.data.hand.picks) this.putTileBack();

    if (event === 'start') this.touchStart(touch);
    else if (event === 'move') this.touchMove(touch);
    else if (event === 'end') this.touchEnd(touch);
    else this.putTileBack();
  }

  /**
   * Whether the player can move tiles now. They can't during the deal or auto-play, or when the hand is over for them.
   * Onlookers have no tiles.
   */
  private get canMoveTiles(): boolean {
    const { loadedData: data } = this.table;
    if (!data || globalData.mySite < 0) return false;

    // In some games, winners play on, and players without coins can buy some. They are then asked to choose a tile.
    const mustChoose = !!this.question || !!data.hand.picks;
    const hasWon = data.huSites.includes(globalData.mySite);
    const hasFinished = !mustChoose && (data.isOver || data.is_GoldFly || hasWon);
    return !data.fapai_ing && !data.trusteeshipState && !hasFinished;
  }

  private touchStart(touch: Touch): void {
    const { hand } = this.table.data;
    const tile = this.tileAt(touch);

    const isChoosingSeveral = !!hand.picks;
    if (isChoosingSeveral) {
      this.lastPicked = null;
      if (tile) this.togglePick(tile);
      return;
    }

    if (tile !== hand.raised) this.lastTap = null;
    this.raise(tile);
    this.touched = tile && { tile, height: heightOf(touch) };
  }

  /** Drags the touched tile out of the hand, or raises another one that the finger has reached. */
  private touchMove(touch: Touch): void {
    const { hand } = this.table.data;
    if (hand.picks) {
      // While the player selects whole triplets, a finger that slips within a triplet would put it back again.
      if (!hand.selecting) this.pickReachedTile(touch);
      return;
    }

    // The touched tile follows the finger as soon as it has been pulled up far enough.
    const isPulledOut = !!this.touched && heightOf(touch) - this.touched.height > DRAG_DISTANCE;
    if (!hand.dragged && isPulledOut) hand.dragged = this.touched!.tile;
    if (hand.dragged) {
      this.moveDraggedTile(touch);
      return;
    }

    // Until then, the finger slides along the hand.
    const tile = this.tileAt(touch);
    if (!tile || tile === this.touched?.tile) return;

    this.raise(tile);
    this.touched = { tile, height: heightOf(touch) };
  }

  private touchEnd(touch: Touch): void {
    const { hand } = this.table.data;
    if (hand.picks) return;

    const touchedTile = this.touched?.tile;
    this.touched = null;

    if (hand.dragged) {
      this.dropTile(hand.dragged, touch);
      return;
    }

    const tile = this.tileAt(touch);
    if (tile && tile === touchedTile) this.tapTile(tile, touch.time);
    // If a second touch plays the tile, it stays raised until then.
    else if (!this.table.data.playsAtSecondTouch) this.raise(null);
  }

  /** Plays a dragged tile if it was dragged far enough; otherwise it goes back to the hand. */
  private dropTile(tile: Tile, touch: Touch): void {
    this.table.data.hand.dragged = null;
    // A tile that isn't discarded at once, because the player has to confirm that, first goes back to the hand.
    this.dropped = { tile, point: touch.point };
    clock.after(0, () => {
      this.dropped = null;
    });

    if (heightOf(touch) > PLAY_HEIGHT) void this.playTile(tile);
    this.raise(null);
  }

  /** Plays a tapped tile. With some settings and at some tables, this takes a second tap. */
  private tapTile(tile: Tile, time: number): void {
    const previousTap = this.lastTap;
    const isSecondTap = previousTap?.tile === tile && time - previousTap.at < DOUBLE_TAP_TIME;
    this.lastTap = isSecondTap ? null : { tile, at: time };

    // The player touched the tile before seeing the one just drawn, or before seeing their whole hand. To play it, they
    // have to tap it again.
    if (this.hasDrawnSinceTouch) return;
    if (isSecondTap || !this.table.data.playsAtSecondTouch) void this.playTile(tile);
  }

  /** Picks every tile that a finger reaches while it slides along the hand, or puts it back. */
  private pickReachedTile(touch: Touch): void {
    const hasSlipped = Math.abs(touch.point.x - touch.start.x) <= SLIP_DISTANCE;
    const tile = hasSlipped ? null : this.tileAt(touch);
    if (tile && tile !== this.lastPicked) this.togglePick(tile);
  }

  /** Picks a tile, or puts it back, while the player has to choose several tiles. */
  private togglePick(tile: Tile): void {
    const { data } = this.table;
    this.lastPicked = tile;
    data.hand.picks = data.pick(tile, data.hand.picks!);
    hub.AudioHelper.Self?.playClip(AudioName.pai_select);
    this.table.align();
  }

  /**
   * Puts back the tile that the finger holds or has raised. During the deal and similar animations, it goes back when they
   * end, because showing it now would show their result early.
   */
  private putTileBack(): void {
    if (this.letGo() && !this.table.data.fapai_ing) this.table.showTouch();
  }

  /** Lets go of the tile that the finger holds or has raised, without moving it. Returns false if there is none. */
  private letGo(): boolean {
    this.touched = null;
    const hand = this.table.loadedData?.hand;
    if (!hand?.dragged && !hand?.raised) return false;
    hand.dragged = null;
    this.setRaised(null);
    return true;
  }

  private tileAt(touch: Touch): Tile | null {
    const box = boxAt(this.table.handCamera, touch.point);
    const tile = box && this.table.tiles.tileOf(box.node);
    return tile && !this.table.data.isBarred(tile) ? tile : null;
  }

  private moveDraggedTile(touch: Touch): void {
    const { tiles, handCamera, data } = this.table;
    const middleDepth = 0.5;
    tiles.dragTile(data.hand.dragged!, handCamera.toWorld(touch.point, middleDepth));
  }

  /** Raises a tile and highlights equal tiles on the table. With null, no tile is raised. */
  private raise(tile: Tile | null): void {
    this.setRaised(tile);
    this.table.showTouch();
  }

  private setRaised(tile: Tile | null): void {
    const { hand } = this.table.data;
    if (tile && tile !== hand.raised) hub.AudioHelper.Self?.playClip(AudioName.pai_select);

    if (tile) this.showWaitsWithout(tile);
    else if (hand.raised) eventMananger.sendEvent(GmeventName.g_uigamemain_ting, NO_TILE);

    hand.raised = tile;
    hand.highlightedValue = tile?.value ?? 0;
  }

  /** Shows for which tiles the hand would wait without this one. Just after a discard, this list is out of date. */
  private showWaitsWithout(tile: Tile): void {
    const { isTing, showsWaitsOnTouch } = this.table.data;
    const mayDiscard = !!this.question;
    const showsWaits = mayDiscard && isTing && showsWaitsOnTouch;
    if (showsWaits) eventMananger.sendEvent(GmeventName.g_uigamemain_ting, tile.value);
  }

  // ---- playing a tile

  /**
   * Discards the tile, or uses it for another move that the server offers. The player may have to confirm this first.
   */
  private async playTile(tile: Tile): Promise<void> {
    // `choose` returns null if the tile can't be played now.
    const { question } = this;
    const choice = question && this.table.data.choose(tile, question.options);
    if (!choice) return;

    // While the player confirms the move, their time to choose may end.
    const option = await choice;
    if (this.question !== question) return;

    if (option) await question.answer(option, tile);
    // If the question is still open, the player has declined to confirm their discard, so the tile is lowered.
    if (this.question === question) this.raise(null);
  }
}
