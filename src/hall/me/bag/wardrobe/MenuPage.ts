import type { Node } from '../../../../engine/Node.ts';

/** Page for a menu of the backpack. One page may serve several menus. */
export interface MenuPage {
  readonly node: Node;
  open(menu: number): void;
  /** Called when the page's content may have changed. */
  refresh(): unknown;
}
