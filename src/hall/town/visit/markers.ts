import type { Building } from '../../../core/wire/hall/town.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { buildNode, type Element } from '../../../ui/kit/layout.ts';
import { waitAtMost } from '../views/effects.ts';
import type { TownView } from '../views/TownView.ts';

const ANIMATION_TIME = 0.2;
const RISE_DISTANCE = 20;
const START_OPACITY = 100;

/** Position of boxes and coins, above a building's stars. */
export const aboveBadge =
  (view: TownView) =>
  (building: Building): Vec2 => {
    const { x, y } = view.place(building, 'badge');
    return { x, y: y + 10 };
  };

/** Markers above the buildings of a town. The player taps a marker to choose its building. */
export class Markers {
  private readonly holder: Node;

  constructor(
    parent: Node,
    private readonly element: Element<any, any>,
    private readonly onTap: (building: Building, marker: Node) => void,
  ) {
    this.holder = buildNode(group({ hidden: true }, {}), 'marked', parent);
  }

  /** False once the markers were removed because another town is shown. */
  get isValid(): boolean {
    return this.holder.isValid;
  }

  get nodes(): readonly Node[] {
    return this.holder.children.filter((node) => node.active);
  }

  /** Shows a marker at each building. `animate` plays the animation with which a marker appears. */
  async show(
    buildings: readonly Building[],
    getPosition: (building: Building) => Vec2,
    animate: (node: Node) => Promise<void> = riseIn,
  ): Promise<void> {
    this.holder.active = true;
    repeat(this.holder, this.element, buildings, (node, building) => {
      const { x, y } = getPosition(building);
      node.setPosition(x, y);
      UIEventListener.Get(node).Click(() => this.onTap(building, node));
    });
    await Promise.all(this.nodes.map(animate));
  }

  hide(): void {
    if (this.holder.isValid) this.holder.active = false;
  }
}

/** Animation in which a marker moves up to its position while fading in. */
function riseIn(node: Node): Promise<void> {
  const { y } = node;
  stopTweens(node);
  node.y = y - RISE_DISTANCE;
  node.opacity = START_OPACITY;
  return waitAtMost(1, tween(node).to(ANIMATION_TIME, { y, opacity: 255 }).ended());
}

/** Animation in which a coin above a building moves up and fades out, because the player has taken it. */
export const fadeOutMarker = (node: Node): Promise<void> =>
  waitAtMost(
    1,
    tween(node)
      .by(ANIMATION_TIME, { y: RISE_DISTANCE, opacity: START_OPACITY - 255 })
      .ended(),
  );

/** Animation in which a marker appears with a short bounce. */
export const popInMarker = (node: Node): Promise<void> => {
  stopTweens(node);
  node.setScale(0.6);
  return waitAtMost(1, tween(node).to(0.15, { scale: 1.2 }).to(0.05, { scale: 1 }).ended());
};
