/*
 * Reopens a finished friend room against a fake hall that records the requests, and checks which
 * room each request names.
 */
import { expect, test } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { hub } from '../../hub.ts';
import { createFriendsServices } from '../../services/friends/friends.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../../ui/common/forms.ts';
import '../forms.ts';

test('a friend room can be reopened after a reconnect; a player who closes the result window before the server replies leaves the reopened room', async () => {
  // The reopened room gets id 9 instead of 8, so the recorded requests show which of the two rooms
  // is meant.
  const hall = new FakeHall({
    reopenFriendRoom: { ret: 1, bf_id: 9, game_id: 4003, state: 0 },
    leaveFriendRoom: { ret: 1 },
  });
  Object.assign(hub, createUiServices(), createFriendsServices());

  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uibfresult'))!;

  // The id must be 8 when the window is shown, as the reopening request has to name that room even
  // after the reset to 0.
  setSession({ bfID: 8 });
  form.show({ players: [], rule: [], game_id: 4003 } as never);
  // A login resets the room's id.
  setSession({ bfID: 0 });

  // Not awaited yet, so that the window closes while the reply is still due.
  const again = form.playAgain();
  form.hide();
  await again;
  expect(hall.sent.map(({ request, bf_id }) => [request, bf_id])).toEqual([
    ['reopenFriendRoom', 8],
    ['leaveFriendRoom', 9],
  ]);
  stop();
});
