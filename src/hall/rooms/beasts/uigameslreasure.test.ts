import { expect, test } from 'vitest';
import { D } from '../../../core/config/D.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { hub } from '../../../hub.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import '../../../ui/common/forms.ts';
import './forms.ts';

test.each([
  ['while the settlement is shown', true],
  ['but not if the search for players has started again', false],
])('invites the player to a beast room, %s', async (_, isAtEnd) => {
  const time = setClock(new VirtualClock());
  const room = { room_id: 2001 };
  D.godBeastRoom = {};
  Object.assign(hub, createUiServices(), {
    scenceManager: { isAtEnd: () => isAtEnd },
    shenshouService: { getShenshouRoomList: async () => ({ data: { [room.room_id]: { active: 1 } } }) },
  });
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uigameslreasure'))!;
  void form.query_open_state(room);
  await time.pass(100);
  expect(form.node.active).toBe(isAtEnd);
  stop();
  app.scene.canvas.removeChildren();
});
