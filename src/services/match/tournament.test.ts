/*
 * Drives the client's match services against a hall server that the tests start themselves. All
 * tests share one server, one client and one player, so coins, enrolments, delays and the current
 * scene carry over from one test to the next. A test sends requests or ends a hand directly at the
 * hall's desk, then checks the effect in the client's events and global state or in the hall's own
 * records. The last two tests depend on their order: the reconnect test leaves the player seated,
 * and the one after it ends the hand at that desk.
 */
import { afterAll, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { findDesk } from '../../../localhall/Desk.ts';
import { HallServer } from '../../../localhall/HallServer.ts';
import { enrolmentDelays, enteredBy } from '../../../localhall/match/enrolment.ts';
import { matchDelays } from '../../../localhall/match/runningMatches.ts';
import { tournaments } from '../../../localhall/tables/tournaments.ts';
import { PatientClock } from '../../../testing/PatientClock.ts';
import { TestClient } from '../../../testing/testClient.ts';
import { waitFor } from '../../../testing/waitFor.ts';
import { eventMananger } from '../../core/events/EventMananger.ts';
import { EventName } from '../../core/events/EventName.ts';
import { DeskState } from '../../core/state/DeskState.ts';
import { globalData } from '../../core/state/GlobalData.ts';
import { Hall } from '../../core/wire/hallMessages.ts';
import { app } from '../../engine/app.ts';
import { clock, type Stop, setClock } from '../../engine/clock.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { request } from '../../net/request.ts';
import { createFriendsServices } from '../friends/friends.ts';
import { createPlayerServices } from '../player/player.ts';
import { createRooms } from '../rooms/rooms.ts';
import { enrol, notifyEnrolment } from './enrol.ts';
import { createMatchServices } from './matches.ts';

const TOURNAMENT = 1;
const TABLE_SCENE = 'gamemain_xzdd';
const scene = { fill: () => {} };

const hall = new HallServer();
const { matchService, matchManager } = createMatchServices();
let client: TestClient;
let stops: Stop[];

beforeAll(async () => {
  vi.spyOn(log, 'write').mockReturnValue();
  // These objects belong to the hall's modules and are changed in place. Nothing resets them
  // between tests, so a test that changes a delay changes it for the later ones too.
  Object.assign(matchDelays, { start: 100, seating: 100, desk: 50, scores: 0, result: 100, next: 100 });
  enrolmentDelays.pace = 10;
  await hall.start();
  app.registerScene('hall', scene);
  await app.showScene('hall');

  const player = createPlayerServices();
  const assetHelper: any = { getBundle: async () => ({}), load_res: async () => null };
  const services = { ...createFriendsServices(), ...createRooms(), ...player, assetHelper };

  // Each `wake` returns the function that undoes it. `afterAll` calls these before it stops the
  // client and the hall.
  stops = [player.userManager.wake(), matchManager.wake()];
  client = await TestClient.start(hall, { ...services, matchService, matchManager });
  Object.assign(hub.uiManager, { HideFrm: () => {} });
});
afterAll(async () => {
  for (const stop of stops) stop();
  client.stop();
  await hall.stop();
});

/**
 * Looks the player up in the hall on every call, so a check sees the server's present view and not
 * an earlier one.
 */
const place = () => hall.players.find(client.uid)!.place;

/** Makes the player win at their table. */
const win = () => findDesk(hall, globalData.deskID)!.endHand([10, 20, 30, 900]);

test('canceling the enrolment in a tournament gives the free entry back', async () => {
  const { match_entry_id: entry_id } = tournaments.find(({ free }) => free === 3)!.entry;
  const free = async () => (await request(Hall.getTournament, { entry_id }))!.match_entry_conf.free_num;
  const freeCounts = [await free()];
  // The count is read before the loop and after each step: 3 at first, 2 while the enrolment uses
  // a free entry, 3 again after leaving.
  for (const step of [Hall.enrolInTournament, Hall.leaveTournament]) {
    await request(step, { entry_id });
    freeCounts.push(await free());
  }

  expect(freeCounts).toEqual([3, 2, 3]);
});

test('a tournament runs from enrolment through two rounds to the result', async () => {
  const [tag] = (await matchService.getMatchList_new())!.match_tag_list!;
  const { templateinfo } = (await matchManager.getAllMatchListInfo(tag!))![0]!;
  expect(matchManager.isMatchCanEnroll(templateinfo)).toBe(true);

  // Start listening before enrolling, because these events can arrive while the response is still
  // awaited.
  const joined = client.nextEvent(EventName.MATCH_UPDATE_JOINUSERS);
  const seated = client.nextEvent(EventName.MATCH_MATE_SUSS);

  expect(await matchService.enrollMatchByMatchID(TOURNAMENT)).toMatchObject({ ret: 1 });
  expect(hub.userManager.getLocalUserData(client.uid).gold_bean).toBe(99_000);
  expect((await joined)[0][0].app_user_list).toContainEqual({ app_user_id: client.uid });
  await seated;
  expect(matchManager.getMyMatchName()).toBe(templateinfo.match_entry_conf.match_name);

  // All of these waits must exist before the hand ends. The seating event needs a second wait,
  // because `seated` was already fulfilled by the first round.
  const ranked = client.nextEvent(EventName.MATCH_SIMPLERANKINFO);
  const promoted = client.nextEvent(EventName.MATCH_WAIT_SHOW);
  const victory = client.nextEvent(EventName.MATCH_SHOWVICTORY);
  const roundStart = client.nextEvent(EventName.MATCH_LUNCI_START);
  const seatedAgain = client.nextEvent(EventName.MATCH_MATE_SUSS);

  // Longer than the victory message, which is shown for 2 s.
  matchDelays.seating = 2200;
  win();
  expect((await ranked)[0][0]).toMatchObject({ myRank: 1, playerNum: 8, myscore: 1900 });
  await Promise.all([promoted, victory, roundStart, seatedAgain]);
  expect(matchManager.isLastTurn()).toBe(true);

  const last = client.nextEvent(EventName.MATCH_LAST_ROUND);
  const over = client.nextEvent(EventName.MATCH_OVER);

  win();
  await Promise.all([last, over]);
  expect((await matchService.getMatchRecord())?.record).toMatchObject([{ rank: 1 }]);

  const [mail] = (await request(Hall.getMails, { page_info: { limit: 10, id: 0, asc: 0 } }))!.data;
  expect(mail).toMatchObject({ title: '比赛奖励', prop_state: 1 });
  // There was no table to show, so the player never left the hall.
  eventMananger.sendEvent(EventName.on_gamebf__closeroom);
  // The client's `matchID` and the hall's `match_entry_id` must both be back at 0, so that neither
  // side still counts the player as taking part.
  expect([app.scene.name, globalData.matchID, place().match_entry_id]).toEqual(['hall', 0, 0]);
});

test('a scheduled tournament admits players shortly before its start, and refunds the fee of those who haven’t entered it', async () => {
  // Set the clock to shortly before the next start, so that the test doesn't have to wait for it.
  const realClock = clock;
  // Rounds up to the next multiple of ten minutes. For example, 1,250,000 gives 3 × 600,000 =
  // 1,800,000, and the test's clock then begins at 1,797,500.
  const start = 600_000 * Math.ceil(realClock.now() / 600_000);

  // `clock` is a live import binding, so from here on it refers to the new clock. The real one had
  // to be saved before this call.
  setClock(new PatientClock(start - 2500));
  // Otherwise the jump in time would look like a connection that has gone silent.
  Object.assign(hub.msgHelper, { last_time: clock.now() });
  // Runs even if the test fails, so the later tests get the real clock back.
  onTestFinished(() => void setClock(realClock));
  enrolmentDelays.entry = 1200;

  const coins = () => hub.userManager.getLocalUserData(client.uid).gold_bean;
  const coinsBefore = coins();
  const [scheduled, other] = await Promise.all([6, 1].map((entry) => matchService.getMatchInfoByMatchID_new(entry)));

  expect(await enrol(scheduled!)).toBe(6);
  await notifyEnrolment(scheduled!, true);
  expect(await matchManager.enterMatch(scheduled!)).toMatchObject({ ret: 1 });
  // Once the player has entered, the hall refuses to let them leave. The enrolment and its fee
  // therefore remain for the steps below.
  expect(await matchService.exitMatchByMatchID(6)).toMatchObject({ ret: 0 });

  // Enrolling in another tournament needs a confirmation, because the first one starts soon.
  const second = enrol(other!);
  // `second` must not be awaited yet: it stays pending until the question is answered.
  await waitFor(() => expect(client.question?.message).toContain('即将开始'));
  client.question!.ok();
  // Both fees are paid at this point, 2000 together. Leaving tournament 1 and the cancelation of
  // tournament 6 bring the balance back to `coinsBefore`.
  expect([await second, coins()]).toEqual([1, coinsBefore - 2000]);
  await matchService.exitMatchByMatchID(1);

  // Makes the hall forget that the player has entered. Without any player, the tournament is canceled.
  enteredBy(hall).delete(client.uid);
  await waitFor(() => expect(client.question?.message).toContain('玩家不够'));
  expect(coins()).toBe(coinsBefore);
  client.question!.ok();
});

test('a player in a tournament returns to the table after a reconnect', async () => {
  app.registerScene(TABLE_SCENE, scene);
  // Replaces the 2200 that the two-round test has left behind.
  matchDelays.seating = 100;
  await matchService.enrollMatchByMatchID(TOURNAMENT);
  await client.nextEvent(EventName.MATCH_MATE_SUSS);
  // Wait for the scene as well, so that the connection drops while the player is really at the
  // table.
  await waitFor(() => expect(app.scene.name).toBe(TABLE_SCENE));

  const { matchID } = globalData;
  const reconnected = client.nextEvent(EventName.on_game_re_coonected);

  hall.dropConnection(client.uid);
  await reconnected;
  // `matchID` must have survived the reconnect, while `deskID` is compared with the desk where the
  // hall has the player now.
  expect([globalData.matchID, globalData.deskID]).toEqual([matchID, place().desk_id]);
});

test('a player who was disconnected when the tournament ended sees its result', async () => {
  const rewardShown = client.nextEvent(EventName.MATCH_SHOW_REWARD);
  matchDelays.result = 0;
  hall.dropConnection(client.uid);
  // The player has the last seat, as in `win`, so this hand costs them 900 and ends their
  // tournament while they are disconnected.
  findDesk(hall, globalData.deskID)!.endHand([300, 300, 300, -900]);
  await rewardShown;
  expect([place().match_entry_id, globalData.deskStateType]).toEqual([0, DeskState.over]);
});
