import type { CardId } from '../../cards/rules/cardIds.ts';
import type { pokerCardRecord } from '../../cards/rules/patterns.ts';
import type { HandView } from '../../cards/view/CardTableView.ts';
import type { Stop } from '../../engine/clock.ts';
import { Signal } from '../../engine/Signal.ts';
import { boxAt } from '../../engine/space/BoxCollider.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { pointsBetween } from '../../engine/touch/pointsBetween.ts';
import type { Touch } from '../../engine/touch/Touch.ts';
import { touches } from '../../engine/touch/touches.ts';
import { hub } from '../../hub.ts';
import type { Tile } from '../../table/board/Board.ts';
import type { TilePictures } from '../../table/tiles/TilePictures.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';

/**
 * Distance between the points along a drag at which tiles are looked up, in pixels of the layout. It is less than the
 * width of a tile, so that no tile is skipped.
 */
const SAMPLE_DISTANCE = 20;
/**
 * How far the finger can move up from where it has reached a tile, in pixels of the layout. Players often lift their
 * finger with an upward movement, which must not select any more tiles.
 */
const MAX_RISE = 30;
/** Tiles whose `z` differs by more than this are in different lines, in units of the 3D world. */
const LINE_TOLERANCE = 0.06;

type Point = Touch['point'];

interface TileTable {
  camera: Camera;
  pictures: TilePictures;
  idOf(tile: Tile): CardId | undefined;
  lay(): void;
}

/** A finger that slides over the tiles. */
interface Drag {
  /** The tiles from the first one to the one under the finger, in the order in which it has reached them. */
  tiles: CardId[];
  /** Where it was last. */
  point: Point;
  /** Once the finger is higher than this, it touches no more tiles. */
  maxY: number;
  /** The `z` of the tile under the finger. It is higher for the line behind. */
  z: number;
}

/** The player's own tiles, which are raised and lowered by dragging a finger over them. */
export class TileHand implements HandView {
  raised: ReadonlySet<CardId> = new Set();
  order: readonly CardId[] = [];
  readonly changed = new Signal();
  choose: ((dragged: CardId[]) => ReadonlySet<CardId>) | null = null;
  isLocked = false;
  /** While a hint is shown: the tiles that the wild tiles in it stand for. */
  faces: ReadonlyMap<CardId, number> = new Map();
  private drag: Drag | null = null;
  readonly stop: Stop;

  constructor(private readonly table: TileTable) {
    this.stop = touches.free.on((event, touch) => {
      if (event === 'start') this.beginDrag(touch);
      else if (event === 'move') this.followDrag(touch);
      else this.endDrag(event === 'end');
    });
  }

  show(ids: readonly CardId[], _flagsOf: unknown, isLocked: boolean): void {
    this.order = ids;
    this.isLocked = isLocked;
    const remainingRaised = [...this.raised].filter((id) => ids.includes(id));
    if (remainingRaised.length < this.raised.size) this.raise(remainingRaised);
  }

  raise(ids: Iterable<CardId>, records: readonly pokerCardRecord[] = []): void {
    this.raised = new Set(ids);
    this.faces = new Map(records.filter(({ lai }) => lai).map(({ val, laival }) => [val, laival]));
    this.table.lay();
    this.changed.emit();
  }

  deal(): void {}
  animateNewCards(): void {}
  glow(): void {}

  /** Whether to show a tile raised. Tiles touched during a drag are already shown raised or lowered. */
  isRaised(id: CardId): boolean {
    const isTouched = !!this.drag?.tiles.includes(id);
    return this.raised.has(id) !== isTouched;
  }

  private beginDrag(touch: Touch): void {
    touch.isIdle = () => !this.drag?.tiles.length;
    if (this.isLocked) return;

    const { point } = touch;
    this.drag = { tiles: [], point, maxY: Number.POSITIVE_INFINITY, z: Number.POSITIVE_INFINITY };
    this.touchTileAt(point, this.drag);

    // Touching the table next to the tiles lowers all of them.
    const isNextToTiles = !this.drag.tiles.length;
    if (isNextToTiles && this.raised.size) this.raise([]);
  }

  /** Touches all tiles between the last position of the finger and the current one. */
  private followDrag({ point }: Touch): void {
    const { drag } = this;
    if (!drag) return;

    for (const passedPoint of pointsBetween(drag.point, point, SAMPLE_DISTANCE)) {
      const isLifted = passedPoint.y > drag.maxY;
      if (isLifted) drag.maxY = Number.NEGATIVE_INFINITY;
      else this.touchTileAt(passedPoint, drag);
    }
    drag.point = point;
  }

  private touchTileAt(point: Point, drag: Drag): void {
    const touched = this.tileAt(point);
    const lastTile = drag.tiles.at(-1);
    if (!touched || touched.id === lastTile) return;

    // A raised tile hides a part of the one behind it, which gets under the finger as soon as the raised one is lowered.
    const hasLoweredTile = lastTile !== undefined && this.raised.has(lastTile);
    const isInLineBehind = touched.z > drag.z + LINE_TOLERANCE;
    if (hasLoweredTile && isInLineBehind) return;

    const previousIndex = drag.tiles.indexOf(touched.id);
    const hasReturned = previousIndex >= 0;
    if (hasReturned) {
      // The finger moves back, so the tiles that it has reached after this one no longer count.
      drag.tiles.length = previousIndex + 1;
    } else {
      drag.tiles.push(touched.id);
      hub.AudioHelper.Self?.playClip(AudioName.pai_select);
    }

    drag.maxY = point.y + MAX_RISE;
    drag.z = touched.z;
    this.table.lay();
  }

  /** Returns the player's tile at a point of the screen, and its `z`. */
  private tileAt(point: Point): { id: CardId; z: number } | null {
    const { camera, pictures } = this.table;
    const node = boxAt(camera, point)?.node;
    const tile = node && pictures.tileOf(node);
    const id = tile ? this.table.idOf(tile) : undefined;
    return node && id !== undefined ? { id, z: node.z } : null;
  }

  /** Raises the tiles that the player has selected. If the drag was interrupted, the tiles return to their places. */
  private endDrag(isCompleted: boolean): void {
    const tiles = this.drag?.tiles ?? [];
    this.drag = null;
    if (!tiles.length) return;

    if (isCompleted && this.choose && !this.isLocked) this.raise(this.choose(tiles));
    else this.table.lay();
  }
}
