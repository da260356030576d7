/*
 * Checks `query_open_state` with a room that is open in both cases, so that only the answer of
 * `isAtEnd` decides whether the window appears.
 */
import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/common/forms.ts';
import './forms.ts';

test.each([
  ['invites the player to a beast room while the result of the last hand is shown', true],
  ['doesn’t invite the player to a beast room once the search for the next hand has begun', false],
])('%s', async (_, isAtEnd) => {
  const time = setClock(new VirtualClock());
  const room = { room_id: 2001 };

  // With an empty table, `reload` uses its default values, so no config row is needed.
  D.godBeastRoom = {};
  Object.assign(hub, createUiServices(), {
    scenceManager: { isAtEnd: () => isAtEnd },
    shenshouService: { getShenshouRoomList: async () => ({ data: { [room.room_id]: { active: 1 } } }) },
  });

  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uigameslreasure'))!;

  // Not awaited, so that the virtual clock can be moved forward while the request and the opening
  // are under way.
  void form.query_open_state(room);
  await time.pass(100);
  expect(form.node.active).toBe(isAtEnd);
  stop();
  app.scene.canvas.removeChildren();
});
