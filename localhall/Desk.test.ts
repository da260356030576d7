/*
 * Runs desks on a real hall server with one connected client, and replaces the game at the table
 * with a tiny one that records what it is given. The client's requests travel to the desk, while
 * the hall's push messages are collected for the tests to wait on. The first two tests share the
 * hall and its player, whose coins carry over from one to the other. The last test needs no
 * connection and builds its own desk on a fake hall.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { eventMananger } from '../src/core/events/EventMananger.ts';
import { EventName } from '../src/core/events/EventName.ts';
import type { HallMessage } from '../src/core/wire/defineMessages.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { MessageEmpty } from '../src/core/wire/messages.ts';
import { setSession } from '../src/demo/setSession.ts';
import { log } from '../src/engine/log.ts';
import { hub } from '../src/hub.ts';
import { createRequest } from '../src/net/hall/hallBase.ts';
import { request } from '../src/net/request.ts';
import { common } from '../src/table/protocol/common.ts';
import { requests } from '../src/table/protocol/requests.ts';
import { TestClient } from '../testing/testClient.ts';
import { waitFor } from '../testing/waitFor.ts';
import { Desk, type DeskGame, deskOf, games, ONLOOKERS } from './Desk.ts';
import { HallServer } from './HallServer.ts';
import { coinRoomStateOf } from './handlers/coinDesks.ts';
import { botDelays } from './handlers/coinRooms.ts';

const ROOM = 1011;
const GAME = 1066;
const TABLE = 2;

const hall = new HallServer();
let client: TestClient;
/**
 * The messages and connection changes passed to the game at the desk. `pushes` below holds the hall's push messages by
 * id.
 */
let received: unknown[];
/** What each seat has won or lost so far, as reported by games that pay before the end of the hand. */
let paid: number[] | undefined;
let pushes: Record<number, any>;

const me = () => hall.players.find(client.uid)!;
/**
 * Looked up anew on each call through the player's place, so it finds nothing once the hand is
 * over and the place is cleared.
 */
const desk = () => deskOf(hall, me())!;
const seat = () => desk().players.indexOf(client.uid);

/** Waits for a push message of the hall. */
const waitForPush = ({ id, name }: HallMessage) =>
  waitFor(() => pushes[id] ?? Promise.reject(new Error(`no push ${name}`)));

/**
 * The reply only confirms the request. The desk's id follows in a push message, and the client's
 * session needs it.
 */
async function sitDown(): Promise<void> {
  expect(await request(Hall.requestDesk, { room_id: ROOM })).toMatchObject({ ret: 1 });
  setSession({ deskID: (await waitForPush(Hall.deskFound)).desk_id });
}

beforeAll(async () => {
  botDelays.matching = 10;
  // Must be registered before anybody sits down, because `beginHand` looks the game up by its id.
  // It answers each message with the same operation and the single byte 7.
  games[GAME] = (desk: Desk): DeskGame => ({
    handleRequest: (seat, operation, body) => {
      received.push([seat, operation, ...body]);
      desk.send(seat, operation, Uint8Array.of(7));
    },
    handleConnection: (seat, isConnected) => received.push([seat, isConnected]),
    ...(paid && { runningScores: () => paid! }),
  });

  await hall.start();
  client = await TestClient.start(hall);
  // Keeps only the latest message of each id. The callback reads the variable on each event, so it
  // fills the new object that `beforeEach` assigns.
  eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => {
    pushes[id] = message;
  });
  // Puts the id in front of the bytes, so the game's answer 7 to operation 100 is decoded as [100,
  // 7].
  hub.msgHelper.setGameDecoder({ DecodeMsg: (id, bytes) => [id, ...bytes] });
});
afterAll(async () => {
  client.stop();
  await hall.stop();
});
beforeEach(() => {
  received = [];
  pushes = {};
  paid = undefined;
  vi.spyOn(log, 'write').mockReturnValue();
});

test('a game receives its player’s message, replies and ends the hand', async () => {
  // Set before sitting down, so that the hand starts with the player among those who doubled.
  coinRoomStateOf(me()).isDoubled = true;
  await sitDown();

  const ownSeat = seat();
  // Starts listening before the message is sent, so that the answer can't be missed.
  const answer = client.nextEvent(EventName.on_deal_gamemsg);

  // The server splits the message's id 1,066,100 into game 1066 and operation 100, and the byte 5
  // is the body.
  hub.msgHelper.sendMsg(desk().id, GAME, new MessageEmpty(TABLE, 100, 5));
  expect(await answer).toEqual([100, [100, 7]]);
  expect(received).toEqual([[ownSeat, 100, 5]]);

  const players = (await request(Hall.getDeskState))?.players;
  expect(players?.map(({ user_id }) => user_id)).toEqual(desk().players);
  expect(players?.[ownSeat]).toMatchObject({ is_double: 1, is_online: 1 });

  // Remembered before the hand ends, because settling it changes the balance.
  const coins = me().user.gold_bean;
  const scores = desk().players.map((_, at) => (at === ownSeat ? 100 : 0));
  desk().showScores(scores, ['', '自摸', '', '']);

  const result = { user_id: client.uid, real_score: 200, is_double: 1 };
  // The score of 100 is shown as 200, since a doubled win counts twice, but `cur_score` is still
  // the balance from before the payment.
  expect((await waitForPush(Hall.coinsPaid)).players[ownSeat]).toMatchObject({ ...result, cur_score: coins });
  desk().endHand(scores);

  const experience = { account_exp: 20, final_account_exp: 20, final_account_level: 1 };
  const settlement = await waitForPush(Hall.coinHandSettled);
  expect(settlement.players[ownSeat]).toMatchObject({ ...result, init_score: coins, ...experience });
  // A streamer's fans find the replay of a shared hand by this time.
  const { game_record_list } = (await request(Hall.getRecentHands, { target_user_id: client.uid }))!;
  expect(settlement).toMatchObject({ end_time: game_record_list[0]!.end_time });

  expect([me().user.gold_bean, me().place.desk_id]).toEqual([coins + 200, 0]);
  // One win in one hand gives 10,000, so the rate is in hundredths of a percent. The count of 1
  // holds only while no earlier test has finished a hand on this hall.
  expect((await request(Hall.getGameStatistics, { rule_ids: [403] }))?.data).toMatchObject([
    { total_count: 1, win_rate: 10_000 },
  ]);
});

test('a hand goes on while its player’s connection drops and is restored', async () => {
  // Assigned before sitting down, because the game gets `runningScores` only if this is set when
  // the hand begins.
  paid = [100, -100, 200, -200];
  await sitDown();

  const ownSeat = seat();
  const reconnected = client.nextEvent(EventName.on_tcp_login_success);

  hall.dropConnection(client.uid);
  await reconnected;
  // The desk reports both changes to the game, in this order, and keeps the same game running.
  expect(received).toEqual([
    [ownSeat, false],
    [ownSeat, true],
  ]);

  // After a reconnect, tables request this list without a callback id, so the reply arrives as a push message.
  hub.msgHelper.sendMsg(client.uid, 0, createRequest(Hall.getDeskState));
  expect((await waitForPush(Hall.getDeskState)).players[ownSeat]).toMatchObject({ user_id: client.uid });

  // In games that pay during the hand, the balances sent to a table already include what was paid since the deal.
  for (const [at, target_user_id] of desk().players.entries()) {
    // Bots have no account on the server, so their details come from another request.
    const query = at === ownSeat ? Hall.getUserDetails : Hall.getTableBot;
    // `scoreOf` leaves out the current hand. The player in seat 1, for example, must appear with
    // 100 coins less than that.
    const coins = desk().scoreOf(at) + paid[at]!;
    expect(await request(query, { target_user_id })).toMatchObject({ gold_bean: coins });
  }

  desk().endHand([0, 0, 0, 0]);
});

test('an onlooker who requests the state of the table is the only one to receive it', () => {
  const recipients: number[] = [];
  const table = 5;
  // Every user is placed at table 5, because `Desk.send` skips recipients whose place names
  // another desk.
  const fakeHall = {
    players: { find: (user_id: number) => ({ user_id, place: { desk_id: table } }) },
    pushToTable: (uid: number) => recipients.push(uid),
  } as unknown as HallServer;

  const plan = { gameId: GAME, rule: [], players: [1, 2], place: {}, balance: () => 0, settle: () => [] };
  const watchedDesk = new Desk(fakeHall, { ...plan, onlookers: () => [3, 4] }, table);
  const sendTable = (seat: number) => watchedDesk.send(seat, common.OPT_RECONECT, new Uint8Array());

  // Assigned directly, without beginning a hand. Its `sendTable` sends to whichever seat it is
  // given, so the desk alone decides who receives the message.
  watchedDesk.game = { handleRequest: () => {}, sendTable: sendTable };
  // User 3 has no seat but is an onlooker, so the desk addresses `ONLOOKERS` while narrowing them
  // down to this user.
  watchedDesk.handleRequest(fakeHall.players.find(3)!, requests.OPT_RECONECT, new Uint8Array());
  expect(recipients).toEqual([3]);
  sendTable(ONLOOKERS);
  // The restriction ended with the request, so the second call reaches both onlookers and adds 3
  // and 4.
  expect(recipients).toEqual([3, 3, 4]);
});
