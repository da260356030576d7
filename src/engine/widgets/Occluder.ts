import { app } from '../app.ts';
import { loadsBelow } from '../assets/preloading.ts';
import { Component } from '../Component.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';
import { transformOf } from './UITransform.ts';

const shownOccluders = new Set<Occluder>();

/** Marks an opaque picture. While it fills the whole screen, nothing behind it has to be drawn. */
@registerClass('Occluder')
export class Occluder extends Component {
  private hasLoaded = false;

  override onEnable(): void {
    shownOccluders.add(this);
  }

  override onDisable(): void {
    shownOccluders.delete(this);
  }

  /**
   * Whether this picture covers the whole screen. False while it is loading, fading or moving in. The first call also
   * starts the loading, if nothing else has done so.
   */
  get coversScreen(): boolean {
    this.hasLoaded ||= !loadsBelow(this.node).length;
    if (!this.hasLoaded) return false;

    for (let node: Node | null = this.node; node; node = node.parent) {
      const isTransparent = node.opacity < 255;
      if (isTransparent) return false;
    }

    // How far the picture is away from each edge of the screen. The origin is in the middle of the screen.
    const { x, y, width, height } = transformOf(this.node).worldBox;
    const [right, top] = [app.size.width / 2, app.size.height / 2];
    const gaps = { left: x + right, bottom: y + top, right: right - (x + width), top: top - (y + height) };

    return Math.max(gaps.left, gaps.bottom, gaps.right, gaps.top) < 1;
  }
}

/**
 * Returns the index of the topmost of these nodes that covers the whole screen with an opaque picture, or -1 if there
 * is none. The nodes are in the order in which they are drawn.
 */
export function topOccluder(nodes: readonly Node[]): number {
  const coveringOccluders = [...shownOccluders].filter((occluder) => occluder.coversScreen);
  const indexes = coveringOccluders.map((occluder) => indexOfNodeAround(occluder.node, nodes));
  return Math.max(-1, ...indexes);
}

/** Returns the index of the node that contains the given one, or is the same. Returns -1 if none of the nodes does. */
function indexOfNodeAround(inner: Node, nodes: readonly Node[]): number {
  for (let ancestor: Node | null = inner; ancestor; ancestor = ancestor.parent) {
    const index = nodes.indexOf(ancestor);
    if (index >= 0) return index;
  }

  return -1;
}
