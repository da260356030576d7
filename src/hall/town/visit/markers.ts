import type { Building } from '../../../core/wire/hall/town.ts';
import type { Vec2 } from '../../../engine/math.ts';
import type { Node } from '../../../engine/Node.ts';
import { stopTweens, tween } from '../../../engine/tween.ts';
import { UIEventListener } from '../../../ui/click/UIEventListener.ts';
import { group } from '../../../ui/kit/elements/basic.ts';
import { repeat } from '../../../ui/kit/elements/repeat.ts';
import { type Element, make } from '../../../ui/kit/layout.ts';
import { atMost } from '../views/effects.ts';
import type { TownView } from '../views/TownView.ts';

const SECONDS = 0.2;
const WAY = 20;
const PALE = 100;

/** Where boxes and coins stand. */
export const aboveBadge =
  (view: TownView) =>
  (building: Building): Vec2 => {
    const { x, y } = view.place(building, 'badge');
    return { x, y: y + 10 };
  };

/** Stand above the buildings of a town until the player has chosen one. */
export class Markers {
  private readonly holder: Node;

  constructor(
    above: Node,
    private readonly element: Element<any, any>,
    private readonly tapped: (building: Building, marker: Node) => void,
  ) {
    this.holder = make(group({ hidden: true }, {}), 'marked', above);
  }

  /** Until another town is shown. */
  get isValid(): boolean {
    return this.holder.isValid;
  }

  get nodes(): readonly Node[] {
    return this.holder.children.filter((node) => node.active);
  }

  /** `arrive` brings each to its place. */
  async show(
    buildings: readonly Building[],
    place: (building: Building) => Vec2,
    arrive: (node: Node) => Promise<void> = rise,
  ): Promise<void> {
    this.holder.active = true;
    repeat(this.holder, this.element, buildings, (node, building) => {
      const { x, y } = place(building);
      node.setPosition(x, y);
      UIEventListener.Get(node).Click(() => this.tapped(building, node));
    });
    await Promise.all(this.nodes.map(arrive));
  }

  hide(): void {
    if (this.holder.isValid) this.holder.active = false;
  }
}

/** Comes up into its place. */
function rise(node: Node): Promise<void> {
  const { y } = node;
  stopTweens(node);
  node.y = y - WAY;
  node.opacity = PALE;
  return atMost(1, tween(node).to(SECONDS, { y, opacity: 255 }).ended());
}

/** Somebody has taken it. */
export const vanish = (node: Node): Promise<void> =>
  atMost(
    1,
    tween(node)
      .by(SECONDS, { y: WAY, opacity: PALE - 255 })
      .ended(),
  );

/** Jumps into view. */
export const pop = (node: Node): Promise<void> => {
  stopTweens(node);
  node.setScale(0.6);
  return atMost(1, tween(node).to(0.15, { scale: 1.2 }).to(0.05, { scale: 1 }).ended());
};
