import type { Node } from '../../../engine/Node.ts';

/** A page of the profile. The window decides which page is visible. */
export interface Page {
  readonly node: Node;
  /**
   * `mustLoad` is true if the page has to load its data: when it is first shown after the window has opened, or when
   * the data may be outdated. Otherwise, the page keeps the data already loaded.
   */
  show(uid: number, mustLoad: boolean): void;
  /**
   * Reloads data that may be outdated, for example after a reconnect, without changing what the player is looking at.
   * If missing, `show` is called instead.
   */
  renew?(): void;
  leave?(): void;
  /** Called when the account changes, so that the next player doesn't see this one's data while their own loads. */
  forget?(): void;
}
