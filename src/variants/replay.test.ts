/*
 * Plays recorded hands back through a whole client and checks what the table shows during the
 * replay and after it. The first test plays real hands to their settlement, remembers the final
 * state, and opens the recording of the same desk to compare. The later ones replace the download
 * in `files.bytes`: with a recording built by `writeReplay`, so that they can choose each
 * operation, or in the last one with a failure. All share one client, so the table is left after
 * each test, and the tests restore their own mocks.
 */
import { afterAll, afterEach, beforeAll, expect, test, vi } from 'vitest';
import { WholeClient } from '../../testing/wholeClient.ts';
import { eventMananger } from '../core/events/EventMananger.ts';
import { EventName } from '../core/events/EventName.ts';
import { globalData } from '../core/state/GlobalData.ts';
import { tableClientOrNull, tableData } from '../core/state/openTable.ts';
import { files } from '../engine/assets/files.ts';
import { clock } from '../engine/clock.ts';
import { hub } from '../hub.ts';
import { toGlodGameReplay } from '../services/rooms/coinReplay.ts';
import { COVERED_FLAG, handOf } from '../table/board/Board.ts';
import { mjClientBase } from '../table/client/mjClientBase.ts';
import { mjDataBase } from '../table/client/mjDataBase.ts';
import { common } from '../table/protocol/common.ts';
import { writeReplay } from '../table/replay/replayFile.ts';
import { recordMessage } from '../table/replay/sentMessages.ts';
import type { WindowName } from '../ui/forms/Forms.ts';
import { messages as elements } from './flhs/messages.ts';
import { messages as guiyang } from './gyzj/messages.ts';
import { messages as changsha } from './hunancs/messages.ts';
import { plain as kawuxing } from './kawuxing/messages.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterEach(() => client.leaveTable());
afterAll(() => client.stop());

const isVisible = (name: WindowName) => hub.uiManager.getUIVisible(name);

/**
 * Returns true once the settlement is shown. To get there, also turns on auto-play and closes windows that delay the
 * settlement.
 */
function isOver(): boolean {
  // These steps are repeated whenever the condition is checked, since the windows and the offer
  // can turn up at any time during the hand. If there is no table or offer yet, the optional
  // chaining skips auto-play.
  hub.uiManager.HideFrm('uigameguidepop');
  if (isVisible('uigameBigHu')) hub.uiManager.get_loaded_ui('uigameBigHu')!.openSettlement();
  tableClientOrNull(mjClientBase)?.offer?.startAutoPlay();
  return isVisible('uiGamediss');
}

/**
 * Reduces the table to plain values that can be compared between the live hand and its replay.
 * Hands are sorted because the order in which tiles are held may differ, while discards keep their
 * order. Only the number of melds is compared. The default sort compares numbers as text, which
 * does no harm because both sides are sorted in the same way.
 */
function tableState() {
  const { seats, wall } = tableData(mjDataBase).board;
  const values = (tiles: { value: number }[]) => tiles.map(({ value }) => value);
  const rows = seats.map((seat) => [values(handOf(seat)).sort(), values(seat.discards), seat.melds.length]);
  return { rows, wall, scores: globalData.deskPlayers.map(({ score }) => score) };
}

// `shownId` is a message that the replay has to pass to the client on its way. Rows without it
// only compare the final state.
test.each<[hand: string, room: number, shownId?: number]>([
  ['a plain mahjong hand', 1011],
  ['a hand with star signs', 1071],
  ['a hand of two players', 2301],
  ['a hand with skin tiles (bonus tiles)', 2231],
  ['a hand with six tiles of each kind', 1201],
  ['a hand with flowers', 2211],
  ['a hand with tiles turned up after a kong', 1261],
  ['a hand with chickens (bonus tiles)', 1263, guiyang.CHICKEN_RESULT],
  ['a hand with a kong of dragons', 2121, common.CHAN],
  ['a hand with element cards', 2311, elements.CARDS_USED],
])('the replay of %s explains the payments, and ends with the same tiles and scores', async (_, room_id, shownId) => {
  void hub.deskManager.checkAndEnterGameByRoomId(room_id);
  await client.until('the settlement', isOver, 1500);

  // Both have to be read before the table is left: the state is taken from the open table, and the
  // desk ID is needed to find the recording.
  const [expected, desk_id] = [tableState(), globalData.deskID];
  await client.leaveTable();
  // The spy still calls the real method. It is set on the prototype, so it also covers the client
  // that the replay is about to create, and only after the live table has been left, so that just
  // calls from the replay are counted.
  const replay = vi.spyOn(mjClientBase.prototype, 'replay');
  // `end_time` is in whole seconds, while the clock counts milliseconds.
  toGlodGameReplay({ room_id, desk_id, end_time: Math.floor(clock.now() / 1000) });

  // The panel is looked up again at each check. Its pause button shows that the replay is running,
  // and its restart button that it has ended.
  const panel = () => hub.uiManager.get_loaded_ui('uibfPause');
  await client.until('the replay', () => isVisible('uibfPause') && panel()!.btn_pause.active);
  await client.until('its end', () => panel()!.btn_restart.active, 1500);
  expect(tableState()).toEqual(expected);
  if (shownId) expect(replay.mock.calls.map(([id]) => id)).toContain(shownId);
  expect(client.problems).toEqual([]);
  replay.mockRestore();
});

test('a replay shows at once what a concealed kong consists of, because all hands lie open', async () => {
  const tile = (paiVal: number, paiflg = 0) => ({ paiVal, paiflg, paiIndex: 0, paifrom: 1 });
  // Seat 1 is dealt four tiles of value 10 and the values 21 to 24. It then declares a kong in
  // which all four tiles are flagged as covered, and discards 21, 22 and 23.
  const operList = [
    { operCode: common.OPT_FA_PAI, pSite: 1, paiArr: [10, 10, 10, 10, 21, 22, 23, 24].map((value) => tile(value)) },
    { operCode: common.OPT_AGANG, pSite: 1, paiArr: [10, 10, 10, 10].map((value) => tile(value, COVERED_FLAG)) },
    ...[21, 22, 23].map((value) => ({ operCode: common.OPT_CHU_PAI, pSite: 1, paiArr: [tile(value)] })),
  ];
  const scores = [0, 0, 0, 0];
  const users = scores.map((_, site) => ({ uid: site + 1 }));
  const recording = writeReplay({ users, beginjifen: scores, endjifen: scores, operList, zhuangSite: 1 });
  // `Uint8Array.from` copies the recording, so that the buffer contains exactly its bytes.
  const download = vi.spyOn(files, 'bytes').mockResolvedValue(Uint8Array.from(recording).buffer);

  toGlodGameReplay({ room_id: 1011, desk_id: 1, end_time: 0 });
  const kong = () => tableClientOrNull(mjClientBase)?.board.seats[1]?.melds[0];
  // Until the replay has cleared the table, the previous hand is still on it.
  await client.until('the kong', () => isVisible('uibfPause') && !!kong(), 100);
  // The recording covers all four tiles, but the last one is expected to be open, which tells the
  // user the value of the kong.
  expect(kong()!.tiles.map(({ flag }) => flag)).toEqual([COVERED_FLAG, COVERED_FLAG, COVERED_FLAG, 0]);
  download.mockRestore();
});

test('a replay shows the horses (tiles drawn after a win), and leaves nothing of them behind', async () => {
  const tile = (paiVal: number) => ({ paiVal, paiflg: 0, paiIndex: 0, paifrom: 0 });
  const horses = { maima_data: [{ paiVal: 10, iszhongma: 1 }, { paiVal: 11 }], maima_site: 1 };
  const operList = [
    { operCode: common.OPT_FA_PAI, pSite: 1, paiArr: [10, 11, 12, 13].map(tile) },
    // Other servers may record the horses in another way, which is ignored.
    { operCode: kawuxing.HORSES, pSite: 1, paiArr: [10, 11].map(tile) },
    recordMessage(kawuxing, kawuxing.HORSES, horses),
  ];
  const scores = [0, 0, 0];
  const users = scores.map((_, site) => ({ uid: site + 1 }));
  const recording = writeReplay({ users, beginjifen: scores, endjifen: scores, operList });
  const download = vi.spyOn(files, 'bytes').mockResolvedValue(Uint8Array.from(recording).buffer);
  const areHorsesShown = () => isVisible('uigameshiykwxmaima');
  // Used twice, so the mocked download has to stay in place until the end of the test.
  const openReplay = async () => {
    toGlodGameReplay({ room_id: 1201, desk_id: 1, end_time: 0 });
    await client.until('the horses', areHorsesShown, 100);
  };

  await openReplay();
  expect(hub.uiManager.get_loaded_ui('uigameshiykwxmaima')!.box.children).toHaveLength(2);
  // A paused replay still finishes what it is showing, but not the hand.
  const panel = hub.uiManager.get_loaded_ui('uibfPause')!;
  panel.SetState(true);
  await client.time.pass(5000);
  expect([areHorsesShown(), panel.btn_restart.active]).toEqual([false, false]);
  // The end is reached only after the replay goes on, which shows that it was the pause that held
  // it back.
  panel.SetState(false);
  await client.until('the end of the replay', () => panel.btn_restart.active);

  // The second replay is left while the horses are still on the screen, unlike the first, where
  // they had disappeared by themselves.
  await client.leaveTable();
  await openReplay();
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.until('the hall', () => hub.scenceManager.isInHall());
  // The server of the next table must not be told that the player has seen the horses.
  const send = vi.spyOn(hub.msgHelper, 'sendMsg');
  // The spy is already in place here, so it sees whatever is sent from the moment the player
  // enters the next table.
  void hub.deskManager.checkAndEnterGameByRoomId(1201);
  await client.time.pass(10_000);
  expect(areHorsesShown()).toBe(false);
  expect(send.mock.calls.map(([, , message]) => message.GetFuncID())).not.toContain(kawuxing.HORSES);
  expect(client.problems).toEqual([]);
  send.mockRestore();
  download.mockRestore();
});

test('the multipliers for a win before the first discard disappear before the replay goes on', async () => {
  const tile = (paiVal: number) => ({ paiVal, paiflg: 0, paiIndex: 0, paifrom: 0 });
  const win = { site: 1, touz0: 1, touz1: 2, PlayerNum: [0, 1, 0, 0], extradata: ',六六顺,,' };
  const operList = [
    { operCode: common.OPT_FA_PAI, pSite: 1, paiArr: [10, 11, 12, 13].map(tile) },
    recordMessage(changsha, changsha.EARLY_WIN, win),
    { operCode: common.OPT_CHU_PAI, pSite: 1, paiArr: [tile(10)] },
  ];
  const scores = [0, 0, 0, 0];
  const users = scores.map((_, site) => ({ uid: site + 1 }));
  const recording = writeReplay({ users, beginjifen: scores, endjifen: scores, operList });
  const download = vi.spyOn(files, 'bytes').mockResolvedValue(Uint8Array.from(recording).buffer);

  toGlodGameReplay({ room_id: 1261, desk_id: 1, end_time: 0 });
  await client.until('the multipliers', () => isVisible('uihunancsfirstzhuoniao'), 100);
  // The wait ends as soon as the discard is on the table, so the window must have closed by then
  // and not just at some later time.
  await client.until('the discard', () => tableData(mjDataBase).board.seats[1]!.discards.length > 0, 100);
  expect(isVisible('uihunancsfirstzhuoniao')).toBe(false);
  download.mockRestore();
});

test('a replay names a penalty next to the player who pays it, even if the recording adds details', async () => {
  const scores = [0, 1, -1, 0];
  const users = scores.map((_, site) => ({ uid: site + 1 }));
  const balances = scores.map(() => 100);
  const operList = [
    { operCode: common.OPT_FA_PAI, pSite: 0, paiArr: [{ paiVal: 10, paiflg: 0, paiIndex: 0, paifrom: 0 }] },
    { operCode: common.OPT_RESULT, pSite: 0, scores },
  ];
  // The part after the colon is the added detail. Site 2 is also the one with a score of -1, and
  // its sign is expected at view 2.
  const huTexts = [{ site: 2, text: '查大叫:1倍' }];
  const recording = writeReplay({ users, beginjifen: balances, endjifen: balances, operList, overType: 2, huTexts });
  const download = vi.spyOn(files, 'bytes').mockResolvedValue(Uint8Array.from(recording).buffer);

  toGlodGameReplay({ room_id: 1011, desk_id: 1, end_time: 0 });
  // Until the main window is loaded, no view counts as having a sign, so the list is empty and the
  // wait goes on.
  const seatsWithSign = () => {
    const main = hub.uiManager.get_loaded_ui('UiGameMain');
    return [0, 1, 2, 3].filter((view) => main?.announcementNodeOf(view).child('sign'));
  };
  await client.until('the penalty', () => seatsWithSign().length > 0, 100);
  expect(seatsWithSign()).toEqual([2]);
  download.mockRestore();
});

/** Opens a replay, and leaves it after this many milliseconds. */
async function leaveReplayAfter(ms: number): Promise<void> {
  toGlodGameReplay({ room_id: 1011, desk_id: 1, end_time: 0 });
  // The time counts from when the table appears, not from when the replay is requested.
  await client.until('the table', () => hub.scenceManager.isInGamesceen());
  await client.time.pass(ms);
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  await client.until('the hall', () => hub.scenceManager.isInHall());
}

test('a player who leaves a replay while its players are being loaded sees nothing of it in the hall', async () => {
  const scores = [0, 0, 0, 0];
  const users = scores.map((_, site) => ({ uid: site + 1 }));
  const recording = writeReplay({ users, beginjifen: scores, endjifen: scores });
  const download = vi.spyOn(files, 'bytes').mockResolvedValue(Uint8Array.from(recording).buffer);
  // Each lookup of a player takes 5000 ms. One that is pending when the player leaves is answered
  // within the 6000 ms that the test then spends in the hall, which is when a late answer could
  // open the window.
  const loadPlayer = vi.spyOn(hub.userManager, 'getUserBaseInfo').mockImplementation(async () => {
    await new Promise<void>((done) => clock.after(5000, done));
    return { head: '', name: '' } as never;
  });

  await leaveReplayAfter(1000);
  await client.time.pass(6000);
  expect(isVisible('UiGameUser')).toBe(false);
  download.mockRestore();
  loadPlayer.mockRestore();
});

test('a player who leaves a replay that doesn’t load can play elsewhere', async () => {
  // The download fails only after 10,000 ms. The player leaves 4000 ms after the table appears, so
  // the error can arrive when they are already at the next table. The last wait is long enough for
  // that, and the player must still be at the table afterwards.
  const download = vi.spyOn(files, 'bytes').mockImplementation(async () => {
    await new Promise<void>((done) => clock.after(10_000, done));
    throw new Error('timeout');
  });

  await leaveReplayAfter(4000);
  void hub.deskManager.checkAndEnterGameByRoomId(1011);
  await client.until('the next table', () => hub.scenceManager.isInGamesceen());
  await client.time.pass(10_000);
  expect(hub.scenceManager.isInGamesceen()).toBe(true);
  download.mockRestore();
});
