import { combineStops } from '../../core/events/combineStops.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { tableClient } from '../../core/state/openTable.ts';
import { app } from '../../engine/app.ts';
import type { Stop } from '../../engine/clock.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import { TableView } from '../../table/desk/Desk.ts';
import type { MessageOf } from '../../table/protocol/TableMessages.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { frameRate } from '../../ui/forms/frameRate.ts';
import { buildNode, type FieldsOf, fieldsOf } from '../../ui/kit/layout.ts';
import { moveForDrop, moveForTap, type Point, ROW_NAMES, rowOf, type Spot, spotAt, spotPosition } from './gestures.ts';
import { marketLayout } from './layout.ts';
import { KONG_SIZE, type Market, type MarketTile, MOVE_CODE, type Move, salePrice } from './Market.ts';
import { MarketSigns } from './MarketSigns.ts';
import { MarketTiles, type TilePlace } from './MarketTiles.ts';
import type { messages } from './messages.ts';
import { zzqToast } from './windows/zzqToast.ts';
import { zzqClient } from './zzqClient.ts';

/** How far a finger must move to start a drag. With a shorter distance, taps on a phone would count as drags. */
const MIN_DRAG = 12;
/**
 * How long touches are ignored after a tile was released, in milliseconds. Otherwise, a second tap would hit the tile
 * that has just slid there.
 */
const TAP_PAUSE = 250;
/** Where four tiles merge into one, and where new tiles fly in from. */
const MERGE_POINT: Point = [0, 100];
const ENTRY_POINT: Point = [-700, -100];

/** Returns the position of a tile in a row that is centered at a point. */
const positionInRow = (index: number, count: number, distance: number, [centreX, y]: Point): Point => [
  centreX + distance * (index - (count - 1) / 2),
  y,
];

const PAID_MOVES: readonly number[] = [MOVE_CODE.buy, MOVE_CODE.extend, MOVE_CODE.refresh];
/** Moves that bring a tile to the hand, for which it may be too full: a merged tile takes up three places. */
const MOVES_TO_HAND: readonly number[] = [MOVE_CODE.take, MOVE_CODE.exchangeBox, MOVE_CODE.exchangeHand];
const SALE_MOVES: readonly number[] = [MOVE_CODE.sell, MOVE_CODE.sellFromBox];

/** Returns the place of the tile for which the dragged one would be exchanged; null for all other moves. */
function exchangedSpotOf({ act, optIdx1 = 0 }: Move): Spot | null {
  if (act === MOVE_CODE.exchangeBox) return { row: 'hand', at: optIdx1 };
  if (act === MOVE_CODE.exchangeHand) return { row: 'box', at: optIdx1 };
  return null;
}

/** The market with its shop, boxes and hand. The player taps or drags tiles to buy, move and sell them. */
export class gameDesk_zzq extends TableView {
  readonly deskLeftNum = { startTimer: () => {}, stopTimer: () => {} };
  private parts!: FieldsOf<typeof marketLayout>;
  private tiles!: MarketTiles;
  private signs!: MarketSigns;
  /** The tile that the player is touching, where the touch began, and where it is now. */
  private held: { spot: Spot; tile: MarketTile; from: Point; to: Point } | null = null;
  /** Time at which the last tile was released. */
  private releasedAt = 0;
  /**
   * Where tiles are shown during an animation, instead of their normal place. If the value is null, the tile is hidden.
   */
  private readonly staged = new Map<MarketTile, TilePlace | null>();
  /** Counts how often the table was cleared, so that running animations can stop. */
  private resetCount = 0;
  private stop: Stop = () => {};

  override onLoad(): void {
    frameRate.set(60);
    this.parts = fieldsOf(buildNode(marketLayout, 'market', app.scene.canvas), marketLayout);
    this.tiles = new MarketTiles(this.parts.cards);
    this.signs = new MarketSigns(this.parts, (move) => this.move(move));
    this.stop = combineStops(
      touches.free.on((event, touch) => this.handleTouch(event, touch)),
      eventMananger.AddListener(EventName.gold_re_start_match, () => this.clearTable()),
    );
    this.schedule(() => this.signs.tick(this.client.board), 0.25);
  }

  /** Shows an empty table before the next game. */
  private clearTable(): void {
    this.client.data.init();
    this.on_init();
    this.client.align();
  }

  override onDestroy(): void {
    frameRate.restore();
    this.stop();
  }

  private get client(): zzqClient {
    return tableClient(zzqClient);
  }

  private get market(): Market {
    return this.client.data.moves.shown;
  }

  // ---- the player's moves

  /**
   * Whether the player can't move tiles now. That is so between two rounds, once the player is ready, and during
   * animations.
   */
  private get isLocked(): boolean {
    const { result, round } = this.client.board;
    return !!result || !round || this.market.isReady || this.staged.size > 0;
  }

  private handleTouch(event: string, touch: Touch): void {
    const { x, y } = touch.point;
    const { time } = touch;
    if (event === 'start') {
      touch.isIdle = () => !this.held;
      const isTooEarly = time - this.releasedAt < TAP_PAUSE;
      if (!this.isLocked && !isTooEarly) this.holdTileAt([x, y]);
      this.align();
      return;
    }

    const { held } = this;
    if (!held) return;

    if (event === 'move') {
      held.to = [x, y];
      this.showDropEffect();
      this.align();
      return;
    }

    // The finger has left the screen, or the touch was cancelled.
    this.drop();
    this.releasedAt = time;
    const isReleased = event === 'end';
    if (isReleased && !this.isLocked) this.release(held);
    this.align();
  }

  private holdTileAt(point: Point): void {
    const { market } = this;
    const spot = spotAt(point, market);
    if (!spot) return;

    const tile = rowOf(market, spot.row)[spot.at]!;
    this.held = { spot, tile, from: point, to: point };
  }

  /** Stops the drag, so that the tile returns to its place. */
  drop(): void {
    this.held = null;
    this.parts.light.active = this.parts.gain.active = this.parts.changeLayer.active = false;
  }

  /**
   * Returns where the touched tile belongs now, because a message from the server may have moved it since the touch
   * began. Null if the player no longer has it.
   */
  private currentSpotOf({ spot: { row }, tile }: NonNullable<typeof this.held>): Spot | null {
    const at = rowOf(this.market, row).indexOf(tile);
    return at < 0 ? null : { row, at };
  }

  /** Makes the move for a tile that was tapped, or dragged to another place. */
  private release(held: NonNullable<typeof this.held>): void {
    const { market } = this;
    const spot = this.currentSpotOf(held);
    if (!spot) return;

    const { from, to } = held;
    const dragDistance = Math.hypot(to[0] - from[0], to[1] - from[1]);
    const isTap = dragDistance < MIN_DRAG;
    const move = isTap ? moveForTap(spot, market) : moveForDrop(spot, to, market);

    // Instead of a move, a tap can result in a text that explains why there is none.
    if (typeof move === 'string') zzqToast.showToast(move);
    else if (move) this.move(move);
  }

  private move(move: Move): void {
    const hasBegun = this.client.isPlaying && this.client.board.round > 0;
    if (!hasBegun || this.market.isReady || this.client.data.moves.isRepeated(move)) return;

    const isPossible = this.client.move(move);
    if (!isPossible) {
      const costsCrystals = PAID_MOVES.includes(move.act);
      const bringsTileToHand = MOVES_TO_HAND.includes(move.act);
      if (costsCrystals) zzqToast.showToast('水晶数量不足');
      else if (bringsTileToHand) zzqToast.showToast('手牌空位不足，合成的牌要占三个位置');
      return;
    }

    hub.AudioHelper.Self?.playClip(move.act === MOVE_CODE.buy ? 'audio_zzq://buy' : AudioName.pai_select);
  }

  /** Shows what releasing the tile would do: a sale with its price, or an exchange with another tile. */
  private showDropEffect(): void {
    const { market, parts } = this;
    const held = this.held!;
    const spot = this.currentSpotOf(held);
    const move = spot && moveForDrop(spot, held.to, market);

    const isSale = !!move && SALE_MOVES.includes(move.act);
    parts.gain.active = isSale;
    parts.light.active = isSale;
    if (isSale) this.showSalePrice(held);

    const exchangedSpot = move && exchangedSpotOf(move);
    parts.changeLayer.active = !!exchangedSpot;
    if (exchangedSpot) parts.changeLayer.setPosition(...spotPosition(exchangedSpot));
  }

  /** Shows above the finger how many crystals the player gets for the tile or kong. */
  private showSalePrice({ spot, tile, to: [x, y] }: NonNullable<typeof this.held>): void {
    const isKong = spot.row === 'group';
    const tileCount = isKong ? KONG_SIZE : 1;
    const price = tileCount * salePrice(tile, this.client.data.prices);

    const distanceAboveFinger = isKong ? 98 : 82;
    this.signs.showGain(price, [x, y + distanceAboveFinger]);
  }

  // ---- tiles on the table

  align(): void {
    const { market } = this;
    this.tiles.align(this.placesOf(market));
    this.signs.align(this.client.board, market, this.isLocked);
  }

  /** Returns where each tile is shown: in its row, at its place in an animation, or under the player's finger. */
  private placesOf(market: Market): Map<MarketTile, TilePlace> {
    const { staged, held } = this;
    const places = new Map<MarketTile, TilePlace>();

    for (const row of ROW_NAMES) {
      for (const [at, tile] of rowOf(market, row).entries()) {
        const isTile = tile.value > 0;
        const isInAnimation = staged.has(tile);
        if (!isTile || isInAnimation) continue;
        places.set(tile, { at: spotPosition({ row, at }), isKong: row === 'group' });
      }
    }

    for (const [tile, place] of staged) {
      const isHidden = place === null;
      if (!isHidden) places.set(tile, place);
    }

    // The tile under the finger is shown a little larger.
    const heldPlace = held && places.get(held.tile);
    if (heldPlace) places.set(held.tile, { ...heldPlace, at: held.to, isHeld: true, scale: 1.1 });

    return places;
  }

  /** Shows tiles at these places until `unstage` is called. Null hides a tile. */
  private stage(tiles: readonly MarketTile[], placeOf: (index: number) => TilePlace | null): void {
    for (const [index, tile] of tiles.entries()) this.staged.set(tile, placeOf(index));
    this.align();
  }

  /** Moves tiles back to their normal places. */
  private unstage(tiles: readonly MarketTile[]): void {
    for (const tile of tiles) this.staged.delete(tile);
    this.align();
  }

  /** Tiles in the hand and in the boxes that aren't shown on the screen yet. */
  private get newTiles(): MarketTile[] {
    const { hand, boxes } = this.market;
    const displayedTiles = this.tiles.tiles;
    return [...hand, ...boxes].filter((tile) => tile.value && !displayedTiles.includes(tile));
  }

  // ---- animations

  /** Waits. Returns false if the table was cleared meanwhile. */
  private async pause(seconds: number): Promise<boolean> {
    const { resetCount } = this;
    await this.wait(seconds);
    return resetCount === this.resetCount;
  }

  /** Shows the player's first tiles in the middle for a moment before they move to the hand. */
  async showGrant(): Promise<void> {
    const { hand } = this.market;
    this.signs.showGrant(hand.length);
    this.stage(hand, (index) => ({ at: positionInRow(index, hand.length, 70, [10, 74]), scale: 0.9 }));
    if (!(await this.pause(1))) return;

    this.signs.showGrant(0);
    this.unstage(hand);
    await this.wait(0.25);
  }

  /** Moves four tiles together and replaces them with the merged one. Stops if the table is cleared meanwhile. */
  async showMerge(): Promise<void> {
    const { market, newTiles } = this;
    const currentTiles = ROW_NAMES.flatMap((row) => rowOf(market, row));
    // These four tiles are still displayed, but the market no longer contains them.
    const usedTiles = this.tiles.tiles.filter((tile) => !currentTiles.includes(tile));

    // The four tiles line up next to each other, while the merged one is still hidden.
    const hidden = null;
    this.stage(newTiles, () => hidden);
    this.stage(usedTiles, (index) => ({ at: positionInRow(index, usedTiles.length, 90, MERGE_POINT), scale: 1.1 }));
    if (!(await this.pause(0.4))) return;

    // They slide together.
    this.stage(usedTiles, () => ({ at: MERGE_POINT, scale: 1.1 }));
    if (!(await this.pause(0.15))) return;

    // The merged tile replaces them, and then moves to its place.
    hub.AudioHelper.Self?.playClip(AudioName.desk_gang);
    for (const tile of usedTiles) this.staged.delete(tile);
    this.stage(newTiles, () => ({ at: MERGE_POINT, scale: 1.6 }));
    if (!(await this.pause(0.35))) return;

    this.unstage(newTiles);
  }

  /** Shows how the player gets a new tile for a merge: it flies in from outside the screen. */
  async showGift(): Promise<void> {
    const { newTiles } = this;
    this.stage(newTiles, () => ({ at: ENTRY_POINT }));
    if (!(await this.pause(0.05))) return;

    this.stage(newTiles, () => ({ at: MERGE_POINT, scale: 1.4 }));
    hub.AudioHelper.Self?.playClip(AudioName.desk_fapai);
    if (await this.pause(0.6)) this.unstage(newTiles);
  }

  showLastHand(message: MessageOf<typeof messages.LAST_HAND>): void {
    this.signs.showLastHand(message);
  }

  // ---- methods that every table must have

  /**
   * Ends the player's drag and all animations, and hides the announcements. The tiles stay until the data is reset and
   * `align` is called.
   */
  on_init(): void {
    this.resetCount++;
    this.drop();
    this.staged.clear();
    this.signs.reset();
  }

  endChoice(): void {}
  deskLight_show(): void {}

  playEnterDeskAni(done: () => void): void {
    done();
  }
}
