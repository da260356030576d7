import type { Node } from '../../../../engine/Node.ts';

/** What a menu of the backpack shows. One page may serve several. */
export interface MenuPage {
  readonly node: Node;
  open(menu: number): void;
  /** Something of it has changed. */
  refresh(): unknown;
}
