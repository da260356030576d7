import type { Node } from '../../../engine/Node.ts';

/** A page of the profile. The window decides which page is visible. */
export interface Page {
  readonly node: Node;
  /** `isFirst` is true for the first call after the window has opened. Later calls keep the data already loaded. */
  show(uid: number, isFirst: boolean): void;
  /**
   * Reloads the data after a reconnect and at midnight, without changing what the player is looking at. If missing,
   * `show` is called instead.
   */
  renew?(): void;
  leave?(): void;
}
