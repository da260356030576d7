import type { Node } from '../../../engine/Node.ts';

/** An item of a bag, with everything that a page shows about it. */
export interface BagEntry {
  id: number;
  name: string;
  /** How many of the item the player has, as text. */
  amount: string;
  description: string;
  /** When the item expires, as text. */
  until: string;
  /** Address of the item's picture. */
  picture?: string;
  isNew: boolean;
  /** Shows the item in its cell. */
  show(cell: Node): void;
  /** Called when the player has looked at the item. */
  onViewed?(): void;
  /** Uses the item. Missing if the item can't be used. */
  use?(): void;
}

/** Provides the items for a page of the bag. */
export interface BagSource {
  all(): BagEntry[];
  /** Fetches the items again. Returns null if the request failed. */
  pull(): Promise<unknown>;
}
