/*
 * Opens the friend-room window with simulated replies and checks what it shows and requests when
 * they arrive late, fail to arrive or never settle. Each test installs a virtual clock, starts the
 * app, shows the window and lets time pass before it checks the outcome. The services that the
 * first test puts on the shared hub are used by the later ones too, so those can't run alone.
 */
import { expect, test, vi } from 'vitest';
import { FakeHall } from '../../../testing/fakeHall.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { Label } from '../../engine/widgets/Label.ts';
import { hub } from '../../hub.ts';
import { createFriendsServices } from '../../services/friends/friends.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../forms.ts';

test('a new friend room shows no players of the previous one while its seats are loading', async () => {
  const seat = { site: 1, uid: 7, ready: 1, score: 0 };
  const hall = new FakeHall({
    getFriendSeats: { ret: 1, state: 0, max_site: 2, room_user: [{ ...seat, site: 0, uid: 0 }, seat] },
  });

  Object.assign(hub, createUiServices(), createFriendsServices(), {
    activityManager: { checkStaticActive: async () => [] },
    userManager: { getUserBaseInfo: async () => ({ name: '', head: '' }), getLocalUserData: () => ({}) },
  });

  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiGameIndesk'))!;
  // Seat nodes are hidden rather than removed, so only active ones count. Here uid 0 leaves site 0
  // free and uid 7 fills site 1, which gives 1.
  const countSeated = () => form.seats.children.filter(({ active }) => active).length;

  form.show();
  await time.pass(100);
  expect(countSeated()).toBe(1);
  hall.replies.getFriendSeats = undefined;
  form.show();
  // No time passes after the second show, so this sees the window before any new seats could be
  // drawn.
  expect(countSeated()).toBe(0);
  stop();
});

test('the owner of a friend room sits down even if the request for the free seats gets no reply at first', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiGameIndesk'))!;
  // Makes the player the owner, without which the window would offer a seat button instead of
  // sitting down by itself.
  setSession({ bfData: { owner_id: globalData.myUid } });

  const seats = { state: 0, max_site: 1, room_user: [{ site: 0, uid: 0 }] } as any;
  // The first reply shows the seats. The second one is for sitting down.
  vi.spyOn(hub.stateRoomService, 'getPlayerInfo')
    .mockResolvedValue(seats)
    .mockResolvedValueOnce(seats)
    .mockResolvedValueOnce(null);
  // A null result counts as not seated, so no position is sent afterwards.
  const takeSeat = vi.spyOn(hub.stateRoomService, 'takeSit').mockResolvedValue(null);

  form.show();
  await time.pass(3000);
  expect(takeSeat).toHaveBeenCalledOnce();
  stop();
});

test('no waiting message appears while the owner of a friend room is seated automatically on a slow connection', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiGameIndesk'))!;
  setSession({ bfData: { owner_id: globalData.myUid } });

  const seats = { state: 0, max_site: 1, room_user: [{ site: 0, uid: 0 }] } as any;
  vi.spyOn(hub.stateRoomService, 'getPlayerInfo').mockResolvedValue(seats);
  // This promise never settles, so the attempt to sit down is still pending when the overlay is
  // checked.
  const takeSeat = vi.spyOn(hub.stateRoomService, 'takeSit').mockReturnValue(new Promise(() => {}));

  form.show();
  await time.pass(1000);
  // Without this check, the next one would also pass if no attempt had begun.
  expect(takeSeat).toHaveBeenCalled();
  expect(hub.uiManager.getUIVisible('UiWaiting')).toBe(false);
  stop();
});

test('a player who sits down in a friend room is shown with their current name, even if another one is already known', async () => {
  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiGameIndesk'))!;
  const player = { name: '玩家7', head: '' };
  // Only a maxAge of 0 changes the name. Otherwise Object.assign gets false, which adds nothing,
  // and the known name stays.
  const getUserBaseInfo = async (_: object, maxAge = -1) => Object.assign(player, maxAge === 0 && { name: '小李' });
  Object.assign(hub.userManager, { getUserBaseInfo });
  // With no known players, uid 7 counts as new, and only new players have their name fetched
  // again.
  setSession({ deskPlayers: [] });

  const room_user = [{ site: 0, uid: 7, ready: 1, score: 0 }];
  vi.spyOn(hub.stateRoomService, 'getPlayerInfo').mockResolvedValue({ state: 0, max_site: 1, room_user } as any);
  form.show();
  await time.pass(100);
  const names = form.seats.componentsBelow(Label).map(({ text }) => text);
  expect(names).toContain('小李');
  stop();
});
