import type { Node } from '../../engine/Node.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import type { ClaimableTiles } from '../board/Board.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { mjTools } from '../mjTools.ts';
import type { TilePose } from '../tiles/places.ts';
import type { TilePictures } from '../tiles/TilePictures.ts';
import { DiscardGlow, glowNameOf } from './DiscardGlow.ts';
import { LatestArrow } from './LatestArrow.ts';

/** The point under the arrow, relative to the middle of the tile that it marks: above it, towards its far edge. */
const ARROW_OFFSET = { y: 0.05, z: 0.045 };

interface Table {
  readonly node: Node;
  readonly data: mjDataBase;
  readonly tiles: TilePictures;
  readonly deskCamera: Camera;
}

/**
 * Marks the last tile that players could claim, which is usually the newest discard: with an arrow until it is taken or
 * the hand is decided, and with a light for a moment.
 */
export class LatestTileMark {
  private readonly arrow: LatestArrow;
  private readonly glow: DiscardGlow;
  private latest: ClaimableTiles | null = null;
  /** Where the tile lies or, if a player has taken it, where it lay. Null until it has arrived on the table. */
  place: TilePose | null = null;

  constructor(private readonly table: Table) {
    this.arrow = new LatestArrow(table.deskCamera);
    this.glow = new DiscardGlow(table.node);
  }

  clear(): void {
    this.latest = null;
    this.place = null;
    this.hide();
  }

  private hide(): void {
    this.arrow.hide();
    this.glow.hide();
  }

  /**
   * Stores which tile is the latest. Call this before the tile starts to move, because the board forgets it when the next
   * player draws, which may be before it has arrived.
   */
  storeLatest(): void {
    const { latest } = this.table.data.board;
    if (!latest || latest === this.latest) return;

    this.latest = latest;
    this.place = null;
  }

  /** Matches the mark to the board. A tile that is still moving is marked by the first call after it has arrived. */
  align(): void {
    this.storeLatest();

    const place = this.findTile();
    if (!place) {
      this.hide();
      return;
    }

    const hasJustArrived = !this.place;
    this.place = place;

    const { x, y, z, turn } = place;
    this.arrow.pointAt({ x, y: y + ARROW_OFFSET.y, z: z + ARROW_OFFSET.z });
    if (hasJustArrived) {
      const discarder = mjTools.getuidBySite(this.latest!.seat);
      this.glow.flash({ x, y, z, rotationY: turn[1] }, glowNameOf(discarder));
    }
  }

  /** Returns where the latest tile lies. Null if it is still moving, if it was taken, or if the hand is decided. */
  private findTile(): TilePose | null {
    const { data, tiles } = this.table;
    if (!this.latest || data.isOver) return null;

    const tile = this.latest.tiles.at(-1);
    const seat = data.board.seats[this.latest.seat];
    if (!tile || !seat) return null;

    const isStillThere = [seat.discards, ...seat.melds.map((meld) => meld.tiles)].some((row) => row.includes(tile));
    return isStillThere ? tiles.poseOf(tile) : null;
  }
}
