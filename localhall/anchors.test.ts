/*
 * Runs a local hall with one connected client and tests streamers' clubs, their codes, and hunts,
 * in which a player tries to beat a streamer. Most tests send requests as the client would; some
 * call the hunt functions directly or end a hand at the desk themselves. The hall, the client and
 * the list of pushes are shared, so cards, hunts and storage limits carry over from one test to
 * the next. A test that waits for a kind of push that may have come before has to empty `pushes`
 * first.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { eventMananger } from '../src/core/events/EventMananger.ts';
import { EventName } from '../src/core/events/EventName.ts';
import type { HallMessage } from '../src/core/wire/defineMessages.ts';
import type { Club } from '../src/core/wire/hall/clubs.ts';
import { Hall } from '../src/core/wire/hallMessages.ts';
import { isCardValid } from '../src/hall/company/anchors/clubs/clubs.ts';
import { parseSharedWin } from '../src/hall/company/anchors/clubs/sharedWin.ts';
import { request } from '../src/net/request.ts';
import { readReplay } from '../src/table/replay/replayFile.ts';
import { TestClient } from '../testing/testClient.ts';
import { waitFor } from '../testing/waitFor.ts';
import { coinRoomRow } from './coinRoomRow.ts';
import { type Desk, deskOf, games } from './Desk.ts';
import { HallServer } from './HallServer.ts';
import { botDelays } from './handlers/coinRooms.ts';
import { arrangeHunts, huntDelays, huntTargets, setWantedStreamer } from './hunts.ts';
import { replayFile, storageLimits } from './mahjong/replayFiles.ts';
import { AnchorError } from './tables/anchorErrors.ts';

/**
 * Ids of clubs. The client leads `OWN`, so its card is valid from the start and the club can't be
 * left.
 */
const [RED, JADE, VIOLET, OWN] = [1, 2, 4, 5];
/** A streamer, and a coin room where they play. */
const [STREAMER, ROOM] = [100_010, 1011];
/** A coin room in which the same players play three hands. */
const SERIES_ROOM = 1014;

const hall = new HallServer();
let client: TestClient;
let pushes: [id: number, message: any][] = [];

/**
 * Looked up at each call, because the client and its id don't exist until `beforeAll` has run.
 */
const player = () => hall.players.find(client.uid)!;
const clubs = async () => (await request(Hall.getClubs))!.fanclub_list;
const club = async (id: number): Promise<Club> => (await clubs()).find((entry) => entry.id === id)!;
const errorOf = (reply: { err_id?: number } | null) => reply?.err_id;
/**
 * The rejection makes `waitFor` try again until the push is there. The oldest match is returned,
 * so a push left from an earlier request would end the wait too soon.
 */
const waitForPush = ({ id, name }: HallMessage) =>
  waitFor(() => pushes.find(([other]) => other === id)?.[1] ?? Promise.reject(new Error(`no push ${name}`)));

beforeAll(async () => {
  // Short delays keep matching and the hunt reward from slowing down the tests.
  botDelays.matching = huntDelays.reward = 10;
  // This game ignores requests, so nobody plays at its desks, and a hand ends when a test calls
  // `endHand`.
  games[1066] = () => ({ handleRequest: () => {} });
  await hall.start();
  client = await TestClient.start(hall);
  eventMananger.AddListener(EventName.on_deal_hallmsg, (id, message) => {
    pushes.push([id, message]);
  });
});
afterAll(async () => {
  client.stop();
  await hall.stop();
});

test('buying a club’s card joins the club, and the card can be renewed, equipped and given back', async () => {
  const equippedCards = async () => (await request(Hall.getClubCards, { user_id: [client.uid, 7] }))!.id;
  // Just the fifth club, the client's own, has a valid card before anything is bought.
  expect((await clubs()).map((entry) => isCardValid(entry))).toEqual([false, false, false, false, true]);
  expect(await equippedCards()).toEqual([0, 0]);
  expect(errorOf(await request(Hall.toggleClubCard, { id: VIOLET }))).toBe(AnchorError.NO_CARD);

  await request(Hall.buyGoods, { goods_id: 25104, window_flag: 1 });

  const first = await waitForPush(Hall.clubCardChanged);
  expect(first).toMatchObject({ id: VIOLET, type: 0 });
  // The card contains no items, so there is no reward to show.
  expect(pushes.some(([id]) => id === Hall.rewardReceived.id)).toBe(false);
  await request(Hall.buyGoods, { goods_id: 25104 });
  // Renewal adds 30 days, or 2,592,000 seconds, to the old end. If it counted from the time of
  // purchase, the difference would be close to zero.
  expect((await club(VIOLET)).end_time - first.end_time).toBe(30 * 24 * 3600);

  expect([(await request(Hall.toggleClubCard, { id: VIOLET }))!.id, await equippedCards()]).toEqual([
    VIOLET,
    [VIOLET, 0],
  ]);

  await request(Hall.leaveClub, { id: VIOLET });
  expect([isCardValid(await club(VIOLET)), await equippedCards()]).toEqual([false, [0, 0]]);

  const refusals = await Promise.all([JADE, OWN].map((id) => request(Hall.leaveClub, { id })));
  expect(refusals.map(errorOf)).toEqual([AnchorError.NO_CARD, AnchorError.LEADS]);
});

test('the hands that a club shows are simulated only once, and other requests don’t wait for that', async () => {
  const replyOrder: string[] = [];
  // Both requests start before either is awaited, so the second one arrives while the first may
  // still be simulating hands.
  const clubRequests = [1, 2].map(async () => {
    const { logs } = (await request(Hall.getClubDetail, { id: RED }))!.info;
    replyOrder.push('club');
    return logs;
  });

  // Sent after the two club requests but expected to be answered first, which shows that the
  // simulation doesn't block the hall.
  await clubs();
  replyOrder.push('list');

  const [logs, again] = await Promise.all(clubRequests);
  expect([replyOrder, logs!.length]).toEqual([['list', 'club', 'club'], 3]);
  expect(again).toEqual(logs);
});

test('hands shared by streamers can be replayed and liked, no matter how many were played since', async () => {
  // The limit is set very low, so the replays below must be found even though other hands have
  // been stored.
  storageLimits.files = 2;

  const { logs = [] } = (await request(Hall.getClubDetail, { id: VIOLET }))!.info;
  for (const { data } of logs) {
    const { replay, tiles, patterns } = parseSharedWin(data);
    // A winning mahjong hand has at least 14 tiles, and more if it contains a kong.
    expect([tiles.length >= 14, patterns.length > 0]).toEqual([true, true]);
    const hand = readReplay(replayFile(hall, `replay_data_${replay!.desk_id}_1.dat`)!);
    expect([hand.users[0]!.uid, hand.operList.length > 10]).toEqual([100_018, true]);
  }

  const [{ log_id, help_num } = { log_id: 0, help_num: 0 }] = logs;
  const sendOpinion = async (opt: number) => (await request(Hall.likeClubPost, { id: VIOLET, log_id, opt }))!;

  // Opinion 1 likes the post and opinion 2 takes the like back. With n likes at first, the replies
  // give n + 1, n + 1 and n, because a repeated like doesn't count again.
  expect(await sendOpinion(1)).toMatchObject({ is_help: 1, help_num: help_num + 1 });
  expect(await sendOpinion(1)).toMatchObject({ help_num: help_num + 1 });
  expect(await sendOpinion(2)).toMatchObject({ is_help: 0, help_num });

  await request(Hall.shareWithClub, { data: '{"huname":"十三幺"}', game_id: 1066 });
  // The newest post comes first in `logs`.
  expect(parseSharedWin((await request(Hall.getClubDetail, { id: OWN }))!.info.logs[0]!.data).huname).toBe('十三幺');
});

test('a player can redeem only one streamer’s code, which links them to that streamer', async () => {
  const codes = ['  ', '123456', '234567'];
  const replies = [];
  // The codes are sent one after another, because the expected errors depend on their order: the
  // blank one must not use up the player's single choice, and the third must come after the
  // accepted one.
  for (const exchange_code of codes) replies.push(await request(Hall.redeemStreamerCode, { exchange_code }));
  expect(replies.map(errorOf)).toEqual([AnchorError.WRONG_CODE, 0, AnchorError.USED_CODE]);
  expect(JSON.parse((await request(Hall.getPromotionCode))!.data)).toMatchObject({ exchange_code: '123456' });
});

test('a player who hunts a streamer meets them at the table, gets a reward for beating them, and can do so five times a day', async () => {
  const hunt = async (room_id = ROOM) => {
    pushes = [];
    await request(Hall.requestDesk, { room_id, target_anchor: STREAMER });
    const { players } = await waitForPush(Hall.deskFound);
    return players.includes(STREAMER) as boolean;
  };

  // Ends the hand with a loss for the streamer alone. With 0, the streamer isn't beaten, but the
  // hunt still counts towards the daily five.
  const endHand = (lost: number) => {
    const desk = deskOf(hall, player()) as Desk;
    desk.endHand(desk.players.map((uid) => (uid === STREAMER ? -lost : 0)));
  };

  // Returns the hunts left today and the first record listed for the streamer.
  const state = () => {
    const { list, left_tm } = huntTargets(hall, player());
    return [left_tm, list.find(({ uid }) => uid === STREAMER)!.record![0]!];
  };
  expect(await hunt()).toBe(true);

  const seats = (await request(Hall.getDeskState))!.players;
  expect(seats.find(({ user_id }) => user_id === client.uid)).toMatchObject({ target: STREAMER });
  expect(seats.find(({ user_id }) => user_id === STREAMER)).toMatchObject({ is_anchor: 1 });
  endHand(100);
  expect(state()).toEqual([4, expect.objectContaining({ solo: client.uid, suc: 1 })]);
  await waitFor(() =>
    expect(pushes).toContainEqual([Hall.rewardReceived.id, expect.objectContaining({ window_type: 250 })]),
  );

  // A room with several hands per series doesn't arrange the hunt and doesn't use one up: four are
  // left before and after, so the loop below starts by expecting 3.
  expect(await hunt(SERIES_ROOM)).toBe(false);
  // No hand was ended at this desk, so the player is taken away from it before requesting another.
  hall.setPlace(client.uid, {});

  for (let left = 3; left >= 0; left--) {
    expect(await hunt()).toBe(true);
    endHand(0);
    expect(state()).toEqual([left, expect.objectContaining({ suc: 0 })]);
  }

  // The five hunts are used up, so the player still gets a desk, but without the streamer.
  expect(await hunt()).toBe(false);
  hall.setPlace(client.uid, {});
});

test('a player can hunt a streamer (try to beat them) up to five times a day, even if the streamer is a real player', () => {
  const hunter = hall.players.createPlayer('guest', 'hunter');
  // Arranges the hunt without a desk. The target is set again before each attempt, so the sixth
  // one fails because of the daily limit and not for lack of a target.
  const meet = () => {
    setWantedStreamer(hall, hunter, client.uid);
    return arrangeHunts(hall, 1001, [player(), hunter]).hunts.get(hunter.user_id);
  };

  expect([1, 2, 3, 4, 5, 6].map(meet)).toEqual([...Array(5).fill(client.uid), undefined]);
  expect(huntTargets(hall, hunter).left_tm).toBe(0);
});

test.each([1000, 160_000, 250_000, 900_000])(
  'a player with %i coins finds streamers in rooms that accept this balance',
  (coins) => {
    // The balance is part of the name, so each case gets a player of its own.
    const hunter = hall.players.createPlayer('guest', `hunter with ${coins}`);
    hunter.user.gold_bean = coins;

    // Leaves out streamers without a room, and the client, who is in the list as a real player.
    const rooms = huntTargets(hall, hunter).list.flatMap(({ uid, room_id }) =>
      room_id && uid !== client.uid ? coinRoomRow(room_id) : [],
    );

    expect(rooms).toHaveLength(3);
    for (const { mincoins: min, maxcoins: max } of rooms) {
      // A maximum of -1 means that the room has no upper limit.
      expect(coins >= min && (max === -1 || coins <= max)).toBe(true);
    }
  },
);

test('bots don’t hunt a player who owns a club (try to beat them) in games for two', () => {
  const chessRoom = 1602;
  expect(arrangeHunts(hall, chessRoom, [player()]).hunts.size).toBe(0);
});

test('bots hunt a player who owns a club (try to beat them) at most twice a day, and only in higher rooms', async () => {
  const hunted = [];
  // The first room is too low for a hunt. The other three requests are for the same higher room,
  // so the last one shows the daily limit of two.
  for (const room_id of [1011, 1012, 1012, 1012]) {
    pushes = [];
    await request(Hall.requestDesk, { room_id });
    await waitForPush(Hall.deskFound);
    hunted.push((await request(Hall.getDeskState))!.players.some(({ target }) => target === client.uid));
    // Ends the hand without wins or losses, so that the client can request the next desk.
    (deskOf(hall, player()) as Desk).endHand([0, 0, 0, 0]);
  }

  expect(hunted).toEqual([false, true, true, false]);
});

test('a streamer who shares the second hand of a series shares the replay of that hand', async () => {
  pushes = [];
  await request(Hall.requestDesk, { room_id: SERIES_ROOM });
  await waitForPush(Hall.deskFound);
  const desk = deskOf(hall, player()) as Desk;
  for (const _hand of [1, 2]) desk.endHand([0, 0, 0, 0]);

  await request(Hall.shareWithClub, { data: JSON.stringify({ type: 1, deskid: desk.id }), game_id: 1066 });
  const { logs } = (await request(Hall.getClubDetail, { id: OWN }))!.info;
  // The most recent hand comes first in this list, so the first entry is the second hand of the
  // series.
  const [secondHand] = (await request(Hall.getRecentHands, { target_user_id: client.uid }))!.game_record_list;
  expect(parseSharedWin(logs[0]!.data).replay!.desk_id).toBe(secondHand!.desk_id);
});
