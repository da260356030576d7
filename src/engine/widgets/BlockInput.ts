import { Component } from '../Component.ts';
import type { Node } from '../Node.ts';
import { named } from '../registry.ts';

/** Keeps touches from everything below, except inside its hole. */
@named('BlockInput')
export class BlockInput extends Component {
  hole: Node | null = null;
}
