import { Component } from '../../engine/Component.ts';
import type { Node } from '../../engine/Node.ts';
import { named } from '../../engine/registry.ts';

/** Carries the target tile of a hand for the scene that holds it. */
@named('DovHand')
export class DovHand extends Component {
  targerPai: Node | null = null;
}
