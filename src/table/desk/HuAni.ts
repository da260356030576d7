import { app } from '../../engine/app.ts';
import type { Vec2 } from '../../engine/math.ts';
import { Node } from '../../engine/Node.ts';
import { tween } from '../../engine/tween.ts';
import { image } from '../../ui/kit/elements/basic.ts';
import { buildNode } from '../../ui/kit/layout.ts';

const FLAME = image('art://flame-small', { size: [42, 54], anchor: [0.5, 0] });

/**
 * Flames at tiles, for example above those of a player who can win. They are drawn above the table but behind all
 * windows.
 */
export class HuAni {
  private root: Node | null = null;

  constructor(private readonly scale = 1) {}

  /** Shows a flame at each of these places on the screen. Removes all flames if the list is empty. */
  setHuAni(places: readonly Vec2[]): void {
    const hasRoot = !!this.root?.isValid;
    if (!hasRoot && !places.length) return;
    const root = this.ensureRoot();

    // Existing flames are only moved, because new ones would start their animation again each time the tiles are arranged.
    const isCountChanged = root.children.length !== places.length;
    if (isCountChanged) {
      root.removeChildren();
      for (const index of places.keys()) animateFlame(buildNode(FLAME, String(index), root).setScale(this.scale));
    }

    for (const [index, { x, y }] of places.entries()) root.children[index]!.setPosition(x, y);
  }

  /** Creates the flames' parent node when it is first needed, and again in each new scene. */
  private ensureRoot(): Node {
    if (!this.root?.isValid) {
      this.root = new Node('huAni');
      app.scene.canvas.add(this.root, 0);
    }
    return this.root;
  }
}

/** Each flame flickers at its own pace. */
function animateFlame(flame: Node): void {
  const { x: scale } = flame.scale;
  const flicker = (stretch: number) =>
    tween(flame).to(0.16 + 0.12 * Math.random(), { scaleY: scale * stretch }, { ease: 'sineInOut' });
  tween(flame).play(flicker(1.2)).play(flicker(0.85)).forever().start();
}
