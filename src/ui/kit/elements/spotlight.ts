import { Component } from '../../../engine/Component.ts';
import type { Node } from '../../../engine/Node.ts';
import { registerClass } from '../../../engine/registry.ts';
import { BlockInput } from '../../../engine/widgets/BlockInput.ts';
import { Label } from '../../../engine/widgets/Label.ts';
import { Mask } from '../../../engine/widgets/Mask.ts';
import { transformOf } from '../../../engine/widgets/UITransform.ts';
import { buildNode, type Element } from '../layout.ts';
import { litPanel } from '../skins/litPanel.ts';
import { colorBackdrop, element, fullScreen, image } from './basic.ts';
import { bubble } from './surfaces.ts';

declare module '../layout.ts' {
  interface Kinds {
    Spotlight: Spotlight;
  }
}

/** Free space between the highlighted node and the edge of the hole around it. */
const HOLE_MARGIN = 8;
/** How far the fingertip is to the left of and above the center of the hand's picture. */
const FINGERTIP_OFFSET = 40;
/** How far the hand moves back and forth, and how long that takes, in seconds. */
const HAND_TRAVEL = 8;
const ROUND_TIME = 1.2;

/** A dark layer with a hole over one node, a hand that points at it, and a text. Only this node can be tapped. */
@registerClass('Spotlight')
export class Spotlight extends Component {
  private target: Node | null = null;
  private time = 0;

  /** Highlights a node until the next one is highlighted or the spotlight is hidden. The hole follows the node. */
  point(target: Node, message = ''): void {
    this.target = target;
    this.node.component(BlockInput)!.hole = target;
    this.node.active = true;

    const speechBubble = this.part('says');
    speechBubble.active = !!message;
    const label = speechBubble.child('text')!.component(Label)!;
    label.text = message;
    transformOf(speechBubble).width = Math.max(160, transformOf(label.node).width + 56);

    // Places everything now instead of in the next frame.
    this.lateUpdate(0);
  }

  hide(): void {
    this.target = null;
    this.node.active = false;
  }

  /** Follows the highlighted node in every frame. Hides the spotlight if the node is no longer visible. */
  override lateUpdate(seconds: number): void {
    if (!this.target?.activeInTree) {
      this.hide();
      return;
    }

    const { x, y, width, height } = transformOf(this.target).worldBox;
    const center = this.node.toLocal({ x: x + width / 2, y: y + height / 2, z: 0 });
    for (const name of ['hole', 'frame']) {
      const part = this.part(name);
      part.setPosition(center.x, center.y);
      transformOf(part).setSize(width + 2 * HOLE_MARGIN, height + 2 * HOLE_MARGIN);
    }

    // The dark layer is inside the hole's node, so it has to move the other way to stay in place.
    this.part('hole').child('dark')!.setPosition(-center.x, -center.y);

    this.moveHand(center.x, center.y, seconds);
    this.placeText(center.x, center.y, height);
  }

  /** Makes the hand point at `x` and `y` from the lower right, while it moves away and back again. */
  private moveHand(x: number, y: number, seconds: number): void {
    this.time = (this.time + seconds) % ROUND_TIME;
    const progress = this.time / ROUND_TIME;
    const offset = FINGERTIP_OFFSET + HAND_TRAVEL * Math.abs(Math.sin(Math.PI * progress));
    this.part('hand').setPosition(x + offset, y - offset);
  }

  /**
   * Places the text above the highlighted node, or below it if there is no room, and never beyond the left or right edge
   * of the screen. `x` and `y` are the center of the node, relative to the middle of the screen.
   */
  private placeText(x: number, y: number, nodeHeight: number): void {
    const screen = transformOf(this.node);
    const speechBubble = this.part('says');

    const maxX = (screen.width - transformOf(speechBubble).width) / 2 - 16;
    const bubbleX = Math.max(-maxX, Math.min(maxX, x));

    const distance = nodeHeight / 2 + 64;
    const yAbove = y + distance;
    // Below the node, the text also has to leave room for the hand.
    const yBelow = y - distance - 60;
    const hasRoomAbove = yAbove + 50 <= screen.height / 2;

    speechBubble.setPosition(bubbleX, hasRoomAbove ? yAbove : yBelow);
  }

  /** Shows or hides the hand that points at the lit part. */
  showHand(isShown: boolean): void {
    this.part('hand').active = isShown;
  }

  private part(name: string): Node {
    return this.node.child(name)!;
  }
}

/** Creates a spotlight that is as large as the screen, and hidden until it points at something. */
export function spotlight(): Element<'Spotlight' | 'UITransform'> {
  return element<'Spotlight'>({ ...fullScreen, hidden: true }, (node) => {
    node.addComponent(BlockInput);

    // An inverted mask shows the dark layer only outside the hole.
    const holeElement = element({}, (holeNode) => void holeNode.addComponent(Mask, { inverted: true }));
    const hole = buildNode(holeElement, 'hole', node);
    buildNode(colorBackdrop('#12071F', 0.72), 'dark', hole);

    buildNode(image(litPanel()), 'frame', node);
    buildNode(image('art://hand-pointing', { size: [120, 120] }), 'hand', node);
    buildNode(bubble('', { size: [280, 62] }), 'says', node);
    node.addComponent(Spotlight);
  });
}
