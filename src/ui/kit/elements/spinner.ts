import { Component } from '../../../engine/Component.ts';
import { registerClass } from '../../../engine/registry.ts';
import { buildNode, type Element, type NodeProps } from '../layout.ts';
import { element, image } from './basic.ts';

const DOT_COUNT = 12;
const RADIUS = 46;
/** How much less opaque each dot is than the one in front of it. */
const FADE_PER_DOT = 17;
/** How long the brightest point takes to go once around the ring of dots, in seconds. */
const ROUND_TIME = 1.2;

@registerClass('Spinner')
class Spinner extends Component {
  private time = 0;

  /** Moves the brightest point along the ring of dots. */
  override update(seconds: number): void {
    this.time = (this.time + seconds) % ROUND_TIME;
    const brightestIndex = Math.floor((this.time / ROUND_TIME) * DOT_COUNT);

    // The lantern in the middle comes after the dots.
    const dots = this.node.children.slice(0, DOT_COUNT);
    for (const [index, dot] of dots.entries()) {
      const dotsBehind = (brightestIndex - index + DOT_COUNT) % DOT_COUNT;
      dot.opacity = 255 - FADE_PER_DOT * dotsBehind;
    }
  }
}

/** A lantern in a ring of dots that light up in turn. */
export function spinner(place: NodeProps = {}): Element<'UITransform'> {
  return element({ size: [2 * RADIUS, 2 * RADIUS], ...place }, (node) => {
    for (let i = 0; i < DOT_COUNT; i++) {
      const angle = (Math.PI * 2 * i) / DOT_COUNT;
      const at = [Math.sin(angle) * RADIUS, Math.cos(angle) * RADIUS] as const;
      buildNode(image('art://light-spark', { size: [22, 22], at }), `${i}`, node);
    }

    buildNode(image('art://scene-lantern-round', { size: [38, 59] }), 'lantern', node);
    node.addComponent(Spinner);
  });
}
