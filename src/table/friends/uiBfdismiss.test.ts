/*
 * Tests the voting window with the real UI services on a virtual clock, so that opening and
 * closing finish as the test passes time. One test covers both events that lead to endVote, with
 * the window open and closed. The other lets a player's name arrive after the vote it belongs to
 * has ended.
 */
import { expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { app } from '../../engine/app.ts';
import { setClock, VirtualClock } from '../../engine/clock.ts';
import { hub } from '../../hub.ts';
import '../../ui/common/forms.ts';
import { createUiServices } from '../../ui/uiServices.ts';
import '../forms.ts';

test.each([
  [
    'a vote on closing a friend room stops waiting for the player when the server reports its end',
    () => eventMananger.sendEvent(EventName.on_deal_hallmsg, Hall.closingVoteEnded.id, { state: 1 }),
  ],
  [
    'a vote on closing a friend room stops waiting for the player when they log in again',
    () => eventMananger.sendEvent(EventName.on_sys_login),
  ],
])('%s', async (_, endVote) => {
  Object.assign(hub, createUiServices(), {
    userManager: { getUserBaseInfo: async () => ({ name: '', head: '' }), getLocalUserData: () => ({}) },
  });
  setSession({ myUid: 7 });

  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiBfdismiss'))!;
  // The states are 0 for player 7, who is still undecided, and 1 for applicant 8, who has agreed.
  // The window thus waits for the local player.
  const vote = { time: 60, apply_uid: 8, room_user: [7, 8].map((uid) => ({ uid, state: uid - 7 })) };
  // Two separate values, because a closed window doesn't mean that the vote is over.
  const getState = () => [form.node.active, form.awaitsPlayer];

  form.reflushUI(vote);
  await time.pass(1000);
  expect(getState()).toEqual([true, true]);
  endVote();
  await time.pass(1000);
  expect(getState()).toEqual([false, false]);
  form.reflushUI(vote);
  // Hiding the window leaves the end time and the answer buttons as they are, so the player still
  // has to vote.
  form.hide();
  await time.pass(1000);
  expect(getState()).toEqual([false, true]);
  // With the window already closed, endVote only resets the end time. That takes effect at once,
  // so no time has to pass.
  endVote();
  expect(getState()).toEqual([false, false]);
  stop();
});

test('if a player has refused a vote on closing the room and their name loads late, the window of the next vote stays open', async () => {
  const replies: (() => void)[] = [];
  Object.assign(hub, createUiServices(), {
    userManager: {
      // Holds back each name until the test calls the stored function.
      getUserBaseInfo: () => new Promise((done) => replies.push(() => done({ name: '乙' }))),
      getLocalUserData: () => ({}),
      funcList: [],
    },
  });
  setSession({ myUid: 7 });

  const time = setClock(new VirtualClock());
  const stop = app.run();
  const form = (await hub.uiManager.getUiFrmPromise('uiBfdismiss'))!;
  const showVote = (state: number) => form.reflushUI({ time: 60, apply_uid: 7, room_user: [{ uid: 8, state }] });

  // The refusal starts closeAfterRefusal, which waits for the name. The window is then closed and
  // opened for a new vote, so the late name belongs to an earlier opening and must not hide it.
  showVote(2);
  form.endVote();
  showVote(0);
  for (const sendReply of replies) sendReply();
  await time.pass(1000);
  expect(form.node.active).toBe(true);
  stop();
});
