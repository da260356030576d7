import { globalData } from '../../core/state/GlobalData.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { handOf, type SeatTiles, type Tile } from '../board/Board.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { playWinEffectAt } from '../shows/dressedCalls.ts';
import { STANDING_HEIGHT, type TilePose } from '../tiles/places.ts';
import type { TilePictures } from '../tiles/TilePictures.ts';
import { HuAni } from './HuAni.ts';
import { flashAt, runLight } from './lights.ts';

/** Size of the light that runs over a hand. The player's own tiles are larger. */
const [OWN_LIGHT_SIZE, OTHER_LIGHT_SIZE] = [260, 150];

/**
 * Scale of the flames at revealed hands, and their distance from the middle of the tile. They are beyond its edge, so that
 * they don't cover the face.
 */
const [SMALL_FLAME_SCALE, SMALL_FLAME_DISTANCE] = [0.5, 0.115];

interface Table {
  readonly data: mjDataBase;
  readonly tiles: TilePictures;
  readonly deskCamera: Camera;
  readonly handCamera: Camera;
}

/** Effects at tiles: flames that burn until they are removed, and lights that are shown for a moment. */
export class TileLights {
  private readonly flames = new HuAni();
  private readonly smallFlames = new HuAni(SMALL_FLAME_SCALE);

  constructor(private readonly table: Table) {}

  // ---- flames

  /** Shows flames above the tiles at these places if the table highlights that the player can win. */
  showWinFlames(places: readonly TilePose[]): void {
    const burningPlaces = this.table.data.highlightsWin ? places : [];
    const upperEdges = burningPlaces.map(({ x, y, z }) => ({ x, y: y + STANDING_HEIGHT, z }));
    this.flames.setHuAni(upperEdges.flatMap((edge) => this.table.handCamera.toInterface(edge) ?? []));
  }

  /** Shows a small flame at each of these places, which are those of tiles in revealed hands. */
  showSmallFlames(places: readonly TilePose[]): void {
    const flamePlaces = places.map(smallFlamePlace);
    this.smallFlames.setHuAni(flamePlaces.flatMap((place) => this.toScreen(place) ?? []));
  }

  clear(): void {
    this.flames.setHuAni([]);
    this.smallFlames.setHuAni([]);
  }

  // ---- lights

  /** Plays a player's win effect at the last tile that they have discarded. */
  playDiscardEffect(site: Seat): void {
    const lastDiscard = this.seatTiles(site).discards.at(-1);
    const position = lastDiscard && this.positionOf(lastDiscard);
    if (position) playWinEffectAt(mjTools.site_2_index(site), position);
  }

  /** Shows lightning at a new kong or at a tile that the player has laid aside, such as a flower. */
  playBuhuaEff(site: Seat, tileValue: number | undefined): void {
    const tile = lastLaidOut(this.seatTiles(site), tileValue);
    const position = tile && this.positionOf(tile);
    if (!position) return;

    hub.AudioHelper.Self?.playClip(AudioName.eff_lightning_buhua);
    flashAt(position);
  }

  /** Shows lightning at a place on the table. */
  flashAtPlace(place: TilePose): void {
    const position = this.toScreen(place);
    if (position) flashAt(position);
  }

  /** Shows lightning at these tiles, wherever they lie now. */
  flashAtTiles(tiles: readonly Tile[]): void {
    for (const tile of tiles) {
      const position = this.positionOf(tile);
      if (position) flashAt(position);
    }
  }

  /** Lets a light run over a hand that has won. */
  playWinLight(site: Seat): void {
    hub.AudioHelper.Self?.playClip(AudioName.eff_hu_liuguang);

    const size = site === globalData.ownerSite ? OWN_LIGHT_SIZE : OTHER_LIGHT_SIZE;
    const places = handOf(this.seatTiles(site)).flatMap((tile) => this.table.tiles.poseOf(tile) ?? []);
    runLight(places, (place) => this.toScreen(place), size);
  }

  // ---- positions

  private seatTiles(site: Seat): SeatTiles {
    return this.table.data.board.seats[site]!;
  }

  /** Returns where a tile is on the screen. Null while it is moving. */
  private positionOf(tile: Tile): Vec2 | null {
    const place = this.table.tiles.poseOf(tile);
    return place && this.toScreen(place);
  }

  /** Returns where a place on the table is on the screen. */
  private toScreen(place: TilePose): Vec2 | null {
    const { handCamera, deskCamera } = this.table;
    return (place.isHand ? handCamera : deskCamera).toInterface(place);
  }
}

/** Returns the last tile of the player's kong with this value. If there is none, returns the tile laid aside. */
function lastLaidOut({ melds, rows }: SeatTiles, tileValue: number | undefined): Tile | undefined {
  const kong = melds.findLast(({ tiles }) => tiles.length > 3 && tiles[0]!.value === tileValue);
  if (kong) return kong.tiles.at(-1);

  // A tile that was just laid aside is the last one in its row.
  const rowWithTile = Object.values(rows).find((row) => row.at(-1)?.value === tileValue);
  return (rowWithTile ?? rows.flowers)?.at(-1);
}

/** Returns the place for a small flame: above a tile of the player's own hand, or behind a tile of another player. */
function smallFlamePlace(tile: TilePose): TilePose {
  const { x, y, z, isHand } = tile;
  if (isHand) return { ...tile, y: y + SMALL_FLAME_DISTANCE };

  const isAtSide = Math.abs(x) > Math.abs(z);
  if (isAtSide) return { ...tile, x: x + Math.sign(x) * SMALL_FLAME_DISTANCE };
  return { ...tile, z: z + Math.sign(z) * SMALL_FLAME_DISTANCE };
}
