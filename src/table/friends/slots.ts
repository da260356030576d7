import type { Node } from '../../engine/Node.ts';
import { buildNode, type Element } from '../../ui/kit/layout.ts';

const SEAT_COUNT = 4;

/**
 * Adds a hidden copy of `slot` for each of the four players. The copies are added here because a window's layout can't
 * contain elements with the same names four times.
 */
export function addHiddenSeatSlots(
  parent: Node,
  slot: Element<any, any>,
  positions: readonly (readonly [x: number, y: number])[] = [],
): void {
  for (let view = 0; view < SEAT_COUNT; view++) {
    const place = { ...slot.place, at: positions[view], hidden: true };
    buildNode({ ...slot, place }, `${view}`, parent);
  }
}
