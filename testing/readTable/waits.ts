import type { Node } from '../../src/engine/Node.ts';
import { down, up } from '../fakeFinger.ts';
import { canvas, looksIn } from './looks.ts';

/** A tile that the player's hand waits for, as the player reads it. */
export interface Wait {
  /** The value of the tile, or 0 for special tiles, whose pictures depend on the game. */
  tile: number;
  worth: number;
  /** The number of tiles left, as the server has last sent it. */
  tilesLeft: number;
}

/** Holds down the button that lists what the player's hand waits for, and returns this list. */
export function readWaits(): Wait[] {
  const window = canvas().children.find((form) => form.active && form.child('btnting@')?.active);
  if (!window) return [];

  const { x, y } = window.child('btnting@')!.worldPosition;
  down(x, y);
  const cells = window.child('waits')!.child('tingroot@')!.child('tingparent@')!.children;
  const waits = cells.map(readWait);
  up(x, y);
  return waits;
}

function readWait(cell: Node): Wait {
  const [tile = 0] = looksIn(cell).tiles;
  const numberIn = (part: string) => Number.parseInt(looksIn(cell.child(part)).texts[0] ?? '', 10);
  return { tile, worth: numberIn('times@Label'), tilesLeft: numberIn('left@Label') };
}
