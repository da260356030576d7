import { Component } from '../Component.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';

/** Stops touches from reaching anything below its node, except where the node `hole` is. */
@registerClass('BlockInput')
export class BlockInput extends Component {
  hole: Node | null = null;
}
