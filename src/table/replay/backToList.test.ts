/*
 * Runs the whole client and checks that leaving a replay leads back to the window it was started
 * from. Each test opens such a window with made-up data for one hand, taps its replay button,
 * waits for the table and then the hall, and expects the window again without opening it itself.
 * The tests share one client, so what one leaves behind is still there for the next.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import type { Node } from '../../engine/Node.ts';
import { hub } from '../../hub.ts';
import { UIEventListener } from '../../ui/click/UIEventListener.ts';
import { openForm } from '../../ui/forms/showForm.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

/** Taps the replay button of the first hand. The replay ends at once, because the hall has no recording of this hand. */
async function replayHand(list: Node, buttonName: string): Promise<void> {
  // Searches anew on each call, because the button may not exist yet when the waiting starts.
  // Buttons in hidden parts of the window don't count.
  const findButton = () =>
    list.componentsBelow(UIEventListener).find(({ node }) => node.name === buttonName && node.activeInTree);
  await client.until('a hand', findButton);
  findButton()!.click();
  // The table must be seen first: the window was opened outside it, so waiting for the hall alone
  // could succeed before the replay has even started.
  await client.until('the table', () => hub.scenceManager.isInGamesceen());
  await client.until('the hall', () => hub.scenceManager.isInHall());
}

test('a player who leaves the replay of a hand in a coin room sees the list of hands again', async () => {
  const hand = { room_id: 1011, desk_id: 1, end_time: 1_800_000_000, result: 1, score: 100, consume_type: 2 };
  // The list gets its only hand from this replaced call. `as never` lets the shortened record pass
  // the type check.
  vi.spyOn(hub.goldRecordService, 'getFightHistory').mockResolvedValue({ ret: 1, game_record_list: [hand] } as never);

  const profile = (await openForm('UiUserHome', { uid: globalData.myUid, subpage_index: 3 }))!;
  await replayHand(profile.node, 'btn_play@');
  await client.seen('UiUserHome');
  expect(hub.uiManager.get_loaded_ui('UiUserHome')!.cur_subpage_index).toBe(3);
});

test('a player who leaves the replay of a hand in a friend room sees the hands of this room again', async () => {
  const room = { game_id: 4041, end_time: 1_800_000_000, play_type: 1, max_jushu: 1, jushu: 1, bf_pwd: 123_456 };
  const user_list = [globalData.myUid, 7, 8, 9].map((user_id) => ({ user_id, score: 0 }));
  const record = { ...room, owner_id: 7, desk_id: 1, user_list, score_list: [{ score: [0, 0, 0, 0] }] };

  const detail = (await openForm('UiBfRecordDetail', record))!;
  await replayHand(detail.node, 'play@');
  await client.seen('UiBfRecordDetail');
  // The test opened only the detail window, so these two must have been opened on the way back.
  const isOpen = (name: 'UiBfMain' | 'UiBfRecord') => hub.uiManager.getUIVisible(name);
  expect([isOpen('UiBfMain'), isOpen('UiBfRecord')]).toEqual([true, true]);
});

test('a player who leaves the replay of a hand that a streamer has shared sees the streamer’s club again', async () => {
  // The hand is nested as JSON text within the log entry, not as an object.
  const data = JSON.stringify({ type: 1, roomid: 1011, deskid: 1, endTime: 1_800_000_000 });
  const hand = { log_id: 1, data, title_id: 1, create_time: 1_800_000_000, help_num: 0, is_help: 0 };
  const club = { id: 1, type: 0, begin_time: 0, end_time: 0 };

  const info = (await openForm('uiAnchorFansClubInfo', { user_num: 1, logs: [hand] }, club))!;
  await replayHand(info.node, 'btn_play@');
  await client.seen('uiAnchorFansClubInfo');
});
