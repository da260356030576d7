import { Component } from '../Component.ts';
import type { Node } from '../Node.ts';
import { registerClass } from '../registry.ts';

/** Keeps touches from everything below, except inside its hole. */
@registerClass('BlockInput')
export class BlockInput extends Component {
  hole: Node | null = null;
}
