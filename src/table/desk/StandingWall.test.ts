/*
 * Checks that taking the dealt tiles leaves the rest of the wall in place, with the turned-up tile
 * among them.
 */
import { expect, test } from 'vitest';
import { viewOf } from '../protocol/seats.ts';
import { WALL_TILES } from '../tiles/places.ts';
import { StandingWall } from './StandingWall.ts';

test.each([2, 3, 4])(
  'with %i players, the wall has enough tiles for the deal, whatever the dice show, and then turns up the next one',
  (seats) => {
    const dealt = 13 * seats + 1;
    // The sums 2 to 5 make the wall open once at each of its four sides.
    for (const dice of [
      [1, 1],
      [1, 2],
      [2, 2],
      [2, 3],
    ]) {
      const wall = new StandingWall();
      wall.build(viewOf(seats - 1, seats, 0), dice);
      wall.take(dealt);
      expect(wall.places.size).toBe(WALL_TILES - dealt);
      expect(wall.places.has(wall.turnUpNext(5)!)).toBe(true);
    }
  },
);
