/*
 * Runs coin desks inside a real hall and checks what players win, lose and are told, from single
 * hands and series to whole games played by bots. Each test builds its own hall, seats players
 * with openDesk and then ends hands with chosen scores, or lets virtual time play them out.
 * Requests go straight to the handlers and connection changes are emitted as player events, while
 * a spy on the hall's push collects the messages sent to players. The clock is shared by the whole
 * module, so tests that depend on time install a fresh virtual one before they create the hall.
 */
import { expect, test, vi } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { sum } from '../../src/core/tools/sum.ts';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { deskOf } from '../Desk.ts';
import { HallServer } from '../HallServer.ts';
import { DOUBLE_CARD, DOUBLING_WEEK_CARD } from '../items.ts';
import { beginMatch } from '../match/runningMatches.ts';
import { roomRule } from '../tables/roomRule.ts';
import { tournaments } from '../tables/tournaments.ts';
import { addItems, countOf } from './bagItems.ts';
import { balanceIn, coinRoomStateOf, currencyOf, handlers, leaveCoinDesk, openDesk } from './coinDesks.ts';
import { setDan } from './danTiers.ts';

/**
 * Room ids. A desk in the first room finishes after one hand, while the second keeps its players
 * together for three hands in a row.
 */
const [BLOOD_BATTLE, THREE_HANDS] = [1001, 1014];
const [PLAIN, PLAIN_FOR_CRYSTALS] = [1011, 1101];
/**
 * Both rooms allow doubling, but the weekly card covers only the first; the second still asks for
 * double cards.
 */
const [CHEAP_DOUBLING, EXPENSIVE_DOUBLING] = [1002, 1003];

test('a player who leaves a hand pays at most what they have left, and nothing more at its end', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  openDesk(hall, BLOOD_BATTLE, [player]);

  const desk = deskOf(hall, player)!;
  // The player loses 900 and the three others gain 300 each, so the scores add up to 0.
  const scores = desk.players.map((uid) => (uid === player.user_id ? -900 : 300));

  // Fixes the score in the middle of the hand, so that leaving has a known loss of 900 to settle.
  Object.assign(desk.game!, { runningScores: () => scores });
  // This is 50 less than the loss. Leaving can therefore take only 850, and the balance has to
  // stop at 0 instead of reaching -50.
  player.user.gold_bean = 850;
  leaveCoinDesk({ hall, player });

  const left = player.user.gold_bean;
  // The hand ends with the same loss that was settled on leaving. Charging it a second time would
  // change the balance again.
  desk.endHand(scores);
  expect([left, player.user.gold_bean]).toEqual([0, 0]);
});

test('a player who has left a hand is told if it takes them to a higher level of dans', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // Puts the player so close to the next level that the win of 300 below lifts them from dan 5 to
  // dan 6.
  setDan(player, 4041, 5, 480);
  openDesk(hall, BLOOD_BATTLE, [player]);

  const desk = deskOf(hall, player)!;
  leaveCoinDesk({ hall, player });
  // The spy starts only after the player has left, so the promotion it finds must come from the
  // end of the hand.
  const push = vi.spyOn(hall, 'push');
  desk.endHand(desk.players.map((uid) => (uid === player.user_id ? 300 : -100)));

  const promotion = expect.objectContaining({ old_dan_id: 5, cur_dan_id: 6, reward_id: expect.any(Number) });
  expect(push).toHaveBeenCalledWith(player.user_id, Hall.danRaised, promotion);
});

test('the reply about a winner’s town names the room if the player has lost their last coins to the winner', async () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // Asks for the town of another player and keeps only the room id from the reply.
  const roomOf = async (t_uid: number) => {
    const town = await hall.handlers.getOtherTown!({ hall, player, fields: { t_uid } } as never);
    return (town as { roomid: number }).roomid;
  };

  // In the first hand, the player loses only a part of their coins.
  const winners = [850, 0].map((balance) => {
    openDesk(hall, BLOOD_BATTLE, [player]);
    const desk = deskOf(hall, player)!;
    // The player starts with 1750 coins in the first hand and 900 in the second. After losing 900
    // they have 850 and then 0, and only the second loss takes their last coins.
    player.user.gold_bean = 900 + balance;
    desk.endHand(desk.players.map((uid) => (uid === player.user_id ? -900 : 300)));
    // Everyone else at the desk wins 300, so the first of them will do as the winner.
    return desk.players.find((uid) => uid !== player.user_id)!;
  });
  // Both winners are looked up after both hands, so the reply has to tell them apart: 0 for the
  // one who left the player some coins, the room's id for the other.
  expect(await Promise.all(winners.map(roomOf))).toEqual([0, BLOOD_BATTLE]);
});

test('a player is told when the connection of another one at the table drops and returns', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const [one, other] = ['a', 'b'].map((account) => hall.players.createPlayer('guest', account));
  openDesk(hall, BLOOD_BATTLE, [one!, other!]);

  const push = vi.spyOn(hall, 'push');
  hall.emitPlayerEvent('left', other!);
  hall.emitPlayerEvent('entered', other!);
  // Flag 0 reports the dropped connection and 1 the return, in both cases to the player who
  // stayed.
  for (const flag of [0, 1]) {
    const change = { uid: other!.user_id, flag };
    expect(push).toHaveBeenCalledWith(one!.user_id, Hall.deskPlayerConnectionChanged, change);
  }
});

test('a player who doubles a hand in one room and then plays in another one has it doubled only in the first', () => {
  setClock(new VirtualClock());

  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // The request comes before any desk exists, so the doubling has to be remembered until a hand
  // starts in that room.
  void handlers.useDeskItem!({ hall, player, fields: { room_id: CHEAP_DOUBLING, item_type: 9 } } as never);

  const doubledIn = (room: number) => {
    openDesk(hall, room, [player]);
    return deskOf(hall, player)!.doubled.includes(player.user_id);
  };
  // The order matters: the other room must not use up the doubling, the first hand in the right
  // room gets it, and the next hand there is no longer doubled.
  expect([EXPENSIVE_DOUBLING, CHEAP_DOUBLING, CHEAP_DOUBLING].map(doubledIn)).toEqual([false, true, false]);
});

test('a player with a weekly card for doubling needs no double cards in lower rooms', () => {
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // Adding a negative number removes all double cards the player owns at the start, so only the
  // weekly card can pay for the doubling.
  addItems(hall, player, [
    { prop_id: DOUBLE_CARD, prop_num: -countOf(player, DOUBLE_CARD) },
    { prop_id: DOUBLING_WEEK_CARD, prop_num: 1 },
  ]);
  const double = (room_id: number) =>
    handlers.useDeskItem!({ hall, player, fields: { room_id, item_type: 9 } } as never);

  expect(double(CHEAP_DOUBLING)).toEqual({});
  expect(double(EXPENSIVE_DOUBLING)).toHaveProperty('err_id');
  // This room doesn't allow doubling.
  expect(double(PLAIN)).toHaveProperty('err_id');
});

/** Two players at the desk where they have just finished a series of hands. */
function finishSeries() {
  setClock(new VirtualClock());

  const hall = new HallServer();
  // No client is connected in this test, so the hall is made to treat both players as online.
  hall.isOnline = () => true;
  const [one, other] = ['one', 'other'].map((account) => hall.players.createPlayer('guest', account));
  openDesk(hall, THREE_HANDS, [one!, other!]);

  const desk = deskOf(hall, one!)!;
  // Scores of 0 leave all balances alone; only the number of hands matters here. The third one
  // completes the series.
  for (let hand = 1; hand <= 3; hand++) desk.endHand([0, 0, 0, 0]);

  const fields = { desk_id: desk.id, room_id: THREE_HANDS, type: 2 };
  return { hall, one: one!, other: other!, desk, fields };
}

test.each([
  ['two players who both want another series of hands play it together', 'playAgainAtDesk', true, []],
  ['a player who waits for another series of hands is told when the other one leaves', 'leaveDesk', false, ['one']],
] as const)('%s', (_, answer, isPlaying, toldPlayers) => {
  const { hall, one, other, desk, fields } = finishSeries();
  const push = vi.spyOn(hall, 'push');
  void handlers.playAgainAtDesk!({ hall, player: one, fields } as never);
  // One answer isn't enough: the desk waits until the other player has answered as well.
  expect(desk.isPlaying).toBe(false);
  void handlers[answer]!({ hall, player: other, fields } as never);
  expect(desk.isPlaying).toBe(isPlaying);

  // The first argument of each push is the receiver. Their accounts show who was told, and the
  // player who left must not be among them.
  const closings = push.mock.calls.filter(([, message]) => message === Hall.deskClosed);
  expect(closings.map(([uid]) => hall.players.find(uid)!.account)).toEqual(toldPlayers);
  desk.stop();
});

test('a player whose tournament has begun isn’t taken away from it when another one wants to play a second series', () => {
  const { hall, one, other, desk, fields } = finishSeries();
  void handlers.playAgainAtDesk!({ hall, player: one, fields } as never);
  // The tournament starts after this player has agreed to a second series, so their earlier answer
  // must no longer count once the other one agrees.
  beginMatch(hall, tournaments[0]!, [one.user_id]);
  void handlers.playAgainAtDesk!({ hall, player: other, fields } as never);
  expect(desk.isPlaying).toBe(false);
});

test('a player who reconnects while reading the result of a series can still play another one with the same players', () => {
  const { hall, one, other, desk, fields } = finishSeries();
  const parameters = { golds_value: '0' };
  // Requests what the client loads for the result screen, so that the reconnect below happens
  // while the player is reading the result.
  void hall.handlers.getSceneActivities!({
    hall,
    player: one,
    fields: { scene_id: SCENE_TYPE.SETTLEMENT, parameters },
  } as never);
  hall.emitPlayerEvent('entered', one);
  expect(one.place.desk_id).toBe(desk.id);

  for (const player of [other, one]) void handlers.playAgainAtDesk!({ hall, player, fields } as never);
  // Remembers the first hand of the new series, to compare it by identity after the next
  // reconnect.
  const { game } = desk;
  expect(desk.isPlaying).toBe(true);

  // Another reconnect must not bring back the last hand of the previous series.
  hall.emitPlayerEvent('entered', one);
  expect(desk.game).toBe(game);
  desk.stop();
});

test('each hand of a series is listed with an id of its own, so that the player sees its details and not those of another one', () => {
  const { hall, one } = finishSeries();
  const fields = { target_user_id: one.user_id };
  const { game_record_list: records } = hall.handlers.getRecentHands!({ hall, fields } as never) as {
    game_record_list: { desk_id: number }[];
  };
  // Three hands were played at one desk. If they were listed under a shared id, the set would hold
  // fewer than 3 entries.
  expect(new Set(records.map(({ desk_id }) => desk_id)).size).toBe(3);
});

test('a finished hand stays at its desk only while players are returning to it', () => {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const players = ['one', 'other'].map((account) => hall.players.createPlayer('guest', account));
  openDesk(hall, BLOOD_BATTLE, players);
  const desk = deskOf(hall, players[0]!)!;
  const { game } = desk;
  desk.endHand([0, 0, 0, 0]);

  const enter = (player: (typeof players)[number]) => hall.emitPlayerEvent('entered', player);
  const fetchResult = (player: (typeof players)[number]) =>
    void hall.handlers.getDeskState!({ hall, player, head: { CallbackId: 1 } } as never);
  // Both players return before either fetches the result, so the desk has two fetches to wait for.
  // The first leaves the hand in place and the second clears it.
  players.forEach(enter);
  fetchResult(players[0]!);
  expect(desk.game).toBe(game);
  fetchResult(players[1]!);
  expect(desk.game).toBeUndefined();
  // Returning once more brings back the same finished hand, even though the desk had already let
  // go of it.
  enter(players[0]!);
  expect(desk.game).toBe(game);
});

test.each([
  ['during a hand', true],
  ['between two hands', false],
])('a player who leaves a series of hands wins and loses nothing in those that follow: %s', (_, leavesDuringHand) => {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const [one, other] = ['one', 'other'].map((account) => hall.players.createPlayer('guest', account));
  openDesk(hall, THREE_HANDS, [one!, other!]);
  const desk = deskOf(hall, one!)!;
  // The other player wins 300 and the remaining three seats lose 100 each, so a player who was
  // still taking part would visibly lose coins.
  const endHand = () => desk.endHand(desk.players.map((uid) => (uid === other!.user_id ? 300 : -100)));

  if (!leavesDuringHand) endHand();
  leaveCoinDesk({ hall, player: one! });
  if (leavesDuringHand) endHand();

  // Read after the player has left and one hand has ended, so that only the following hand can
  // change the amount.
  const coins = one!.user.gold_bean;
  endHand();
  expect(one!.user.gold_bean).toBe(coins);
  // Two of the three hands are over in both cases, so the series goes on for the player who
  // stayed. It stops once they leave too.
  expect(desk.isPlaying).toBe(true);

  leaveCoinDesk({ hall, player: other! });
  expect(desk.isPlaying).toBe(false);
});

test.each([
  ['coins', PLAIN],
  ['crystals (the second currency)', PLAIN_FOR_CRYSTALS],
])('the new balance of a player who buys %s during a hand is sent to the table', (_, room) => {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  openDesk(hall, room, [player]);

  const push = vi.spyOn(hall, 'push');
  addItems(hall, player, [{ prop_id: currencyOf(room), prop_num: 700 }]);
  // Read after the purchase, so the expected balance already includes the 700.
  const newBalance = { user_id: player.user_id, gold: balanceIn(player, room) };
  // The message may list other seats as well; only this player's entry has to match exactly.
  const content = expect.objectContaining({ players: expect.arrayContaining([newBalance]) });
  expect(push).toHaveBeenCalledWith(player.user_id, Hall.deskBalancesChanged, content);
  deskOf(hall, player)!.stop();
});

/** One coin room for each mahjong game, except rooms in which several hands are played in a row. */
const MAHJONG_ROOMS = new Map(
  (roomRule.rows as any[])
    .filter(({ gameType, ruletype, roomround }) => gameType === 2 && !ruletype && !roomround)
    .map((row) => [row.gameid, row]),
);
/** The players' coins, as multiples of the room's stake. Some players can't pay for every win. */
const BALANCES = [1, 5, 30, 5000];

/**
 * Lists the payments that were sent to a player. `change` is what the player won or lost, and `announced` the value of
 * the win that they were told before. It is undefined if they weren't told, or if the value can't be known in advance.
 */
function shownPayments(pushCalls: readonly (readonly unknown[])[], uid: number) {
  const payments: { change: number; announced?: number }[] = [];
  let announced: number | undefined;

  for (const [receiver, message, content] of pushCalls as [number, unknown, any][]) {
    if (receiver !== uid) continue;
    // Keeps the latest announced value until the next payment to this player.
    if (message === Hall.winValueChanged) announced = content.score ?? content.real_score;
    if (message !== Hall.coinsPaid) continue;

    const { players, extradata } = content;
    const change = players.find(({ user_id }: any) => user_id === uid).real_score;
    // The value can't be known in advance if several winners share what a poor player can pay, or if a random card
    // multiplies the win (怒气).
    const winnerCount = players.filter(({ real_score }: any) => real_score > 0).length;
    // A player's own losses are never compared with an announcement, only wins that they don't
    // share.
    const isPredictable = change > 0 && winnerCount === 1 && !extradata.includes('怒气');
    payments.push({ change, announced: isPredictable ? announced : undefined });
    // An announcement belongs to a single payment. Without this reset, a later payment that wasn't
    // announced would be compared with an old value.
    announced = undefined;
  }

  return payments;
}

test.each([...MAHJONG_ROOMS.values()])(
  '$rulename: players win and pay what they are shown, even if they have doubled the hand or can’t pay everything',
  async ({ roomid, personnum, golddeposit: stake }) => {
    const time = new VirtualClock();
    setClock(time);
    const hall = new HallServer();
    // Takes the balances from the end of the list: a room for three gets 5, 30 and 5000 stakes,
    // and only a room for four includes the player with a single stake.
    const players = BALANCES.slice(-personnum).map((stakes, index) => {
      const player = hall.players.createPlayer('guest', String(index));
      player.user.gold_bean = stakes * stake;
      // Players 0 and 2 double the hand and the others don't, so doubled and plain payments meet
      // at the same table.
      coinRoomStateOf(player).isDoubled = index % 2 === 0;
      return player;
    });
    // Read before the desk opens, so any coins taken at the start would also have to appear among
    // the payments.
    const coinsBefore = players.map((player) => balanceIn(player, roomid));

    const push = vi.spyOn(hall, 'push');
    openDesk(hall, roomid, players);
    const desk = deskOf(hall, players[0]!)!;
    // Bots make the players' moves, but the players still get all messages.
    Object.assign(desk, { isBot: () => true, hasViewer: () => true });
    // Virtual time moves on in large steps until the hand is over, so the bots' pauses cost no
    // real time.
    while (desk.isPlaying) await time.pass(10_000);

    for (const [index, player] of players.entries()) {
      const payments = shownPayments(push.mock.calls, player.user_id);
      // Without an announced value, the default compares the change with itself, so such payments
      // pass here and count only towards the total below.
      for (const { change, announced = change } of payments) expect(change).toBe(announced);
      const changes = payments.map(({ change }) => change);
      // The payments shown must explain the whole change in balance, so a payment that was capped,
      // left out or sent twice would be noticed.
      expect(balanceIn(player, roomid) - coinsBefore[index]!).toBe(sum(changes));
    }
  },
);
