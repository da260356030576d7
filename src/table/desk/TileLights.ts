import { globalData } from '../../core/state/GlobalData.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { type ClaimableTiles, handOf, type Tile } from '../board/Board.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { playWinEffectAt } from '../shows/dressedCalls.ts';
import { STANDING_HEIGHT, type TilePose } from '../tiles/places.ts';
import type { TilePictures } from '../tiles/TilePictures.ts';
import { DiscardGlow, glowNameOf } from './DiscardGlow.ts';
import { HuAni } from './HuAni.ts';
import { LatestArrow } from './LatestArrow.ts';
import { flashAt, runLight } from './lights.ts';

/** Size of the light that runs over a hand. The player's own tiles are larger. */
const [OWN_LIGHT_SIZE, OTHER_LIGHT_SIZE] = [260, 150];

/**
 * Scale of the flames at revealed hands, and their distance from the middle of the tile. They are beyond its edge, so that
 * they don't cover the face.
 */
const [SMALL_FLAME_SCALE, SMALL_FLAME_DISTANCE] = [0.5, 0.115];

/** The point under the arrow, relative to the middle of the tile that it marks: above it, towards its far edge. */
const ARROW_OFFSET = { y: 0.05, z: 0.045 };

interface Table {
  readonly node: Node;
  readonly data: mjDataBase;
  readonly tiles: TilePictures;
  readonly deskCamera: Camera;
  readonly handCamera: Camera;
}

/** Effects that are shown at tiles, such as the arrow and the light at the last discard. */
export class TileLights {
  private readonly arrow: LatestArrow;
  private readonly glow: DiscardGlow;
  private readonly flames = new HuAni();
  private readonly smallFlames = new HuAni(SMALL_FLAME_SCALE);
  /** The last tile that players could claim. */
  private lastClaimable: ClaimableTiles | null = null;
  /** Where that tile lay, even after a player has taken it. Null if it hasn't lain on the table. */
  claimablePlace: TilePose | null = null;
  /** Where the arrow is. */
  private markedPlace: TilePose | null = null;
  /** The last tile around which the light was shown. */
  private litTile: Tile | undefined;

  constructor(private readonly table: Table) {
    this.arrow = new LatestArrow(table.deskCamera);
    this.glow = new DiscardGlow(table.node);
  }

  clear(): void {
    this.lastClaimable = null;
    this.claimablePlace = null;
    this.markPlace(null);
    this.flames.setHuAni([]);
    this.smallFlames.setHuAni([]);
  }

  /**
   * Called when the screen size changes. The tiles have then moved on the screen, so the arrow is hidden until it is
   * placed again. It stays hidden if a player has taken the tile meanwhile.
   */
  resetMarkedPlace(): void {
    this.markPlace(null);
  }

  // ---- the last discard

  /** Remembers the last tile that players could claim, even if the next player draws while it is still moving. */
  storeLatestTile(): void {
    const { latest } = this.table.data.board;
    if (!latest || latest === this.lastClaimable) return;
    this.lastClaimable = latest;
    this.claimablePlace = null;
  }

  /**
   * Keeps the arrow at the last tile that players could claim, until it is taken or the hand is decided. The light is
   * only shown for a moment.
   */
  pointAtLatest(): void {
    this.storeLatestTile();

    const tile = this.lastClaimable?.tiles.at(-1);
    const isMarked = !!tile && this.isStillOnTable(tile) && !this.table.data.isOver;
    const place = isMarked ? this.table.tiles.poseOf(tile) : null;
    if (place) this.claimablePlace = place;

    // The arrow's animation would start again if it were placed without need.
    const isAlreadyMarked = place?.x === this.markedPlace?.x && place?.z === this.markedPlace?.z;
    if (!isAlreadyMarked) this.markPlace(place);
  }

  /** Whether the last claimable tile is still in front of the player who put it there. */
  private isStillOnTable(tile: Tile): boolean {
    const seat = this.table.data.board.seats[this.lastClaimable?.seat ?? -1];
    if (!seat) return false;
    return seat.discards.includes(tile) || seat.melds.some(({ tiles }) => tiles.includes(tile));
  }

  private markPlace(place: TilePose | null): void {
    this.markedPlace = place;

    if (!place) {
      this.arrow.hide();
      this.glow.hide();
      return;
    }

    const { x, y, z, turn } = place;
    this.arrow.pointAt({ x, y: y + ARROW_OFFSET.y, z: z + ARROW_OFFSET.z });

    const { seat, tiles } = this.lastClaimable!;
    const tile = tiles.at(-1);
    // The same tile is marked again when the screen size changes.
    if (tile === this.litTile) return;

    this.litTile = tile;
    this.glow.flash({ x, y, z, rotationY: turn[1] }, glowNameOf(mjTools.getuidBySite(seat)));
  }

  /** Plays a player's win effect at the last tile that they have discarded. */
  playDiscardEffect(site: Seat): void {
    const [position] = this.positionsOf(this.table.data.board.seats[site]!.discards.slice(-1));
    if (position) playWinEffectAt(mjTools.site_2_index(site), position);
  }

  // ---- hands and melds

  /** Shows flames above the tiles at these places if the table highlights that the player can win. */
  showWinFlames(places: readonly TilePose[]): void {
    if (!this.table.data.highlightsWin) {
      this.flames.setHuAni([]);
      return;
    }

    const upperEdgeOf = ({ x, y, z }: TilePose) =>
      this.table.handCamera.toInterface({ x, y: y + STANDING_HEIGHT, z }) ?? [];
    this.flames.setHuAni(places.flatMap(upperEdgeOf));
  }

  /** Shows a small flame at each of these places, which are those of tiles in revealed hands. */
  showSmallFlames(places: readonly TilePose[]): void {
    this.smallFlames.setHuAni(places.flatMap((place) => this.positionOf(smallFlamePlace(place)) ?? []));
  }

  /** Shows lightning at a new kong or at a tile that the player has laid aside, such as a flower. */
  playBuhuaEff(site: Seat, tileValue: number | undefined): void {
    const tile = this.lastLaidOut(site, tileValue);
    const [position] = tile ? this.positionsOf([tile]) : [];
    if (!position) return;

    hub.AudioHelper.Self?.playClip(AudioName.eff_lightning_buhua);
    flashAt(position);
  }

  /** Shows lightning where the last claimable tile lies, or lay before a player took it. */
  flashAtClaimable(): void {
    const position = this.claimablePlace && this.positionOf(this.claimablePlace);
    if (position) flashAt(position);
  }

  /** Shows lightning at these tiles, wherever they lie now. */
  flashAtTiles(tiles: readonly Tile[]): void {
    for (const position of this.positionsOf(tiles)) flashAt(position);
  }

  /** Returns the last tile of the player's kong with this value. If there is none, returns the tile laid aside. */
  private lastLaidOut(site: Seat, tileValue: number | undefined): Tile | undefined {
    const { melds, rows } = this.table.data.board.seats[site]!;
    const kong = melds.findLast(({ tiles }) => tiles.length > 3 && tiles[0]!.value === tileValue);
    if (kong) return kong.tiles.at(-1);

    // A tile that was just laid aside is the last one in its row.
    const rowWithTile = Object.values(rows).find((row) => row.at(-1)?.value === tileValue);
    return (rowWithTile ?? rows.flowers)?.at(-1);
  }

  /** Lets a light run over a hand that has won. */
  playWinLight(site: Seat): void {
    hub.AudioHelper.Self?.playClip(AudioName.eff_hu_liuguang);

    const tiles = handOf(this.table.data.board.seats[site]!);
    const isOwn = site === globalData.ownerSite;
    const places = this.placesOf(tiles);
    runLight(places, (place) => this.positionOf(place), isOwn ? OWN_LIGHT_SIZE : OTHER_LIGHT_SIZE);
  }

  /** Returns the places of tiles on the table. Tiles that are still moving are left out. */
  private placesOf(tiles: readonly Tile[]): TilePose[] {
    return tiles.flatMap((tile) => this.table.tiles.poseOf(tile) ?? []);
  }

  /** Returns where a place on the table is on the screen. */
  private positionOf(place: TilePose): Vec2 | null {
    const { handCamera, deskCamera } = this.table;
    return (place.isHand ? handCamera : deskCamera).toInterface(place);
  }

  /** Returns the positions of tiles on the screen. Tiles that are still moving are left out. */
  private positionsOf(tiles: readonly Tile[]): Vec2[] {
    return this.placesOf(tiles).flatMap((place) => this.positionOf(place) ?? []);
  }
}

/** Returns the place for a small flame: above a tile of the player's own hand, or behind a tile of another player. */
function smallFlamePlace(tile: TilePose): TilePose {
  const { x, y, z, isHand } = tile;
  if (isHand) return { ...tile, y: y + SMALL_FLAME_DISTANCE };

  const isAtSide = Math.abs(x) > Math.abs(z);
  if (isAtSide) return { ...tile, x: x + Math.sign(x) * SMALL_FLAME_DISTANCE };
  return { ...tile, z: z + Math.sign(z) * SMALL_FLAME_DISTANCE };
}
