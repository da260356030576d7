import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { tween } from '../../../engine/tween.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { element, fullScreen, image } from '../../../ui/kit/elements/basic.ts';
import { buildNode } from '../../../ui/kit/layout.ts';
import { solidColor } from '../../../ui/kit/skins/parts.ts';
import { waitAtMost } from '../views/effects.ts';

declare module '../../../ui/kit/layout.ts' {
  interface Kinds {
    CloudCurtain: CloudCurtain;
  }
}

/** Size of each half of the cloud curtain: half of the widest screen, with room for the round edges of the clouds. */
const [WIDTH, HEIGHT] = [1100, 1300];
/** Distance of each half from the middle of the screen while the curtain is open. */
const OPEN_X = WIDTH + 500;
const CLOUD_HEIGHTS = [-480, -240, 0, 240, 480];
const MOVE_TIME = 0.5;
const PAUSE_TIME = 0.3;

/** Clouds that close over the screen, and open again once its contents have changed. */
@registerClass('CloudCurtain')
export class CloudCurtain extends Component {
  /** `changeContents` runs while the clouds cover the whole screen. */
  async cover(changeContents: () => void): Promise<void> {
    this.node.active = true;
    await this.moveHalves(OPEN_X, 0);
    await waitAtMost(1, this.wait(PAUSE_TIME));
    if (!this.isValid) return;

    changeContents();
    await this.moveHalves(0, OPEN_X);
    this.node.active = false;
  }

  /** Moves both halves from one distance to another, measured from the middle of the screen. */
  private moveHalves(startDistance: number, endDistance: number): Promise<void> {
    const [leftHalf, rightHalf] = this.node.children;
    const placeHalves = (distance: number) => {
      leftHalf!.setPosition(-distance, 0);
      rightHalf!.setPosition(distance, 0);
    };
    placeHalves(startDistance);
    const animation = tween(this.node).count(MOVE_TIME, startDistance, endDistance, placeHalves, { ease: 'sineInOut' });

    return waitAtMost(2, animation.ended());
  }
}

/** The left (-1) or right (1) half of the curtain: a white area, and clouds at its edge in the middle of the screen. */
function cloudHalf(side: -1 | 1) {
  return element({}, (node: Node) => {
    const whiteX = (side * WIDTH) / 2;
    buildNode(image(solidColor('#FFFDF8'), { at: [whiteX, 0], size: [WIDTH, HEIGHT] }), 'white', node);

    // The clouds extend into the other half, every second one further than the others.
    const picture = side === -1 ? 'art://town-cloud-left' : 'art://town-cloud-right';
    for (const [index, y] of CLOUD_HEIGHTS.entries()) {
      const overlap = index % 2 ? 190 : 130;
      buildNode(image(picture, { at: [-side * overlap, y], scale: 1.5 }), 'cloud', node);
    }
  });
}

export const cloudCurtain = () =>
  element<'CloudCurtain'>({ ...fullScreen, hidden: true }, (node) => {
    buildNode(cloudHalf(-1), 'cloudleft', node);
    buildNode(cloudHalf(1), 'cloudright', node);
    node.addComponent(BlockInput);
    node.addComponent(CloudCurtain);
  });
