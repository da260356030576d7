import { Component } from '../Component.ts';
import type { Vec2 } from '../math.ts';
import type { Node } from '../Node.ts';
import { named } from '../registry.ts';
import { UITransform } from './UITransform.ts';

/** Keeps touches from everything below, except through its hole. */
@named('BlockInput')
export class BlockInput extends Component {
  hole: Node | null = null;

  lets(point: Vec2): boolean {
    if (!this.enabled) return true;
    const { hole } = this;
    return !!hole?.isValid && !!hole.component(UITransform)?.holds(hole.toLocal({ ...point, z: 0 }));
  }
}
