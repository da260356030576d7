/*
 * Tests running tournaments: how they take players out of other games, and how rounds lead to
 * promotion, ranks and results. A test usually sets a virtual clock, creates a hall, calls
 * `beginMatch` with user ids, and lets the delays in `matchDelays` pass until the desks exist. It
 * then ends a hand by passing `endHand` one score per seat, and lets more delays pass before it
 * looks at the match. Small numbers serve as ids of bots, since no players were created for them.
 * The clock and `matchDelays` are shared state, so a changed delay must be restored.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { BattleRoomConfig } from '../../src/battleroom/model/BattleRoomConfig.ts';
import { battleServer } from '../../src/battleroom/net/schema.ts';
import { Hall, type RequestName } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { C10TTL_MODE } from '../../src/services/rooms/c10ttl.ts';
import { openDesk as openBattleDesk } from '../battleroom/openDesk.ts';
import { handleBattlerMessage } from '../battleroom/rooms.ts';
import { deskOf, isInTournament } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { openBeastRoom } from '../handlers/beastRooms.ts';
import { openDesk } from '../handlers/coinDesks.ts';
import { botDelays, enqueuePlayer } from '../handlers/coinRooms.ts';
import { handlers } from '../handlers/hands.ts';
import type { Player } from '../Players.ts';
import { FriendsError } from '../tables/friendsErrors.ts';
import { godBeastRoom } from '../tables/godBeastRoom.ts';
import { RoomError } from '../tables/roomErrors.ts';
import { tournaments } from '../tables/tournaments.ts';
import { beginMatch, countPlayingTables, matchDelays, matchesOf, resultsOf } from './runningMatches.ts';

const [THREE_HANDS, ROOM_FOR_TWO] = [1014, 2301];

test.each([
  ['a player whose tournament starts during a coin-room hand doesn’t return to that room', THREE_HANDS],
  ['a player whose tournament starts gets no desk in the coin room where they were waiting', ROOM_FOR_TWO],
])('%s', (_, room) => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const [player, other] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name));

  // In the first case the player sits at a desk when the tournament starts. In the second they are
  // only in the queue, so `desk` stays undefined, which is why it is accessed with `?.` below.
  if (room === THREE_HANDS) openDesk(hall, room, [player!]);
  else enqueuePlayer(hall, room, player!);

  const desk = deskOf(hall, player!);
  const { entry } = tournaments[0]!;

  beginMatch(hall, tournaments[0]!, [player!.user_id]);
  desk?.endHand([0, 0, 0, 0]);
  hall.isOnline = () => true;
  // If the first player were still in the queue, this one could complete a desk with them.
  enqueuePlayer(hall, ROOM_FOR_TWO, other!);
  expect(player!.place).toMatchObject({ match_entry_id: entry.match_entry_id, room_id: 0 });
  // The room's next hand would change the player's coins.
  expect(desk?.isPlaying).toBeFalsy();
});

// Each case supplies a function that seats the player in a different kind of room, so that the
// same check covers both ways of ending a hand.
test.each([
  [
    'a divine beast’s room',
    (hall: HallServer, player: Player) => {
      const room_id = Number(godBeastRoom.rows[0]!.roomid);
      openBeastRoom(player, room_id);
      hall.handlers.playInBeastRoom!({ hall, player, fields: { room_id } } as never);
    },
  ],
  [
    'a battle room',
    (hall: HallServer, player: Player) => openBattleDesk(hall, BattleRoomConfig.battleRoomInfo[0]!, [player]),
  ],
])(
  'a player whose tournament starts during a hand in %s still gets the messages of its tables once that hand has ended',
  (_, play) => {
    setClock(new VirtualClock());
    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'a');
    play(hall, player);
    const desk = deskOf(hall, player)!;

    beginMatch(hall, tournaments[0]!, [player.user_id]);
    // This has to be a copy. If the hand's end changed the same object, comparing it with itself
    // would succeed anyway.
    const place = { ...player.place };
    // The two games may have different numbers of seats, so the zeros are made from the desk's own
    // list of players.
    desk.endHand(desk.players.map(() => 0));
    expect(player.place).toEqual(place);
  },
);

test.each([
  ['requestDesk', { room_id: THREE_HANDS }, RoomError.AT_A_DESK],
  ['requestMakeTenDesk', { room_id: C10TTL_MODE.FIGHT }, RoomError.AT_A_DESK],
  ['createFriendRoom', { game_id: 4041, user_num: 4, rule: [] }, FriendsError.IN_TOURNAMENT],
] as const)(
  'a player who has gone to the hall between two rounds of a tournament can’t begin another game, which the next round would interrupt: %s',
  async (request, fields, err_id) => {
    setClock(new VirtualClock());
    const hall = new HallServer();
    const player = hall.players.createPlayer('guest', 'a');
    // The clock stands still from here on, so the requests arrive before the delays for the start
    // and the seating have passed.
    beginMatch(hall, tournaments[0]!, [player.user_id]);
    expect(await hall.handlers[request]!({ hall, player, fields } as never)).toMatchObject({ err_id });
  },
);

test('a player between two rounds of a tournament can’t begin a hand in a battle room, either', async () => {
  const time = new VirtualClock();
  setClock(time);
  const hall = new HallServer();
  hall.isOnline = () => true;
  const player = hall.players.createPlayer('guest', 'a');
  beginMatch(hall, tournaments[0]!, [player.user_id]);

  const message = { place_id: BattleRoomConfig.battleRoomInfo[0]!.id, is_goodcard: false };
  handleBattlerMessage(hall, player.user_id, { name: battleServer.C2s_OneClick_team, message } as never);
  // Without this wait the check would prove nothing, because a desk would open only after the
  // matching delay.
  await time.pass(botDelays.matching);
  expect(deskOf(hall, player)).toBeUndefined();
});

/** Seats two friends in a room of their own. If it has no other seats, their first hand begins. */
function sitWithFriend(game_id: number, user_num: number) {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const [player, friend] = ['a', 'b'].map((name) => hall.players.createPlayer('guest', name)) as [Player, Player];
  const ask = (request: RequestName, sender: Player, fields: object) =>
    hall.handlers[request]!({ hall, player: sender, fields } as never) as any;

  const { bf_id } = ask('createFriendRoom', friend, { game_id, user_num, ju_shu: 2, rule: [] });
  const askAsFriend = (request: RequestName) => ask(request, friend, { bf_id });
  // The reply to the friend's `getFriendRoom` serves as the fields of the request to join.
  ask('joinFriendRoom', player, askAsFriend('getFriendRoom'));
  // The index is the seat: the friend takes seat 0 and the player seat 1.
  for (const [bf_site, sender] of [friend, player].entries()) ask('takeFriendSeat', sender, { bf_id, bf_site, ip: '' });

  return { hall, player, askAsFriend };
}

test('a player whose tournament starts while they wait in a friend room gives up their seat there, so that the friends can’t begin with them', () => {
  // Two of the four seats stay empty, so no hand begins, and the player is merely waiting when the
  // tournament starts.
  const { hall, player, askAsFriend } = sitWithFriend(4041, 4);
  const seatedUid = () => askAsFriend('getFriendSeats').room_user[1].uid;
  expect(seatedUid()).toBe(player.user_id);
  beginMatch(hall, tournaments[0]!, [player.user_id]);
  // A `uid` of 0 means that the seat is free again.
  expect([seatedUid(), isInTournament(player)]).toEqual([0, true]);
});

test('a player whose tournament starts during a hand with friends stays in the tournament, and the friend room ends', () => {
  // Both seats are taken, so the hand is already running when the tournament starts.
  const { hall, player, askAsFriend } = sitWithFriend(4003, 2);
  const desk = deskOf(hall, player)!;
  beginMatch(hall, tournaments[0]!, [player.user_id]);
  desk.endHand([0, 0]);
  expect(isInTournament(player)).toBe(true);
  expect(askAsFriend('getFriendRoom')).toMatchObject({ err_id: FriendsError.NO_SUCH_ROOM });
});

async function playTurn(scores: number[]) {
  const time = new VirtualClock();
  setClock(time);

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');

  // One player and seven bots make eight, which fills two tables of four.
  beginMatch(hall, tournaments[0]!, [player.user_id, 1, 2, 3, 4, 5, 6, 7]);
  // The player's desk exists only after both delays.
  await time.pass(matchDelays.start + matchDelays.seating);

  const desk = deskOf(hall, player)!;
  // The scores are in the order of the seats, and the player's seat isn't known in advance. Tests
  // must look it up or choose scores that suit any seat.
  desk.endHand(scores);

  return { hall, player, desk, time };
}

/** The players who have advanced to the second round. */
const promotedOf = ({ users }: ReturnType<typeof matchesOf>[number]) => users.filter(({ turn }) => turn === 2);

test('a hand in a tournament counts in the statistics of its game', async () => {
  // Every seat wins 5 points, so the player has won wherever they sit. One win in one hand gives a
  // rate of 10,000, which therefore means 100%.
  const { hall, player } = await playTurn([5, 5, 5, 5]);
  const [BLOOD, SECOND_COIN] = [401, 411];
  const fields = { rule_ids: [BLOOD, SECOND_COIN] };
  const reply = await handlers.getGameStatistics!({ hall, player, head: { Key: player.user_id }, fields } as never);
  expect(reply).toMatchObject({ data: [{ total_count: 1, win_rate: 10_000 }, { total_count: 0 }] });
});

test('if scores at a table are equal, the players in later seats advance, because the table shows them ahead', async () => {
  const { hall, desk, time } = await playTurn([0, 0, 0, 0]);
  await time.pass(matchDelays.desk + matchDelays.scores + matchDelays.result);
  const seats = promotedOf(matchesOf(hall)[0]!).map(({ app_user_id }) => desk.players.indexOf(app_user_id));
  // Players who advance from the other table have the index -1 at this desk and are left out. The
  // order counts too: seat 3 ranks ahead of seat 2.
  expect(seats.filter((seat) => seat >= 0)).toEqual([3, 2]);
});

test('everybody who has won points at a table is told that they have won, not only the best player', async () => {
  const { hall, desk } = await playTurn([5, 2, 0, -7]);
  const { users } = matchesOf(hall)[0]!;
  // The match lists its users in an order of its own, so they are arranged by seat here to line up
  // with the scores.
  const results = desk.players.map((uid) => users.find(({ app_user_id }) => app_user_id === uid));
  // A score of 0 counts as neither a win nor a loss.
  expect(results.map((user) => [user?.win_count, user?.lose_count])).toEqual([
    [1, 0],
    [1, 0],
    [0, 0],
    [0, 1],
  ]);
});

/** Plays the first round of a tournament for 32 players without real players. */
async function playRoundOfBots() {
  // The tables may finish early. The second round must not start before the results of the first one are checked.
  const { next } = matchDelays;
  matchDelays.next = matchDelays.desk;
  // The delays are shared with the other tests, so the old value returns even if this test fails.
  onTestFinished(() => {
    matchDelays.next = next;
  });

  const time = new VirtualClock();
  setClock(time);
  const hall = new HallServer();
  const tournament = tournaments.find(({ players }) => players[0] === 32)!;
  // No players are created for the ids 1 to 32, so all of them are bots.
  const uids = Array.from({ length: 32 }, (_, index) => index + 1);
  beginMatch(hall, tournament, uids);
  await time.pass(matchDelays.start + matchDelays.seating + matchDelays.desk + matchDelays.scores + matchDelays.result);
  return matchesOf(hall)[0]!;
}

test('in a round that the best 16 of all players win, nobody is out with more points than one of them', async () => {
  const match = await playRoundOfBots();
  const { users } = match;
  const promoted = promotedOf(match);
  const eliminated = users.filter((user) => !promoted.includes(user));
  expect([promoted.length, eliminated.length]).toEqual([16, 16]);
  const scoresOf = (players: typeof users) => players.map(({ score }) => score);
  // Equal points are allowed, because a tie at the last place that advances must still be decided
  // one way or the other.
  expect(Math.max(...scoresOf(eliminated))).toBeLessThanOrEqual(Math.min(...scoresOf(promoted)));
});

test('players spin the prize wheel between the message that they advance and the start at their next table', async () => {
  const time = new VirtualClock();
  setClock(time);
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const tournament = tournaments.find(({ wheel }) => wheel)!;
  const bots = Array.from({ length: tournament.template.max - 1 }, (_, index) => index + 1);
  beginMatch(hall, tournament, [player.user_id, ...bots]);
  await time.pass(matchDelays.start + matchDelays.seating);

  // The spy starts after the first seating, so the messages about the first table aren't recorded.
  const push = vi.spyOn(hall, 'push');
  const desk = deskOf(hall, player)!;
  // With 90 points against -30 for everybody else, the player is sure to advance.
  desk.endHand(desk.players.map((uid) => (uid === player.user_id ? 90 : -30)));
  await time.pass(30_000);

  const sent = push.mock.calls.flatMap(([uid, message]) => (uid === player.user_id ? [message] : []));
  const expected = [Hall.tournamentRoundStarted, Hall.tournamentWheelSpun, Hall.tournamentDeskFound];
  // The filter keeps the order of sending, so this also proves that the wheel comes between the
  // other two messages.
  expect(sent.filter((message) => expected.includes(message as never))).toEqual(expected);
});

test('the points in a tournament’s ranking add up, even if no real players sit at a table', async () => {
  const { users } = await playRoundOfBots();
  // Points only move from one player to another, so the total stays at 1000 for each of the 32
  // players.
  expect(users.reduce((sum, { score }) => sum + score, 0)).toBe(32 * 1000);
});

test.each([
  ['wins', 1, 1],
  ['loses', -1, 2],
])('a player who %s the final of a chess tournament gets the right rank', async (_, finalScore, rank) => {
  const time = new VirtualClock();
  setClock(time);
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const tournament = tournaments.find(({ entry }) => entry.match_name === '象棋赛')!;

  // The result also depends on the points of the opponent, who comes from other tables.
  for (let repetition = 0; repetition < 10; repetition++) {
    beginMatch(hall, tournament, [player.user_id, 1, 2, 3, 4, 5, 6, 7]);
    await time.pass(matchDelays.start);

    // Eight players at tables of two need three rounds: 8, 4, then 2. The player wins the first
    // two, so that the last score alone decides between rank 1 and 2.
    for (const ownScore of [1, 1, finalScore]) {
      await time.pass(matchDelays.seating);
      const desk = deskOf(hall, player)!;
      desk.endHand(desk.players.map((uid) => (uid === player.user_id ? ownScore : -ownScore)));
      await time.pass(matchDelays.scores + matchDelays.result + matchDelays.next);
    }

    expect(resultsOf(player)[0]).toMatchObject({ rank });
  }
});

test('the players of a chess tournament don’t always have the same color', async () => {
  const time = new VirtualClock();
  setClock(time);
  const hall = new HallServer();
  const chess = tournaments.find(({ entry }) => entry.game_id === 4003)!;
  const players = Array.from({ length: 30 }, (_, index) => hall.players.createPlayer('guest', String(index)));
  // Each of the 30 players gets a tournament of their own against the same seven bots, which gives
  // 30 independent seatings.
  for (const { user_id } of players) beginMatch(hall, chess, [user_id, 1, 2, 3, 4, 5, 6, 7]);
  await time.pass(matchDelays.start + matchDelays.seating);

  const seats = players.map((player) => deskOf(hall, player)!.players.indexOf(player.user_id));
  // Both seats must occur at least once. If each were equally likely, 30 equal ones in a row would
  // be next to impossible.
  expect(new Set(seats)).toEqual(new Set([0, 1]));
});

test('a player who has finished even a long game sees that other tables are still playing, but doesn’t wait for them', async () => {
  const time = new VirtualClock();
  setClock(time);
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const chess = tournaments.find(({ entry }) => entry.game_id === 4003)!;
  beginMatch(hall, chess, [player.user_id, 1, 2, 3, 4, 5, 6, 7]);
  // The player's hand goes on for two more `desk` delays, which makes it a long game.
  await time.pass(matchDelays.start + matchDelays.seating + 2 * matchDelays.desk);

  deskOf(hall, player)!.endHand([0, 0]);
  const match = matchesOf(hall)[0]!;
  await time.pass(matchDelays.scores);
  // Two of the other three tables still count as playing, although so much time has passed.
  expect(countPlayingTables(match)).toBe(2);
  await time.pass(matchDelays.result);
  // Each of the four tables sends one winner on, and all four have advanced without any further
  // `desk` delay.
  expect(promotedOf(match)).toHaveLength(4);
});
