import type { Node } from '../../engine/Node.ts';
import { buildNode, type Element } from '../../ui/kit/layout.ts';

const SEAT_COUNT = 4;

/** Adds a hidden slot for each seat. They aren't in the window's layout, which can't bind the same names four times. */
export function addHiddenSeatSlots(
  parent: Node,
  slot: Element<any, any>,
  places: readonly (readonly [x: number, y: number])[] = [],
): void {
  for (let view = 0; view < SEAT_COUNT; view++) {
    const place = { ...slot.place, at: places[view], hidden: true };
    buildNode({ ...slot, place }, `${view}`, parent);
  }
}
