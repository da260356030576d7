import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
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
 * In pixels. A tile that is pulled up by more than `DRAG_DISTANCE` follows the finger, and is played if it is released
 * above `PLAY_HEIGHT`.
 */
const DRAG_DISTANCE = 30;
const PLAY_HEIGHT = 120;
/** Longest time between two taps that belong together, in milliseconds. */
const DOUBLE_TAP_TIME = 2000;

interface Question {
  options: readonly Option[];
  answer(option: Option, tile: Tile): Promise<void>;
}

interface Table {
  readonly data: mjDataBase;
  readonly tiles: TilePictures;
  readonly handCamera: Camera;
  align(): void;
}

/** Handles touches on the player's hand: raises tiles, drags them out, and plays them if the player may discard. */
export class HandInput {
  private question: Question | null = null;
  /** The tile under the finger, and where the finger reached it. */
  private touched: { tile: Tile; y: number } | null = null;
  private lastTap: { tile: Tile; at: number } | null = null;
  /** Whether this is a second tap on a button above the hand that has already disappeared. */
  private isStrayTap = false;

  constructor(private readonly table: Table) {}

  wake(): Stop {
    const handle: Record<TouchEvent, (touch: Touch) => void> = {
      start: (touch) => this.touchStart(touch),
      move: (touch) => this.touchMove(touch),
      end: (touch) => this.touchEnd(touch),
      cancel: () => this.putBack(),
    };
    return combineStops(
      touches.free.on((event, touch) => {
        if (event === 'start')
          this.isStrayTap = isCoolingDown(UIEventListener.publicTime, UIEventListener.publicCD, touch.time);
        // The table is shown before the hand's data arrive. During auto-play the player can't move, and onlookers have
        // no tiles.
        const { data } = this.table;
        const canTouch = data && !data.trusteeshipState && globalData.mySite >= 0;
        if (canTouch && !this.isStrayTap) handle[event](touch);
      }),
      app.shown.on(() => this.putBack()),
      eventMananger.AddListener(EventName.on_sys_hide, () => this.putBack()),
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, () => this.putBack()),
    );
  }

  ask(question: Question): void {
    this.question = question;
  }

  /** Ends the player's choice: no tile can be played any more, and a dragged one goes back to the hand. */
  end(): void {
    this.question = null;
    this.lastTap = null;
    this.putBack();
  }

  /** Puts a dragged tile back, because the player took it before seeing the tile just drawn. */
  clearCurDragpai(): void {
    if (this.table.data.hand.dragged) this.putBack();
  }

  // ---- touches

  private touchStart(touch: Touch): void {
    const tile = this.tileAt(touch);
    if (this.table.data.hand.picks) {
      if (tile) this.pick(tile);
      return;
    }
    if (tile !== this.table.data.hand.raised) this.lastTap = null;
    this.raise(tile);
    this.touched = tile && { tile, y: touch.onScreen.y };
  }

  private touchMove(touch: Touch): void {
    const { hand } = this.table.data;
    if (hand.picks) return;
    if (hand.dragged) {
      this.carry(touch);
      return;
    }
    if (this.touched && touch.onScreen.y - this.touched.y > DRAG_DISTANCE) {
      hand.dragged = this.touched.tile;
      this.carry(touch);
      return;
    }
    const tile = this.tileAt(touch);
    if (!tile || tile === this.touched?.tile) return;
    this.raise(tile);
    this.touched = { tile, y: touch.onScreen.y };
  }

  private touchEnd(touch: Touch): void {
    const { hand } = this.table.data;
    if (hand.picks) return;
    const { dragged } = hand;
    const touched = this.touched;
    this.touched = null;
    if (dragged) {
      hand.dragged = null;
      if (touch.onScreen.y > PLAY_HEIGHT) void this.play(dragged);
      this.raise(null);
      return;
    }
    const tile = this.tileAt(touch);
    if (!tile || tile !== touched?.tile) {
      if (!this.table.data.playsAtSecondTouch) this.raise(null);
      return;
    }
    const previousTap = this.lastTap;
    const isSecond = previousTap?.tile === tile && touch.time - previousTap.at < DOUBLE_TAP_TIME;
    this.lastTap = isSecond ? null : { tile, at: touch.time };
    if (isSecond || !this.table.data.playsAtSecondTouch) void this.play(tile);
  }

  /** Adds a tile to the picked ones, or puts it back. */
  private pick(tile: Tile): void {
    const { data } = this.table;
    data.hand.picks = data.pick(tile, data.hand.picks!);
    hub.AudioHelper.Self?.playClip(AudioName.pai_select);
    this.table.align();
  }

  /** Puts back the tile that the finger holds or has raised. */
  private putBack(): void {
    this.touched = null;
    const hand = this.table.data?.hand;
    if (!hand?.dragged && !hand?.raised) return;
    hand.dragged = null;
    this.raise(null);
  }

  private tileAt(touch: Touch): Tile | null {
    const box = boxAt(this.table.handCamera, touch.point);
    const tile = box && this.table.tiles.tileOf(box.node);
    return tile && !this.table.data.isBarred(tile) ? tile : null;
  }

  private carry(touch: Touch): void {
    this.table.tiles.dragTile(this.table.data.hand.dragged!, this.table.handCamera.toWorld(touch.point, 0.5));
  }

  /** Raises a tile, and highlights equal tiles on the table. */
  private raise(tile: Tile | null): void {
    const { hand, isTing, showsWaitsOnTouch } = this.table.data;
    if (tile && tile !== hand.raised) hub.AudioHelper.Self?.playClip(AudioName.pai_select);
    if (hand.raised && !tile) eventMananger.sendEvent(GmeventName.g_uigamemain_ting, NO_TILE);
    // Only while the player may discard. Just after a discard, the table still has outdated lists of the tiles that the
    // hand would wait for.
    if (tile && this.question && isTing && showsWaitsOnTouch) {
      eventMananger.sendEvent(GmeventName.g_uigamemain_ting, tile.value);
    }
    hand.raised = tile;
    hand.highlightedValue = tile?.value ?? 0;
    this.table.align();
  }

  // ---- playing a tile

  private async play(tile: Tile): Promise<void> {
    const { question } = this;
    const choice = question && this.table.data.choose(tile, question.options);
    if (!choice) return;
    const option = await choice;
    if (this.question !== question) return;
    if (option) await question.answer(option, tile);
    // The player was asked to confirm, and declined.
    if (this.question === question) this.raise(null);
  }
}
