/*
 * Runs the whole client against a simulated hall and checks what a tournament player sees through
 * reloads, lost connections and slow replies. All tests share one client, and their order matters.
 * The first two each join a tournament and leave its table again. The third joins another one and
 * stays, and the tests after it continue from there until the last one leaves the table.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { findDesk } from '../../../localhall/Desk.ts';
import type { BloodDesk } from '../../../localhall/mahjong/BloodDesk.ts';
import { MahjongDesk } from '../../../localhall/mahjong/MahjongDesk.ts';
import { matchDelays } from '../../../localhall/match/runningMatches.ts';
import { tournaments } from '../../../localhall/tables/tournaments.ts';
import { advanceUntilDone } from '../../../testing/friendsRoom.ts';
import { WholeClient } from '../../../testing/wholeClient.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { tableData, tableDataOrNull } from '../../core/state/openTable.ts';
import { sleep } from '../../core/timers/sleep.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { setSession } from '../../demo/setSession.ts';
import { hub } from '../../hub.ts';
import { mjDataBase } from '../client/mjDataBase.ts';
import { Opt_Enum_MJ } from '../protocol/codes.ts';

const client = new WholeClient();
beforeAll(() => client.start());
afterAll(() => client.stop());

test('a player whose tournament ends while they reload the page sees its result', async () => {
  // With a single round, the tournament can end with the hand that the test ends below.
  const { match_entry_id } = tournaments.find(({ turns }) => turns.length === 1)!.entry;
  await advanceUntilDone(client, hub.matchService.enrollMatchByMatchID(match_entry_id));
  await client.until('a desk', () => globalData.deskID > 0);
  const desk = findDesk(client.hall, globalData.deskID)!;

  // The delays are changed in place because the simulated hall reads this same object. The copy
  // keeps the old values for the tests that follow.
  const delays = { ...matchDelays };
  Object.assign(matchDelays, { scores: 0, result: 0 });
  // The reload isn't awaited yet, so that the hand can end while the loading screen is still
  // visible.
  const reloaded = client.reload();
  await client.seen('UiHallLoading');
  desk.endHand([30, 20, 10, -60]);
  await reloaded;
  // The scores are given by seat, and the test doesn't look up the player's seat. Either window
  // can therefore be the right one, depending on the rank.
  const resultWindows = ['MatchMyRewardWindow', 'MatchMyRewardWindow_new'] as const;
  expect(resultWindows.some((name) => hub.uiManager.getUIVisible(name))).toBe(true);

  Object.assign(matchDelays, delays);
  await client.leaveTable();
});

test('the players at a tournament table appear with their points, even on a slow connection', async () => {
  const { handlers } = client.hall;
  const { getRunningTournament: sendMatch } = handlers;
  handlers.getRunningTournament = async (call: Parameters<NonNullable<typeof sendMatch>>[0]) => {
    await sleep(1500);
    return sendMatch!(call);
  };

  const { match_entry_id } = tournaments.find(({ turns }) => turns.length === 1)!.entry;
  await advanceUntilDone(client, hub.matchService.enrollMatchByMatchID(match_entry_id));
  await client.seen('UiGameUser');
  // Nothing is awaited after the window has appeared, so the points must already be there at that
  // moment, although the reply takes 1.5 seconds.
  expect(globalData.deskPlayers.map(({ score }) => score)).toEqual([1000, 1000, 1000, 1000]);

  handlers.getRunningTournament = sendMatch;
  findDesk(client.hall, globalData.deskID)!.endHand([30, 20, 10, -60]);
  await client.time.pass(20_000);
  await client.leaveTable();
});

test('a tournament table has its own music, starts without waiting for a disconnected player, and shows payments while the hand continues', async () => {
  expect(await advanceUntilDone(client, hub.matchService.enrollMatchByMatchID(1))).toMatchObject({ ret: 1 });
  await client.until('the table', () => hub.scenceManager.isInGamesceen());
  await client.time.pass(1000);
  expect(hub.AudioHelper.Self!.audioBGM.clip!.name).toBe('bg_match');
  client.line.cut();
  await client.until('a desk', () => globalData.deskID > 0);

  const startTime = client.time.now();
  await client.until('the first hand', () => tableData(mjDataBase).currJu === 1);
  expect(client.time.now() - startTime).toBeLessThan(5000);

  const { players, game } = findDesk(client.hall, globalData.deskID)!;
  const { hand } = game as unknown as BloodDesk;
  const own = players.indexOf(globalData.myUid);
  // The payments add up to zero. If the player sits at seat 1, the scores are [-1, 3, -1, -1].
  const scores = players.map((_, seat) => (seat === own ? 3 : -1));

  // The payment is added to the hand directly, without a move that would lead to it. The check of
  // `outcome` below confirms that the hand hasn't ended.
  hand.payments.push({ scores, code: Opt_Enum_MJ.OPT_HU, to: own, names: ['平胡'], times: 1 });
  await client.seen('uigamescore');
  expect(hand.outcome).toBeNull();
  // A client that reconnects requests the scores.
  expect(await advanceUntilDone(client, hub.matchManager.getMatchUserFen(globalData.matchID, globalData.myUid))).toBe(
    1003,
  );

  // The server may omit the score of a player who has no points left.
  const loser = players.find((uid) => uid !== globalData.myUid)!;
  // The message has a `score_change` but no `score`. The loser had 1000 − 1 = 999 points, and must
  // end up with 0 and not with 999 − 100 = 899.
  client.hall.push(globalData.myUid, Hall.tournamentPointsChanged, {
    players: [{ user_id: loser, score_change: -100 } as any],
  });

  await client.time.pass(100);
  expect(globalData.getPlayerByUID(loser)!.score).toBe(0);

  // When a desk closes after its last hand, the tournament assigns the next desk, so the client must not look for one.
  setSession({ deskStateType: DeskState.over });
  client.hall.push(globalData.myUid, Hall.deskClosed, { desk_id: globalData.deskID });
  await client.time.pass(100);
  expect(globalData.deskStateType).toBe(DeskState.over);
  // The next tests continue at this table, so the state is set back by hand.
  setSession({ deskStateType: DeskState.playing });
});

test('after a reload, the seats at a tournament table show points and not coins, even if the server sends only the state of the table', async () => {
  // Replacing the method on the prototype also affects the desk that already exists. The client
  // then has to seat the players from the state of the table alone.
  const seating = vi.spyOn(MahjongDesk.prototype as any, 'sendSeats').mockReturnValue(undefined);
  await client.reload();
  await client.until('the players', () => globalData.deskPlayers.length > 0, 60);
  await client.time.pass(1000);
  seating.mockRestore();

  const desk = findDesk(client.hall, globalData.deskID)!;
  // A payment changes the points only after it has been shown.
  const haveAllPoints = () =>
    globalData.deskPlayers.every(({ uid, score }) => score === 1000 + desk.unsettledAmount(uid));
  await client.until('the points', haveAllPoints, 20);
});

test('a tournament player who was offline when their next table started sees its hand, not the waiting screen', async () => {
  const desk = findDesk(client.hall, globalData.deskID)!;
  // The amounts add up to zero at a table of four: 900 − 3 × 300.
  desk.endHand(desk.players.map((uid) => (uid === globalData.myUid ? 900 : -300)));

  const waitingWindow = () => hub.uiManager.get_loaded_ui('MatchGameRoundInfoDialog');
  await client.until('the wait', () => !!waitingWindow()?.node.active && waitingWindow()!.node6.active, 90);

  // Asks the hall and not the client, because the client is offline while its next desk is
  // assigned.
  const nextDesk = () => client.hall.players.find(globalData.myUid)!.place.desk_id;
  // Stay offline for 30 seconds after the next table has opened, because the other players start without waiting.
  for (let ms = 0; ms < 30_000; ms += nextDesk() ? 10 : 0) {
    // Cutting the line again after every 10 ms keeps a reconnect from lasting. `ms` stays at 0 as
    // long as the hall has no desk for the player, and then grows by 10 with each pass.
    client.line.cut();
    await client.time.pass(10);
  }

  await client.until('the return to the table', () => globalData.deskID === nextDesk());
  await client.time.pass(3000);
  expect(waitingWindow()!.node.active).toBe(false);
});

test('a tournament player whose connection drops again during a reconnect stays at the table', async () => {
  const { handlers } = client.hall;
  const { getCurrentTournament: sendPlace } = handlers;
  let requestCount = 0;
  handlers.getCurrentTournament = (call) => {
    requestCount++;
    // The first request is made by the login, the second one by the table.
    if (requestCount === 2) client.line.cut();
    return sendPlace!(call);
  };

  client.line.cut();
  let hasLeftTable = false;
  await client.until('the second reconnect', () => {
    // This is checked on each poll, and `||=` remembers a departure even if the player is back at
    // the table by the end.
    hasLeftTable ||= !hub.scenceManager.isInGamesceen();
    // Each login leads to two requests. The line is cut at the second one, so the fourth belongs
    // to the table after the second reconnect.
    return requestCount === 4;
  });
  handlers.getCurrentTournament = sendPlace;
  expect(hasLeftTable).toBe(false);
});

test('after a reconnect over a slow connection, a tournament’s table is restored completely before the next move is shown', async () => {
  // Gives 0 if no table is open or its board isn't there yet, which is why the condition below
  // also excludes 0.
  const wall = () => tableDataOrNull(mjDataBase)?.board?.wall ?? 0;
  await client.until('a hand in full swing', () => wall() > 0 && wall() < 50, 90);

  const { getCurrentTournament: sendPlace } = client.hall.handlers;
  client.hall.handlers.getCurrentTournament = async (call) => {
    await sleep(4000);
    return sendPlace!(call);
  };

  void hub.scenceManager.enter_hall();
  await client.until('the hall', () => !hub.scenceManager.isInGamesceen());
  client.line.cut();
  await client.until('the table', () => hub.scenceManager.isInGamesceen());
  // Longer than the 4 seconds by which the reply is delayed, so the table has been restored when
  // the problems are checked.
  await client.time.pass(8000);
  expect(client.problems).toEqual([]);
  await client.leaveTable();
});
