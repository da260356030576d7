/*
 * Runs leaveFriendsRoom against a fake hub that records questions, requests and the closing event
 * in the shared list `calls`. The fake dialog says yes at once, so each case follows the whole
 * path from the question to its consequence, and the order of the entries matters too. Every test
 * has to empty the list first, because the fakes and the listener stay in place between tests.
 */
import { expect, test } from 'vitest';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { leaveFriendsRoom, wouldEndRoom } from './leaving.ts';

let calls: string[] = [];
let awaitsVote = false;
/**
 * Methods without an entry in dialogMethods do nothing, so the code under test can set up the
 * dialog as it likes.
 */
const dialog: any = new Proxy({}, { get: (_, name) => dialogMethods[name as string] ?? (() => {}) });
const dialogMethods: Record<string, (value: any) => void> = {
  // The message has to be set before the listener for the expected order to hold, because setting
  // the listener runs the answer immediately.
  setMessage: (message: string) => calls.push(message),
  // Answers every question with yes.
  setOkClickListener: (ok: () => void) => ok(),
};
Object.assign(hub, {
  uiManager: {
    getUiFrm: (_: string, run: (form: any) => void) => run(dialog),
    get_loaded_ui: () => ({ awaitsPlayer: awaitsVote }),
  },
  stateRoomManger: { returnBFdata: () => ({ owner_id: 7 }) },
  stateRoomService: {
    // `push` returns the new length of the list, which is never 0 here. leaveRoom therefore takes
    // the request as successful and closes the room.
    leaveStateRoom: async () => calls.push('leaves'),
    dismissStateRoom: async ({ opt }: { opt: number }) => calls.push(`asks for the end ${opt}`),
  },
});
eventMananger.AddListener(EventName.on_gamebf__closeroom, () => calls.push('closed'));

const LEAVE = ['是否确定返回大厅？', 'leaves', 'closed'];
const END = ['是否确定解散房间并返回大厅？', 'asks for the end 0'];

test.each([
  [
    'an owner who leaves their friend room before the first hand closes it for everybody',
    { myUid: 7, bfStatus: 1, mySite: 0 },
    END,
  ],
  [
    'a player who isn’t the owner leaves a friend room before the first hand without closing it',
    { myUid: 8, bfStatus: 1, mySite: 1 },
    LEAVE,
  ],
  [
    'a player who leaves a friend room after the first hand has begun asks to close it',
    { myUid: 8, bfStatus: 2, mySite: 1 },
    END,
  ],
  ['a player without a seat leaves a friend room without closing it', { myUid: 8, bfStatus: 2, mySite: -1 }, LEAVE],
  [
    'after the last hand of a friend room, players leave without being asked to confirm',
    { myUid: 7, bfStatus: 3, mySite: 0 },
    ['closed'],
  ],
  ['a replay closes without a question', { myUid: 7, bfStatus: 0, mySite: 0, IsReplaying: true }, ['closed']],
])('%s', async (_, state, outcome) => {
  calls = [];
  setSession({ IsReplaying: false, ...state });
  // Compares references, not contents: only the rows that use the END constant itself are expected
  // to end the room.
  expect(wouldEndRoom()).toBe(outcome === END);
  leaveFriendsRoom();
  // leaveRoom sends the closing event only after awaiting the reply, so pending promise callbacks
  // must run before the list is compared.
  await Promise.resolve();
  await Promise.resolve();
  expect(calls).toEqual(outcome);
});

test('a player who leaves during a vote on closing the friend room sees the vote again', () => {
  calls = [];
  // The flag isn't reset, so tests that expect a question have to run before this one.
  awaitsVote = true;
  setSession({ IsReplaying: false, myUid: 8, bfStatus: 2, mySite: 1 });
  leaveFriendsRoom();
  expect(calls).toEqual(['asks for the end 0']);
});
