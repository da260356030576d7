import type { Node } from '../../../engine/Node.ts';

/** Something in a bag, as its page shows it. */
export interface Thing {
  id: number;
  name: string;
  /** How many, in words. */
  amount: string;
  about: string;
  /** Until when. */
  until: string;
  /** Address. */
  picture?: string;
  isNew: boolean;
  /** Fills its cell. */
  show(cell: Node): void;
  /** It was looked at. */
  see?(): void;
  /** Without it there is nothing to be done with it. */
  use?(): void;
}

/** Where the things of a page come from. */
export interface Things {
  all(): Thing[];
  /** Asks for them anew; null when no answer came. */
  pull(): Promise<unknown>;
}
