import { Component } from '../../../../engine/Component.ts';
import { clock } from '../../../../engine/clock.ts';
import { registerClass } from '../../../../engine/registry.ts';
import { element, image } from '../../../../ui/kit/elements/basic.ts';
import { buildNode, type Element } from '../../../../ui/kit/layout.ts';
import { litPanel } from '../../../../ui/kit/skins/litPanel.ts';

const PULSE_PERIOD = 1400;

/** Makes a glow pulse. All glows pulse in step, because their phase depends only on the clock. */
@registerClass('Glow')
class Glow extends Component {
  override update(): void {
    const phase = (clock.now() % PULSE_PERIOD) / PULSE_PERIOD;
    this.node.opacity = 165 + 90 * Math.cos(2 * Math.PI * phase);
  }
}

/** A light around a reward that can be claimed. */
export function glow(size: readonly [width: number, height: number]): Element<'UITransform'> {
  const frame = image(litPanel(), { size });
  return element({ size, hidden: true }, (node) => {
    frame.build(node);
    node.addComponent(Glow);
  });
}

/** Two stars that twinkle on the picture of a reward. */
export const sparkles: Element<'UITransform'> = element({ hidden: true }, (node) => {
  buildNode(image('art://light-spark', { at: [-28, -29], size: [28, 28] }), 'big', node);
  buildNode(image('art://light-spark', { at: [10, 33], size: [20, 20] }), 'small', node);
  node.addComponent(Glow);
});
