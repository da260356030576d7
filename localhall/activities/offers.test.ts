/*
 * Checks which offers the hall makes in a given scene, depending on the player's coins and
 * diamonds, the room and what the player has already seen. Some tests ask for one scene with a new
 * player through `offeredIds`. Others keep one player over several requests, because an offer that
 * was shown or opened changes what comes next. Expected lists are compared as a whole, so an
 * additional offer or another order fails too.
 */
import { expect, test } from 'vitest';
import { SCENE_TYPE } from '../../src/core/constants/SCENE_TYPE.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { HallServer } from '../HallServer.ts';
import { events, handlers } from '../handlers/activities.ts';
import { COINS, CRYSTALS } from '../items.ts';

const [RELIEF, CHEAP_COINS, DISCOUNT_GIFT] = [1074, 1004, 917];
const [SIMPLE, SIMPLE_CRYSTALS, REBORN, AGAIN, KING, REFILLS] = [879, 880, 906, 947, 1000, 1916];
const [AGAIN_CRYSTALS, PAYBACK] = [1947, 1856];
const [HAMMER_DISCOUNT, STAMINA_AIRDROP] = [918, 1928];
const [LUCK, TRIAL_MONEY, TRIAL_ON_LEAVING, ENVELOPE] = [1882, 1091, 1092, 1070];

/**
 * Returns the ids of the activities offered to a new player with these balances. Every call has
 * its own clock, hall and player, so no case is affected by offers that another one has used up.
 * The default of 1000 diamonds keeps a lack of diamonds from deciding the result unless a test
 * asks for that.
 */
function offeredIds(coins: number, scene_id: number, parameters: object, diamonds = 1000): number[] {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  Object.assign(player.user, { gold_bean: coins, holy_bean: diamonds });
  const { act_list } = (handlers.getSceneActivities as any)({ hall, player, fields: { scene_id, parameters } });
  return act_list.map(({ act_id }: { act_id: number }) => act_id);
}

// `prop_num` is the amount that the player lacks, not the amount that the room requires. The cheap
// coins are offered up to 80,000 missing coins: 79,000 is within that limit, 220,000 is not.
test.each([
  ['a player who lacks some coins for a room sees the offer of cheap coins', 80_000, COINS, 79_000, [CHEAP_COINS]],
  ['a player who lacks more coins than the cheap pack contains doesn’t see that offer', 80_000, COINS, 220_000, []],
  ['a player with hardly any coins sees the free relief coins', 100, COINS, 220_000, [RELIEF]],
  ['a player who lacks another currency sees no offer of coins', 100, CRYSTALS, 60, []],
])('%s', (_, coins, prop_id, prop_num, expected) => {
  const parameters = { prop_id: String(prop_id), prop_num: String(prop_num) };
  expect(offeredIds(coins, SCENE_TYPE.TOO_POOR_FOR_ROOM, parameters)).toEqual(expected);
});

test('a player who lacks some coins for a room, and the diamonds for cheap coins, is offered a discounted pack', () => {
  // The missing 49,000 coins are below the limit of the cheap coins, so only the 10 diamonds rule
  // that offer out.
  const parameters = { prop_id: String(COINS), prop_num: '49000' };
  expect(offeredIds(9000, SCENE_TYPE.TOO_POOR_FOR_ROOM, parameters, 10)).toEqual([DISCOUNT_GIFT]);
});

// For the cases of leaving a room, the player's coins plus `prop_num` give the amount needed: 9000
// + 91,000 = 100,000 leads to refills, while 9000 + 41,000 = 50,000 leads to a single pack.
test.each([
  [
    'a player who is out of coins in a low room gets the smallest rescue offer',
    0,
    SCENE_TYPE.OUT_OF_COINS,
    { room_id: '1001' },
    [SIMPLE],
  ],
  [
    'a player who is out of coins in a high room gets the largest rescue offer',
    0,
    SCENE_TYPE.OUT_OF_COINS,
    { room_id: '1003' },
    [KING],
  ],
  [
    'a player who is out of crystals gets a rescue offer with crystals, because coins don’t help there',
    90_000,
    SCENE_TYPE.OUT_OF_COINS,
    { room_id: '1101' },
    [SIMPLE_CRYSTALS],
  ],
  [
    'a player who wants to continue after losing all crystals sees no offer of coins',
    90_000,
    SCENE_TYPE.NO_OTHER_TABLE,
    { room_id: '1101' },
    [],
  ],
  [
    'in games that calculate the value of each tile, a player who is out of coins gets an offer that shows how much their hand can still win',
    0,
    SCENE_TYPE.OUT_OF_COINS,
    { room_id: '1061' },
    [REBORN],
  ],
  [
    'a player who has to leave the room and lacks many coins gets the offer of automatic coin refills',
    9000,
    SCENE_TYPE.ROOM_CHANGE,
    { prop_id: '2', prop_num: '91000' },
    [REFILLS],
  ],
  [
    'a player who has to leave a high room gets no offer of refills, because these wouldn’t give them enough coins',
    200_000,
    SCENE_TYPE.ROOM_CHANGE,
    { prop_id: '2', prop_num: '100000', room_id: '1003' },
    [],
  ],
  [
    'a player who has to leave the room and lacks some coins gets the offer of a single pack of coins',
    9000,
    SCENE_TYPE.ROOM_CHANGE,
    { prop_id: '2', prop_num: '41000' },
    [AGAIN],
  ],
  [
    'a player who has to leave a room that is played for crystals gets the offer of a single pack of crystals',
    90_000,
    SCENE_TYPE.ROOM_CHANGE,
    { prop_id: String(CRYSTALS), prop_num: '80', room_id: '1101' },
    [AGAIN_CRYSTALS],
  ],
  [
    'a player who has hardly any coins left gets the free relief coins and the offer of automatic coin refills',
    90,
    SCENE_TYPE.ROOM_CHANGE,
    { prop_id: '2', prop_num: '49910' },
    [RELIEF, REFILLS],
  ],
])('players who lack coins at a table get a suitable offer: %s', (_, coins, scene, parameters, expected) => {
  expect(offeredIds(coins, scene, parameters)).toEqual(expected);
});

test.each([
  ['hammers', SCENE_TYPE.MISSING_HAMMERS, HAMMER_DISCOUNT],
  ['stamina', SCENE_TYPE.MISSING_STAMINA, STAMINA_AIRDROP],
])('players who lack %s get an offer, but the next time they can go to the shop', (_, scene_id, offerId) => {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  // Both requests must come from the same player in the same hall, which is why this test doesn't
  // use `offeredIds`: a new player would get the offer again.
  const getOffers = () => (handlers.getSceneActivities as any)({ hall, player, fields: { scene_id } }).act_list;
  expect(getOffers()).toMatchObject([{ act_id: offerId }]);
  expect(getOffers()).toEqual([]);
});

test('players are offered coins back after a hand only if it was played for coins', () => {
  // Looks for one id instead of comparing the list, so other offers in this scene don't matter.
  // The two rooms differ in currency: 1001 is played for coins, 1101 for crystals.
  const isOffered = (room_id: string) => offeredIds(90_000, SCENE_TYPE.SETTLEMENT, { room_id }).includes(PAYBACK);
  expect([isOffered('1001'), isOffered('1101')]).toEqual([true, false]);
});

/** Plays hands, and returns the activities that open after each. The player sees those from hand `firstSeen` on. */
function offersAfterHands(count: number, firstSeen: number): number[][] {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');
  const { getSceneActivities, getActivityDetail } = handlers as Record<string, any>;

  const offersAfterHand = (_: unknown, index: number): number[] => {
    // Reports a played hand directly to the activities, without playing one. This has to happen
    // before the request below, which asks what opens after that hand.
    events.played!(hall, player, { room: 1001, plan: {} } as never, 1);
    const fields = { scene_id: SCENE_TYPE.AFTER_HAND, parameters: { room_id: '1001' } };
    const ids = getSceneActivities({ hall, player, fields }).act_list.map(({ act_id }: { act_id: number }) => act_id);

    // The client requests the details when it opens the activity, unless the player has started the next hand by then.
    const isSeen = index + 1 >= firstSeen;
    // Requesting the details is what counts as seeing an activity. `index` starts at 0, so with
    // `firstSeen` = 5 the details are first requested after the fifth hand, at index 4.
    if (isSeen) for (const act_id of ids) getActivityDetail({ hall, player, fields: { act_id, room_id: '1001' } });
    return ids;
  };
  // `Array.from` calls the function in order of the index, so the hands follow one another for the
  // same player.
  return Array.from({ length: count }, offersAfterHand);
}

test('at most one activity opens after each hand, and those that the player hasn’t seen open after a later one', () => {
  // If everything is seen at once, the trial money opens only after the first hand. Envelopes
  // follow after hands 3 and 6, and the offer of luck after hand 5.
  expect(offersAfterHands(7, 1)).toEqual([[TRIAL_MONEY], [], [ENVELOPE], [], [LUCK], [ENVELOPE], []]);
  const unseen = [[TRIAL_MONEY], [TRIAL_MONEY], [ENVELOPE], [TRIAL_MONEY]];
  // Unseen trial money returns after hands 2, 4 and 5, but gives way to the envelope after hand 3.
  // As it takes hand 5 and the envelope hand 6, the offer of luck moves from hand 5 to hand 7.
  expect(offersAfterHands(7, 5)).toEqual([...unseen, [TRIAL_MONEY], [ENVELOPE], [LUCK]]);
});

test('no activity opens after a hand in which the player has won the jackpot', () => {
  // The jackpot is full after 15 hands, when a red envelope would be due.
  expect(offersAfterHands(18, 1).slice(-4)).toEqual([[], [], [], [ENVELOPE]]);
});

test('players who have seen the offer of trial money after a hand are not offered the same game when they leave', () => {
  setClock(new VirtualClock());
  const hall = new HallServer();
  const player = hall.players.createPlayer('guest', 'a');

  const offeringRoom = (act_id: number) => {
    const { act_data } = (handlers.getActivityDetail as any)({ hall, player, fields: { act_id } });
    return JSON.parse(act_data).trigger_room_list[0].room_id;
  };

  // The order matters. The first request shows that the offer on leaving names room 1001 as long
  // as the trial money is unseen. The second one opens the trial money, after which the offer on
  // leaving has room 0.
  const rooms = [TRIAL_ON_LEAVING, TRIAL_MONEY, TRIAL_ON_LEAVING].map(offeringRoom);
  expect(rooms).toEqual([1001, 1001, 0]);
});
