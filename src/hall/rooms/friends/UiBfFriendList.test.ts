/*
 * Runs the real app on a virtual clock with a stubbed `wx`, opens the invitation window and checks
 * both directions of its link to the platform. The shared canvas must be drawn at the panel's
 * width, and the messages posted to the platform must be exactly the expected ones, in order.
 */
import { expect, test, vi } from 'vitest';
import { addBox, tap } from '../../../../testing/fakeFinger.ts';
import { app } from '../../../engine/app.ts';
import { setClock, VirtualClock } from '../../../engine/clock.ts';
import { env } from '../../../engine/env.ts';
import { listenTouch } from '../../../engine/touch/listenTouch.ts';
import { Sprite } from '../../../engine/widgets/Sprite.ts';
import { hub } from '../../../hub.ts';
import '../../../ui/common/forms.ts';
import { createUiServices } from '../../../ui/uiServices.ts';
import './forms.ts';

test('the panel for invitations shows the friends that the mini-game platform draws', async () => {
  const time = setClock(new VirtualClock());
  const canvas = { width: 0, height: 0 };
  const messages: { event: string }[] = [];
  const postMessage = (message: { event: string }) => messages.push(message);
  vi.stubGlobal('wx', { getOpenDataContext: () => ({ canvas, postMessage }), setMessageToFriendQuery: () => {} });
  env.miniGame = true;

  // Both replies must be truthy, or sendFriendsArea() stops before it posts 'bfstatr'. An empty
  // object is enough for the share settings.
  const stateRoomManger = { returnBFdata: () => ({ bf_pwd: 123456 }), getshareConfig: async () => ({}) };
  Object.assign(hub, createUiServices(), { stateRoomManger });
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('UiBfFriendList'))!;
  form.show();
  form.setshowInit();
  // Gives the pending awaits in sendFriendsArea() time to finish, so that 'bfstatr' is posted
  // before the first tap.
  await time.pass(500);

  const drawImage = vi.fn();
  const { source } = form.subNode.component(Sprite)!.picture!;
  (source as (brush: object) => void)({ drawImage });
  expect(drawImage).toHaveBeenCalledWith(canvas, 0, 0, 513, expect.any(Number));

  // The script that draws the friends has to know which touches are on the list.
  const { x, y } = form.subNode.worldPosition;
  tap(x, y);
  // The second tap hits this box instead of the panel, so just one 'touch' may arrive.
  const cover = addBox('cover', app.scene.canvas, [2000, 2000]);
  listenTouch(cover, { end: () => {} });
  tap(x, y);
  expect(messages.map(({ event }) => event)).toEqual(['bfstatr', 'touch']);

  stop();
  env.miniGame = false;
  vi.unstubAllGlobals();
});
