import type { CardId } from '../../cards/rules/cardIds.ts';
import type { pokerCardRecord } from '../../cards/rules/patterns.ts';
import type { HandView } from '../../cards/view/CardTableView.ts';
import type { Stop } from '../../engine/clock.ts';
import { Signal } from '../../engine/Signal.ts';
import { boxAt } from '../../engine/space/BoxCollider.ts';
import type { Camera } from '../../engine/space/Camera.ts';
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
 * finger with an upward movement, which must not select the tiles in the line above.
 */
const MAX_RISE = 30;

interface TileTable {
  camera: Camera;
  pictures: TilePictures;
  idOf(tile: Tile): CardId | undefined;
  lay(): void;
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
  private dragged: CardId[] = [];
  private lastPoint: Touch['point'] | null = null;
  /** The drag stops selecting tiles when the finger is higher than this. */
  private maxY = Number.POSITIVE_INFINITY;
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
  glow(): void {}

  private idAt(point: Touch['point']): CardId | undefined {
    const box = boxAt(this.table.camera, point);
    const tile = box && this.table.pictures.tileOf(box.node);
    return tile ? this.table.idOf(tile) : undefined;
  }

  private beginDrag(touch: Touch): void {
    touch.isIdle = () => !this.dragged.length;
    if (this.isLocked || !this.choose) return;

    this.lastPoint = touch.point;
    this.maxY = Number.POSITIVE_INFINITY;
    this.dragged = [];
    this.touch(touch.point);

    // Touching the table next to the tiles lowers all of them.
    const isNextToTiles = !this.dragged.length;
    if (isNextToTiles && this.raised.size) this.raise([]);
  }

  /**
   * Touches all tiles between the last position of the finger and the current one. A fast finger crosses several tiles
   * between two touch events.
   */
  private followDrag(touch: Touch): void {
    if (!this.lastPoint) return;

    const { x, y } = this.lastPoint;
    const dx = touch.point.x - x;
    const dy = touch.point.y - y;
    const steps = Math.max(1, Math.ceil(Math.hypot(dx, dy) / SAMPLE_DISTANCE));
    for (let step = 1; step <= steps; step++) {
      const point = { x: x + (dx * step) / steps, y: y + (dy * step) / steps };
      if (point.y > this.maxY) {
        this.lastPoint = null;
        return;
      }
      this.touch(point);
    }

    this.lastPoint = touch.point;
  }

  private touch(point: Touch['point']): void {
    const id = this.idAt(point);
    if (id === undefined || this.dragged.includes(id)) return;
    this.dragged.push(id);
    this.maxY = point.y + MAX_RISE;
    hub.AudioHelper.Self?.playClip(AudioName.pai_select);
    this.table.lay();
  }

  /** Whether to show a tile raised. Tiles touched during a drag are already shown raised or lowered. */
  isRaised(id: CardId): boolean {
    return this.raised.has(id) !== this.dragged.includes(id);
  }

  /** Raises the tiles that the player has selected. If the drag was interrupted, the tiles return to their places. */
  private endDrag(isCompleted: boolean): void {
    const { dragged } = this;
    this.lastPoint = null;
    this.dragged = [];
    if (!dragged.length) return;

    if (isCompleted && this.choose && !this.isLocked) this.raise(this.choose(dragged));
    else this.table.lay();
  }
}
