import type { Node } from '../../../engine/Node.ts';
import { tween } from '../../../engine/tween.ts';
import { window } from '../../../ui/forms/UI_CONFIG.ts';
import { formOf } from '../../../ui/forms/UiFrmBase.ts';
import { group, image, screen } from '../../../ui/kit/elements/basic.ts';
import { flatTile, showTileFace } from '../../../ui/kit/elements/tiles.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { playSound } from '../sounds.ts';

declare module '../../../ui/forms/Forms.ts' {
  interface Forms {
    c10ttlGoldRemoveAni: c10ttlGoldRemoveAni;
  }
}

const TILE_WIDTH = 30;
/** How long the two tiles take to touch each other, in seconds. */
const TOUCH_SECONDS = 0.18;

/** Placed next to the other player's points. */
const layout = screen({ 'pairs@': group({ size: [200, 90], edge: { right: 85, top: 16 } }, {}) });

/** Shows the pairs that the other player removes. */
@window('ui_c10ttl://c10ttlGoldRemoveAni', layout)
export class c10ttlGoldRemoveAni extends formOf(layout) {
  override reload(values: readonly number[]): void {
    const pair = buildNode(group({}, {}), 'pair', this.pairs);
    for (const [index, value] of values.entries()) this.animateTile(pair, value, index === 0 ? -1 : 1);
    this.animateLight(pair);

    tween(pair)
      .delay(0.7)
      .to(0.25, { opacity: 0, y: 12 })
      .call(() => pair.destroy())
      .start();
  }

  /** Moves a tile towards the other one until they touch. `side` is -1 for the tile on the left, 1 for the other. */
  private animateTile(pair: Node, value: number, side: -1 | 1): void {
    const tile = buildNode(flatTile(TILE_WIDTH, { at: [44 * side, 0], angle: -14 * side }), 'tile', pair);
    showTileFace(tile, value);
    tween(tile)
      .to(TOUCH_SECONDS, { x: side * (TILE_WIDTH / 2 + 1), angle: 0 }, { ease: 'sineIn' })
      .start();
  }

  /** Shows a flash of light when the tiles touch. */
  private animateLight(pair: Node): void {
    const light = buildNode(
      image('art://light-glow', { size: [110, 110], color: '#FFE08A', glow: true, scale: 0.2, opacity: 0 }),
      'light',
      pair,
    );
    tween(light)
      .delay(TOUCH_SECONDS)
      .call(() => playSound('peng_pai'))
      .to(0.05, { opacity: 255 })
      .to(0.25, { scale: 1.1, opacity: 0 })
      .start();
  }

  override onPlayHideEnd(): void {
    this.pairs.removeChildren();
  }
}
