/*
 * Steps the scheduler by hand to check that showing a sign removes its predecessor.
 */
import { expect, test } from 'vitest';
import { Node } from '../../engine/Node.ts';
import { scheduler } from '../../engine/scheduler.ts';
import { hub } from '../../hub.ts';
import { SIGN_ENTRY_SECONDS, showSign } from './callSigns.ts';

test('a new sign replaces the one that is still shown in the same place', () => {
  hub.AudioHelper = { Self: null } as never;
  const place = new Node('place');
  showSign(place, 'art://tiles/call-gang', 5);
  scheduler.frame(1);

  showSign(place, 'art://tiles/call-xiayu', 1);
  const [, newSign] = place.children;
  // The old sign's fade lasts exactly this long, so it is destroyed well before its 5 seconds end.
  scheduler.frame(SIGN_ENTRY_SECONDS);

  expect(place.children).toEqual([newSign]);
});
