import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName, GmeventName } from '../../core/events/EventName.ts';
import { stopAll } from '../../core/events/stopAll.ts';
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
import { cooling, UIEventListener } from '../../ui/click/UIEventListener.ts';
import type { Tile } from '../board/Board.ts';
import { NO_TILE } from '../board/HandState.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import type { Option } from '../client/offer.ts';
import type { TilePictures } from '../tiles/TilePictures.ts';

/** In pixels: so far up a tile comes along with the finger, and above that height it is played. */
const PULLED = 30;
const PLAYED = 120;
/** Milliseconds between two taps that belong together. */
const TAPS = 2000;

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

/** The finger on the own hand: raises tiles, pulls them out, and plays them when the player may discard. */
export class HandInput {
  private question: Question | null = null;
  /** Where the finger came onto the tile that it is on. */
  private from: { tile: Tile; y: number } | null = null;
  private lastTap: { tile: Tile; at: number } | null = null;
  /** The finger's second tap on a button that has gone from above the hand. */
  private isStray = false;

  constructor(private readonly table: Table) {}

  wake(): Stop {
    const handle: Record<TouchEvent, (touch: Touch) => void> = {
      start: (touch) => this.touchStart(touch),
      move: (touch) => this.touchMove(touch),
      end: (touch) => this.touchEnd(touch),
      cancel: () => this.drop(),
    };
    return stopAll(
      touches.free.on((event, touch) => {
        if (event === 'start') this.isStray = cooling(UIEventListener.publicTime, UIEventListener.publicCD, touch.time);
        // The table stands before the hand's data come; in a trusteeship it alone plays, and who looks on has no tiles.
        const { data } = this.table;
        const mayTouch = data && !data.trusteeshipState && globalData.mySite >= 0;
        if (mayTouch && !this.isStray) handle[event](touch);
      }),
      app.shown.on(() => this.drop()),
      eventMananger.AddListener(EventName.on_sys_hide, () => this.drop()),
      eventMananger.AddListener(EventName.CLICK_TUOGUAN, () => this.drop()),
    );
  }

  ask(question: Question): void {
    this.question = question;
  }

  /** Nothing can be played any more; a tile in the finger's way goes back. */
  end(): void {
    this.question = null;
    this.lastTap = null;
    this.drop();
  }

  /** What the finger carries goes back: it was taken before the player knew what he draws. */
  clearCurDragpai(): void {
    if (this.table.data.hand.dragged) this.drop();
  }

  // ---- the finger

  private touchStart(touch: Touch): void {
    const tile = this.tileAt(touch);
    if (this.table.data.hand.picks) {
      if (tile) this.pick(tile);
      return;
    }
    if (tile !== this.table.data.hand.raised) this.lastTap = null;
    this.raise(tile);
    this.from = tile && { tile, y: touch.onScreen.y };
  }

  private touchMove(touch: Touch): void {
    const { hand } = this.table.data;
    if (hand.picks) return;
    if (hand.dragged) {
      this.carry(touch);
      return;
    }
    if (this.from && touch.onScreen.y - this.from.y > PULLED) {
      hand.dragged = this.from.tile;
      this.carry(touch);
      return;
    }
    const tile = this.tileAt(touch);
    if (!tile || tile === this.from?.tile) return;
    this.raise(tile);
    this.from = { tile, y: touch.onScreen.y };
  }

  private touchEnd(touch: Touch): void {
    const { hand } = this.table.data;
    if (hand.picks) return;
    const { dragged } = hand;
    const from = this.from;
    this.from = null;
    if (dragged) {
      hand.dragged = null;
      if (touch.onScreen.y > PLAYED) void this.play(dragged);
      this.raise(null);
      return;
    }
    const tile = this.tileAt(touch);
    if (!tile || tile !== from?.tile) {
      if (!this.table.data.playsAtSecondTouch) this.raise(null);
      return;
    }
    const last = this.lastTap;
    const isSecond = last?.tile === tile && touch.time - last.at < TAPS;
    this.lastTap = isSecond ? null : { tile, at: touch.time };
    if (isSecond || !this.table.data.playsAtSecondTouch) void this.play(tile);
  }

  /** Takes a tile to the chosen ones, or puts it back. */
  private pick(tile: Tile): void {
    const { data } = this.table;
    data.hand.picks = data.pick(tile, data.hand.picks!);
    hub.AudioHelper.Self?.playClip(AudioName.pai_select);
    this.table.align();
  }

  /** Puts back what the finger holds. */
  private drop(): void {
    this.from = null;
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
    this.table.tiles.carry(this.table.data.hand.dragged!, this.table.handCamera.toWorld(touch.point, 0.5));
  }

  /** Lifts one tile, and lights those like it on the table. */
  private raise(tile: Tile | null): void {
    const { hand, isTing, listsWaits } = this.table.data;
    if (tile && tile !== hand.raised) hub.AudioHelper.Self?.playClip(AudioName.pai_select);
    if (hand.raised && !tile) eventMananger.sendEvent(GmeventName.g_uigamemain_ting, NO_TILE);
    // After a discard the table still keeps for a moment what each would have left the hand waiting for.
    if (tile && this.question && isTing && listsWaits) {
      eventMananger.sendEvent(GmeventName.g_uigamemain_ting, tile.value);
    }
    hand.raised = tile;
    hand.lit = tile?.value ?? 0;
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
    // He was asked whether he is sure, and isn't.
    if (this.question === question) this.raise(null);
  }
}
