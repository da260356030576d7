/*
 * Checks how tiles turn around the vertical axis, by aligning one tile to two places in succession
 * and stepping the shared scheduler through the animated second move.
 */
import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import type { Tile } from '../board/Board.ts';
import type { View } from '../protocol/seats.ts';
import { LYING, STANDING, type TilePose, turnToSide } from './places.ts';
import { TilePictures } from './TilePictures.ts';

/** Returns the direction of a tile halfway between two places, and at its new place. */
function directionsOnTheWay(from: [View, TilePose['turn']], to: [View, TilePose['turn']]): number[] {
  const tile: Tile = { value: 1, flag: 0 };
  const pictures = new TilePictures(new Node());
  const moveTo = ([view, turn]: [View, TilePose['turn']]) => {
    pictures.align(
      new Map([[tile, turnToSide(view, { x: 0, y: 0, z: -1, turn })]]),
      () => ({ tint: '', mark: null }),
      () => ({ seconds: 1 }),
    );
  };

  // A new tile without a `dropHeight` is placed at once, so only the second move is animated.
  moveTo(from);
  moveTo(to);
  const node = pictures.nodeOf(tile)!;
  // Two half-second frames add up to the one-second motion, so the samples fall at progress 0.5
  // and 1.
  return [0.5, 0.5].map((seconds) => {
    scheduler.frame(seconds);
    return node.rotationY;
  });
}

test('tiles of the player opposite fall over without spinning, as those of all other players do', () => {
  for (const view of [0, 1, 2, 3]) {
    const [halfway, end] = directionsOnTheWay([view, STANDING], [view, LYING]);
    expect(halfway).toBe(end);
  }
});

test('a tile turns the shorter way when another player claims it', () => {
  const [halfway, end] = directionsOnTheWay([3, LYING], [0, LYING]);
  // The shorter way is 90°, which leaves 45° at halfway; the longer way of 270° would leave 135°.
  expect(Math.abs(halfway! - end!)).toBe(45);
});
