import { autoBind } from '../../../../core/tools/nodes.ts';
import { Component, type ComponentClass } from '../../../../engine/Component.ts';
import { clock } from '../../../../engine/clock.ts';
import type { Node } from '../../../../engine/Node.ts';
import { stopTweens, tween } from '../../../../engine/tween.ts';
import { transformOf } from '../../../../engine/widgets/UITransform.ts';
import { element } from '../../../../ui/kit/elements/basic.ts';
import { panel } from '../../../../ui/kit/elements/surfaces.ts';
import {
  baseWithFields,
  buildNode,
  type Checked,
  type Element,
  type Kids,
  type Kinds,
  type NodeProps,
  withOwnFields,
} from '../../../../ui/kit/layout.ts';

const SLIDE_TIME = 0.2;
/** How long `isSettled` stays false after the panel was opened or closed, in milliseconds. */
const SETTLE_TIME = 500;
/**
 * Gap below the open panel, and how far the closed panel lies below the screen's edge, so that its shadow is hidden
 * too.
 */
const OPEN_GAP = 10;
const HIDDEN_GAP = 40;
const WIDTH = 520;

/** Panel that slides in from the bottom edge of the assistants' window and back out. */
class RisingPanel extends Component {
  protected panel!: Node;
  private isOpen = false;
  /** When the panel was last opened or closed. */
  private changedAt = 0;

  override onLoad(): void {
    autoBind(this.node, this);
  }

  setVisible(isVisible: boolean, { animate = true } = {}): void {
    if (isVisible === this.isOpen) return;
    this.isOpen = isVisible;
    this.changedAt = clock.now();

    const { panel } = this;
    const y = isVisible ? OPEN_GAP : -transformOf(panel).height - HIDDEN_GAP;
    const finish = () => {
      panel.y = y;
      panel.active = isVisible;
    };

    stopTweens(panel);
    if (animate) {
      panel.active = true;
      tween(panel).to(SLIDE_TIME, { y }, { ease: 'sineIn' }).call(finish).start();
    } else {
      finish();
    }

    if (isVisible) this.onOpened();
    else this.onClosed();
  }

  /**
   * False just after the panel was opened or closed. Its buttons appear where the player taps to open it, so a double tap
   * would hit them.
   */
  protected get isSettled(): boolean {
    return clock.now() - this.changedAt > SETTLE_TIME;
  }

  protected onOpened(): void {}
  protected onClosed(): void {}
}

/** The panel's background. Its children are positioned relative to the middle of its bottom edge. */
export const risingPanelLayout = <K extends Kids>(height: number, kids: K & Checked<K>) =>
  panel<K>({ at: [0, -height - HIDDEN_GAP], anchor: [0.5, 0], size: [WIDTH, height], hidden: true }, kids);

type PanelLayout<Binds> = Element<'Sprite' | 'UITransform', Binds>;

/** Returns the base class for a panel with this layout, with a typed field for each named node. */
export const risingPanelOf = baseWithFields(RisingPanel);

/** The element of a panel. `type` is the class that `Kinds` lists under the name `Kind`. */
export const risingPanel = <Kind extends keyof Kinds>(
  place: NodeProps,
  layout: PanelLayout<unknown>,
  type: ComponentClass<RisingPanel & Kinds[Kind]>,
): Element<Kind | 'UITransform'> =>
  withOwnFields(
    element<Kind>(place, (node) => {
      buildNode(layout, 'panel@', node);
      node.addComponent(type);
    }),
  );
