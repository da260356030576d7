import type { Node } from '../../../engine/Node.ts';

/** A page of the profile. Which one is seen is the window's matter. */
export interface Page {
  readonly node: Node;
  /** `isFirst` once in each opening: what is asked of the server then stays as it is. */
  show(uid: number, isFirst: boolean): void;
  /** After a lost line, and at midnight: asks anew, and the player stays at what he looks at. `show` where it is left out. */
  renew?(): void;
  leave?(): void;
}
