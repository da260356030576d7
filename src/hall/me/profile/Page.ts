import type { Node } from '../../../engine/Node.ts';

/** A page of the profile. Which one is seen is the window's matter. */
export interface Page {
  readonly node: Node;
  /** `isFirst` once in each opening: what is asked of the server then stays as it is. */
  show(uid: number, isFirst: boolean): void;
  leave?(): void;
}
