import { globalData } from '../../core/state/GlobalData.ts';
import type { Vec2 } from '../../engine/math.ts';
import type { Node } from '../../engine/Node.ts';
import type { Camera } from '../../engine/space/Camera.ts';
import { hub } from '../../hub.ts';
import { AudioName } from '../../ui/audio/AudioName.ts';
import { handOf, type Latest, type Tile } from '../board/Board.ts';
import type { mjDataBase } from '../client/mjDataBase.ts';
import { mjTools } from '../mjTools.ts';
import type { Seat } from '../protocol/seats.ts';
import { strike } from '../shows/dressedCalls.ts';
import { type Place, STANDING_HEIGHT } from '../tiles/places.ts';
import type { TilePictures } from '../tiles/TilePictures.ts';
import { DiscardGlow, glowNameOf } from './DiscardGlow.ts';
import { HuAni } from './HuAni.ts';
import { LatestArrow } from './LatestArrow.ts';
import { flashAt, runLight } from './lights.ts';

interface Table {
  readonly node: Node;
  readonly data: mjDataBase;
  readonly tiles: TilePictures;
  readonly deskCamera: Camera;
  readonly handCamera: Camera;
}

/** What is seen at tiles, and moves with them: arrow and light at the last discard, flames, lightning. */
export class TileLights {
  private readonly arrow: LatestArrow;
  private readonly glow: DiscardGlow;
  private readonly flames = new HuAni();
  /** What was put out last, and the place that arrow and light are at. */
  private out: Latest | null = null;
  private pointed: Place | null = null;

  constructor(private readonly table: Table) {
    this.arrow = new LatestArrow(table.deskCamera);
    this.glow = new DiscardGlow(table.node);
  }

  clear(): void {
    this.out = null;
    this.point(null);
    this.flames.setHuAni([]);
  }

  /** The screen has another size: what points at tiles from the interface finds them elsewhere. */
  forgetPlaces(): void {
    this.pointed = null;
  }

  // ---- the last discard

  /** It stays known also when the next player draws while it still flies. */
  learnLatest(): void {
    this.out = this.table.data.board.latest ?? this.out;
  }

  /** Arrow and light stay at the tile that was put out last, as long as it lies there and could be claimed. */
  pointAtLatest(): void {
    this.learnLatest();
    const { board, isOver } = this.table.data;
    const tile = this.out?.tiles.at(-1);
    const seat = board.seats[this.out?.seat ?? -1];
    const isThere = !!tile && !!seat && [seat.discards, ...seat.melds.map(({ tiles }) => tiles)].flat().includes(tile);
    const place = isThere && !isOver ? this.table.tiles.placeOf(tile) : null;
    if (place?.x !== this.pointed?.x || place?.z !== this.pointed?.z) this.point(place);
  }

  private point(place: Place | null): void {
    this.pointed = place;
    if (!place) {
      this.arrow.hide();
      this.glow.hide();
      return;
    }
    const { x, y, z, turn } = place;
    this.arrow.pointAt({ x, y: y + 0.05, z: z + 0.045 });
    this.glow.show({ x, y, z, rotationY: turn[1] }, glowNameOf(mjTools.getuidBySite(this.out!.seat)));
  }

  /** The light of that player's wins strikes what he has discarded last. */
  strikeDiscard(site: Seat): void {
    const [at] = this.seen(this.table.data.board.seats[site]!.discards.slice(-1));
    if (at) strike(mjTools.site_2_index(site), at);
  }

  // ---- hands and melds

  /** Flames over the tiles that stand at these places, if with them a win is offered. */
  burnOver(places: readonly Place[]): void {
    const topOf = ({ x, y, z }: Place) => this.table.handCamera.toInterface({ x, y: y + STANDING_HEIGHT, z }) ?? [];
    this.flames.setHuAni(this.table.data.showsWin ? places.flatMap(topOf) : []);
  }

  /** Lightning strikes what has made a kong, or was laid aside: among the flowers, as a rule. */
  playBuhuaEff(site: Seat, value: number | undefined): void {
    const { melds, rows } = this.table.data.board.seats[site]!;
    const kong = melds.findLast(({ tiles }) => tiles.length > 3 && tiles[0]!.value === value);
    const aside = Object.values(rows).find((row) => row.at(-1)?.value === value) ?? rows.flowers;
    const [at] = this.seen((kong?.tiles ?? aside ?? []).slice(-1));
    if (!at) return;
    hub.AudioHelper.Self?.playClip(AudioName.eff_lightning_buhua);
    flashAt(at);
  }

  /** A light runs over a hand that has won. */
  runOver(site: Seat): void {
    hub.AudioHelper.Self?.playClip(AudioName.eff_hu_liuguang);
    runLight(this.seen(handOf(this.table.data.board.seats[site]!)), site === globalData.ownerSite ? 260 : 150);
  }

  /** Where tiles lie on the screen, without those that are on their way. */
  private seen(tiles: readonly Tile[]): Vec2[] {
    const { handCamera, deskCamera } = this.table;
    return tiles.flatMap((tile) => {
      const place = this.table.tiles.placeOf(tile);
      return (place && (place.isHand ? handCamera : deskCamera).toInterface(place)) ?? [];
    });
  }
}
