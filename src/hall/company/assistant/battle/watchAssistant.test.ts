/*
 * Plays whole hands with the real client against a local hall, to check what a player sees while
 * watching an assistant. Time moves on when a test passes it, so requests are started first and
 * awaited after some time has passed. The tests share one client and run in order: each later
 * dispatch needs the previous one to be over and collected, and the last test starts at the table
 * where the one before it stopped. Expected values are read straight from the hall's own desks and
 * dispatches.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { companionOf } from '../../../../../localhall/assistants/assistants.ts';
import { dispatchTiming } from '../../../../../localhall/assistants/dispatches.ts';
import { findDesk } from '../../../../../localhall/Desk.ts';
import type { MahjongDesk } from '../../../../../localhall/mahjong/MahjongDesk.ts';
import { WholeClient } from '../../../../../testing/wholeClient.ts';
import { letNobodyWin } from '../../../../../testing/wins.ts';
import { userHelper } from '../../../../core/records/UserHelper.ts';
import { globalData } from '../../../../core/state/GlobalData.ts';
import { tableClient, tableData } from '../../../../core/state/openTable.ts';
import { sleep } from '../../../../core/timers/sleep.ts';
import { hub } from '../../../../hub.ts';
import { userService } from '../../../../services/player/UserService.ts';
import { handOf, isHandOpen, type SeatTiles, tileOf } from '../../../../table/board/Board.ts';
import { mjClientBase } from '../../../../table/client/mjClientBase.ts';
import type { mjDataBase } from '../../../../table/client/mjDataBase.ts';
import { flowData } from '../../../../table/flow/flowData.ts';
import { UIEventListener } from '../../../../ui/click/UIEventListener.ts';
import { assistantService } from '../service/assistantService.ts';
import { watchAssistant } from './watchAssistant.ts';

const client = new WholeClient();
const { time, hall } = client;
/**
 * Looked up anew at each call, because the player's id isn't known before the client has started.
 */
const player = () => hall.players.find(globalData.myUid)!;
/**
 * Works only after assistant 1 has been sent out.
 */
const dispatch = () => companionOf(player(), 1)!.dispatch!;
/**
 * Gives undefined while no table is loaded, so that it can be polled. When the player watches,
 * this is the assistant's seat.
 */
const ownSeat = () => (globalData.gameData as mjDataBase)?.board?.seats[globalData.mySite];

beforeAll(async () => {
  // With a single hand, the dispatch is over when the watched hand ends, and the report covers
  // exactly that hand.
  Object.assign(dispatchTiming, { hands: 1 });
  await client.start();
  // Marks the tutorials as done, so that none of them opens over the window.
  userHelper.assistant_guide_new = '{"0":1,"1":1,"2":1,"3":1}';
});
afterAll(() => client.stop());

/**
 * Fetches the assistant's record and then lets it age by `seconds` before it is used, so that she
 * can move to another desk in between. The extra 500 milliseconds are for the reply.
 */
async function openTable(seconds = 0): Promise<void> {
  const response = assistantService.getAssistantInfo({ a_type: 0, assistant_id: 1 });
  await time.pass(500 + 1000 * seconds);
  // Not awaited, because it sends further requests, which need the time that the caller passes
  // next.
  void watchAssistant((await response)!.assistant_arr[0]!);
}

async function watchTable(seconds = 0): Promise<void> {
  await openTable(seconds);
  await client.until('her tiles', () => ownSeat()?.hand.length, 90);
}

/**
 * Needs an open table. It returns when the assistants' window is shown again, from where the next
 * table can be opened.
 */
async function leaveTable(): Promise<void> {
  hub.uiManager.get_loaded_ui('UiGameMain')!.btnLeave.component(UIEventListener)!.click();
  await client.seen('UiAssistantMain');
}

test('the player can watch an assistant’s hand to its end, and the report on her games then contains the real result of that hand', async () => {
  void assistantService.setBattleStart({ assistant_id: 1, score: 5000, room_ids: [1011] });
  await time.pass(10_000);
  await watchTable();
  // A tile whose face the client doesn't know has no positive value, so this proves that her hand
  // is shown open.
  expect(ownSeat()!.hand.every(({ value }) => value > 0)).toBe(true);
  // Leave the table for a moment.
  await leaveTable();
  // The hall must have freed the player from the desk, or watching again would be refused.
  expect(player().place.desk_id).toBe(0);
  await watchTable();
  // This asks the hall's desk, not the client, which may still be showing the last moves.
  await client.until('the last tile', () => !findDesk(hall, player().place.desk_id)!.isPlaying, 900);
  // Request the table again, as after a reload. The hand is over, so the player returns to the hall.
  tableClient(mjClientBase).requestFullTable();
  await client.until('the end', () => hub.scenceManager.isInHall(), 5);
  // The player has left the desk, and the dispatch, which had one hand, is ready to be reported.
  expect([player().place.desk_id, hub.assistantManager.canGetResult]).toEqual([0, true]);

  const report = assistantService.getBattleReport({ assistant_id: 1 });
  await time.pass(500);
  // The amount comes from the hall's own entry for the hand, so a result made up without regard to
  // the watched game would fail here.
  expect(await report).toMatchObject({ game_nums: 1, gold_nums: dispatch().hands[0]!.gold_num });
  expect(client.problems).toEqual([]);
});

test('the player sees what everybody wins and pays in the watched hand, and the new balances', async () => {
  // Collects the finished dispatch of the previous test, so that she can be sent out again.
  void assistantService.openGift({ assistant_id: 1, busness_type: 0 });
  await time.pass(500);
  // Not the stake of the hand that the player has watched before, so that an outdated balance is noticed.
  void assistantService.setBattleStart({ assistant_id: 1, score: 4000, room_ids: [1041] });
  await time.pass(10_000);
  await watchTable();

  // A function, because the balances are compared before and after a payment.
  const balances = () => globalData.deskPlayers.map(({ score }) => score);
  const balancesBefore = balances();
  // She sits down with her stake, not with the player's own balance.
  expect(balancesBefore[globalData.mySite]).toBe(4000);
  // The details are grouped in nested lists. Flattened, they have a length above 0 as soon as one
  // payment has arrived.
  await client.until('a payment', () => tableData(flowData).Score_details.flat().length, 900);
  await time.pass(5000);
  expect(balances()).not.toEqual(balancesBefore);

  await client.until('the last tile', () => !findDesk(hall, player().place.desk_id)!.isPlaying, 900);
  // The last payment is shown with a delay.
  await time.pass(3000);
  const [assistant] = globalData.deskPlayers;
  const profile = userService.getUserBaseInfo({ target_user_id: assistant!.uid });
  await time.pass(500);
  // The balance at the table must agree with the one the hall gives in her profile, or the client
  // has missed or repeated a payment.
  expect((await profile)!.gold_bean).toBe(assistant!.score);
  await client.until('the end', () => hub.scenceManager.isInHall(), 900);
  expect(client.problems).toEqual([]);
});

test('a hand that another player has revealed is still visible after the table has been restored', async () => {
  void assistantService.openGift({ assistant_id: 1, busness_type: 0 });
  await time.pass(500);
  void assistantService.setBattleStart({ assistant_id: 1, score: 5000, room_ids: [1061] });
  await time.pass(10_000);
  await watchTable();

  const { hand } = findDesk(hall, player().place.desk_id)!.game as MahjongDesk;
  // The hand is revealed in the hall's copy of the table alone. The client gets no message about
  // it and can learn of it only from the full table requested below.
  const revealedSeat = hand.board.seats[1]!;
  revealedSeat.declared = 0;
  for (const tile of handOf(revealedSeat)) tile.facing = 'up';
  tableClient(mjClientBase).requestFullTable();

  const shownSeats = () => tableClient(mjClientBase).board.seats;
  await client.until('the revealed hand', () => isHandOpen(shownSeats()[1]!));
  const isVisible = (seat: SeatTiles) => handOf(seat).every(({ value }) => value > 0);
  // Seat 0 is the watched assistant and seat 1 the revealed hand. The other two must stay hidden
  // after the restore.
  expect(shownSeats().map(isVisible)).toEqual([true, true, false, false]);
  // Plays the hand out, so that the next test starts from the hall with a finished dispatch.
  await client.until('the end', () => hub.scenceManager.isInHall(), 900);
});

test('the player still sees what the assistant can choose from after the table has been restored', async () => {
  void assistantService.openGift({ assistant_id: 1, busness_type: 0 });
  await time.pass(500);
  void assistantService.setBattleStart({ assistant_id: 1, score: 5000, room_ids: [1001] });
  await time.pass(10_000);
  await watchTable();
  const game = findDesk(hall, player().place.desk_id)!.game as any;

  // With pairs of one suit, and without a winner, the assistant can soon claim a tile.
  letNobodyWin();
  const ownTiles = handOf(game.hand.board.seats[globalData.mySite]);
  // Two neighbouring tiles get the same rank: indexes 0 and 1 become rank 1, 2 and 3 rank 2, and a
  // thirteenth tile at index 12 is a lone 7.
  for (const [index, tile] of ownTiles.entries()) tile.value = tileOf(1, 1 + Math.floor(index / 2));

  const isOffering = () => hub.uiManager.getUIVisible('UiGameOper');
  // Both sides must agree: the client shows the options, and the hall still waits for an answer
  // from this seat.
  await client.until('the options', () => isOffering() && game.questions.at(globalData.mySite), 200);
  // Nobody answers meanwhile.
  vi.spyOn(game, 'answerFor').mockImplementation(() => {});
  tableClient(mjClientBase).requestFullTable();
  await time.pass(3000);
  expect(isOffering()).toBe(true);

  vi.restoreAllMocks();
  // A timer that ran out while answers were blocked has led to nothing, so the timers are started
  // again. Otherwise the hand might never go on.
  for (const seat of [0, 1, 2, 3]) game.questions.restartTimer(seat);
  await client.until('the end', () => hub.scenceManager.isInHall(), 900);
});

test('watching just after the next hand has begun shows that hand', async () => {
  // A second hand is needed for her to move on to.
  Object.assign(dispatchTiming, { hands: 2 });
  void assistantService.openGift({ assistant_id: 1, busness_type: 0 });
  await time.pass(500);
  void assistantService.setBattleStart({ assistant_id: 1, score: 5000, room_ids: [1011] });
  await time.pass(10_000);
  // The record is as old as one hand takes, so it still names the desk of the first hand when the
  // player asks to watch.
  await watchTable(dispatchTiming.hand);
  // The second hand was watched, the first wasn't. The double negation turns a missing mark into
  // false.
  expect(dispatch().hands.map(({ isSeen }) => !!isSeen)).toEqual([false, true]);
});

test('a player who stops watching while the assistants are being loaded doesn’t see their seats in the hall', async () => {
  await leaveTable();
  // Taken before the spy replaces it, or the slow version would call itself. Taken off its object,
  // it needs `apply` to get its `this` back.
  const { getUserBaseInfo } = hub.userManager;
  const load = vi.spyOn(hub.userManager, 'getUserBaseInfo').mockImplementation(async (...query) => {
    await sleep(3000);
    return getUserBaseInfo.apply(hub.userManager, query);
  });

  await openTable();
  // The player must leave after the profiles were requested and before they arrive, so both the
  // requests and the open table are awaited.
  await client.until('the requests', () => load.mock.calls.length && hub.scenceManager.isInGamesceen());
  await time.pass(500);
  await leaveTable();
  // Longer than the 3 seconds that each profile takes, so the late replies come in while the
  // player is back in the hall.
  await time.pass(5000);
  hub.uiManager.HideFrm('UiAssistantMain');
  await time.pass(1000);
  expect(hub.uiManager.getUIVisible('UiGameUser')).toBe(false);
  load.mockRestore();
});
