/** A method of a desk for one part of a hand, such as the deal. It always calls `next` when this part is over. */
export type Phase = (next: () => void) => void;

/** What happens in a hand, in order. */
export interface HandPhases {
  /** From the moment when all players are ready to the first turn. */
  beforePlay?: readonly Phase[];
  /** Before the first move and after each one, even if it is made during `beforePlay`, such as replacing flowers. */
  afterMove?: readonly Phase[];
  /** After the last move, before the hand is settled. */
  afterPlay: readonly Phase[];
}

/** Calls `run` for one item after another, each time when the previous one has called `next`. Then calls `onDone`. */
export function runInTurn<Item>(
  [item, ...others]: readonly Item[],
  run: (item: Item, next: () => void) => void,
  onDone: () => void,
): void {
  if (item === undefined) onDone();
  else run(item, () => runInTurn(others, run, onDone));
}
