import type { Vec3 } from '../../../engine/math.ts';
import { tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, screen } from '../../../ui/kit/elements/basic.ts';
import { flatTile, showTileFace } from '../../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { TILE_SIZE } from '../board/TileView.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlExchangeAni: c10ttlExchangeAni;
  }
}

/** A tile that moves to the place of another one. */
export interface TileMove {
  value: number;
  from: Vec3;
  to: Vec3;
  scale: number;
}

const layout = screen({ 'tiles@': group({}, {}) });
/** How far a tile swerves to the side, so that two tiles that change places don't collide. */
const SWERVE_DISTANCE = 90;
const DURATION = 0.7;

/** Animates tiles that change places above the board. */
@window('ui_c10ttl://c10ttlExchangeAni', layout)
export class c10ttlExchangeAni extends formOf(layout) {
  override reload(crossings: readonly TileMove[]): void {
    for (const [index, crossing] of crossings.entries())
      this.animateTile(crossing, index % 2 ? -SWERVE_DISTANCE : SWERVE_DISTANCE);
    this.scheduleOnce(() => this.hide(), DURATION);
  }

  private animateTile({ value, from, to, scale }: TileMove, swerve: number): void {
    const tile = buildNode(flatTile(TILE_SIZE[0]), 'tile', this.tiles);
    showTileFace(tile, value);
    tile.setScale(scale);

    const [start, end] = [this.tiles.toLocal(from), this.tiles.toLocal(to)];
    tween(tile)
      .count(DURATION, 0, 1, (fraction) => {
        // How far the tile is shifted on both axes: 0 at the start and the end, and `swerve` halfway.
        const offset = 4 * fraction * (1 - fraction) * swerve;
        tile.setPosition(
          start.x + (end.x - start.x) * fraction + offset,
          start.y + (end.y - start.y) * fraction + offset,
        );
      })
      .start();
  }

  override onPlayHideEnd(): void {
    this.tiles.removeChildren();
  }
}
