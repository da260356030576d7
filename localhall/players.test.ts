/*
 * Checks what the hall server answers, pushes and stores when players send it requests, from using
 * items and buying goods to sessions, seasons and rankings. One server serves the whole run, so
 * changes to it and to the shared tables outlast a test, while the clock and the player are
 * renewed before each one. Requests go straight to the server's handlers, without a connection,
 * and are sent in the name of whoever `player` currently is. In the replies checked here, a
 * refused request contains `ret: 0`, whereas an accepted one has an empty reply or the data asked
 * for.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ActiveType } from '../src/core/constants/ActiveType.ts';
import { kOrnamentType } from '../src/core/constants/dress.ts';
import { Hall, type RequestFields, type RequestName } from '../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../src/engine/clock.ts';
import { trackRedDot } from '../testing/pushedDot.ts';
import { kinds } from './activities/offers.ts';
import { ChangeReason } from './changeReasons.ts';
import { deskOf } from './Desk.ts';
import { dayOf } from './days.ts';
import { HallServer } from './HallServer.ts';
import { addItems, collectChanges, countOf, type Prop } from './handlers/bagItems.ts';
import { openDesk } from './handlers/coinDesks.ts';
import { beginSeason, setDan } from './handlers/danTiers.ts';
import { addPayment } from './handlers/userVip.ts';
import type { Player } from './Players.ts';
import { achieveTask } from './tables/achieveTask.ts';
import { shopGoods } from './tables/shopGoods.ts';

const hall = new HallServer();
const tickets = 904;
/**
 * The sender of the next request. `sendRequest` reads this variable at each call, so a test acts
 * as somebody else by assigning another player to it.
 */
let player: Player;

beforeEach(() => {
  setClock(new VirtualClock());
  player = hall.players.createPlayer('guest', 'one');
});

/**
 * Calls the handler directly and returns its reply. The types check the name and fields of a
 * request, but the reply is `any`, so a misspelt reply field shows up only as a failed
 * expectation.
 */
const sendRequest = <Name extends RequestName>(name: Name, fields: RequestFields<Name>) =>
  hall.handlers[name]!({ hall, player, fields } as any) as any;

test('a request to use several items uses either all of them or none', () => {
  const push = vi.spyOn(hall, 'push');
  const use = (...counts: [number, number][]) =>
    sendRequest('useItems', { prop_info: counts.map(([prop_id, prop_num]) => ({ prop_id, prop_num })) });

  // Two entries for the same item add up: the player has three of item 901, not four.
  expect(use([903, 1], [901, 2], [901, 2])).toMatchObject({ ret: 0 });
  expect(use([1, 5])).toMatchObject({ ret: 0 });
  // Neither refused request may report a change of the bag. This must be checked before the
  // successful request below, which does push one.
  expect(push).not.toHaveBeenCalled();
  // Uses all three of item 901 and one of 903. That one of 903 is left afterwards also shows that
  // the refused request, which listed 903 first, took none.
  expect(use([903, 1], [901, 3])).toEqual({});

  const left = [expect.objectContaining({ item_id: 903, num: 1 }), expect.objectContaining({ item_id: 901, num: 0 })];
  expect(push).toHaveBeenCalledWith(player.user_id, Hall.bagChanged, { data: left });
});

test('goods can be paid for with any bag item, and activities are notified of the sale', () => {
  // Copies the first row of the shop, so the goods still give item 1, but cost 3 tickets. The row
  // stays in the shared table after this test, so its id must not clash with other goods.
  shopGoods.rows.push({ ...shopGoods.rows[0]!, goods_id: 999, currency: tickets, goods_price: 3 });
  addItems(hall, player, [{ prop_id: tickets, prop_num: 5 }]);

  const { [ActiveType.ActTypeCheapbean]: kind } = kinds;
  const sold = vi.fn();
  kind!.sold = sold;

  const order = { goods_id: 999, buy_nums: 1 };
  expect(sendRequest('buySeveralGoods', order)).toMatchObject({ reward: [{ prop_id: 1 }] });
  // Of the 5 tickets, the first order took 3. The remaining 2 don't cover another 3, so this order
  // is refused, takes nothing and isn't announced as a sale.
  expect(sendRequest('buySeveralGoods', order)).toMatchObject({ ret: 0 });
  expect(countOf(player, tickets)).toBe(2);
  expect(sold).toHaveBeenCalledExactlyOnceWith(hall, player, expect.objectContaining({ goods_id: 999 }), 1);
});

test.each([
  [kOrnamentType.DESKTOP, 6000002, 'eff_paizhuo'],
  [kOrnamentType.CARD_BACK, 7000002, 'eff_paibei'],
] as const)('equips a skin of type %i', (equip_type, equip_id, field) => {
  expect(sendRequest('equipSkin', { equip_type, equip_id })).toEqual({});
  expect(player.user[field]).toBe(equip_id);
  // If a type had no field assigned to it, writing to `user[undefined]` would create a property
  // with this name instead of failing.
  expect(player.user).not.toHaveProperty('undefined');
});

test('entering the hall tops up coins to the minimum of the VIP level, once a day', () => {
  // Replaces the clock of `beforeEach` because this test needs a reference to it, to move on to
  // the next day.
  const time = setClock(new VirtualClock());
  const push = vi.spyOn(hall, 'push').mockReturnValue();
  // Simulates entering the hall with these coins. Returns the coins afterwards and the rewards
  // reported during this entrance alone, which is why earlier calls of `push` are cleared first. A
  // `desk_id` other than 0 means that the player is still at a desk.
  const enterWith = (coins: number, desk_id = 0) => {
    push.mockClear();
    player.user.gold_bean = coins;
    player.place.desk_id = desk_id;
    sendRequest('requestRedDots', {});

    const reported = push.mock.calls.flatMap(([, message, content]) =>
      message === Hall.rewardReceived ? [content] : [],
    );

    return [player.user.gold_bean, reported];
  };

  addPayment(hall, player, 3000);
  // There is no top-up at a desk, nor with 7000 coins, which is above the minimum of 6000. Neither
  // entrance uses up the top-up of the day, since the third one still gets it: 6000 - 500 = 5500
  // coins.
  expect(enterWith(500, 7)).toEqual([500, []]);
  expect(enterWith(7000)).toEqual([7000, []]);

  const topUp = { window_type: 78, data: [{ prop_id: 2, prop_num: 5500 }] };
  expect(enterWith(500)).toEqual([6000, [expect.objectContaining(topUp)]]);
  expect(enterWith(500)).toEqual([500, []]);
  time.advance(24 * 3600 * 1000);
  expect(enterWith(500)[0]).toBe(6000);
  push.mockRestore();
});

test('a red dot counts the VIP levels whose reward the player hasn’t claimed, also after another login', () => {
  const dot = trackRedDot(hall, 'vip_level');
  sendRequest('requestRedDots', {});
  expect(dot()).toBe(0);
  addPayment(hall, player, 3000);
  // The payment reaches two levels at once. Claiming the reward of level 1 then leaves one.
  expect(dot()).toBe(2);
  sendRequest('useVipPrivilege', { use_free_adv: 0, use_day_free_reward: 0, recv_lv_reward: [1] });
  expect(dot()).toBe(1);

  // After a login, the client counts from 0 again.
  const countBeforeLogin = dot();
  sendRequest('requestRedDots', {});
  // The tracked count goes on from its old value, whereas the client starts again from 0. The
  // login must therefore push the full count of 1; a server that sent only the change since the
  // last push would add 0 here.
  expect(dot() - countBeforeLogin).toBe(1);
});

test('the rewards of all VIP levels contain no skin twice, because players would get coins instead', () => {
  addPayment(hall, player, 1_000_000);
  // The list of claimable levels is passed on unchanged, to claim the rewards of all nine levels
  // in a single request.
  const { can_recv_vip_lv_reward: recv_lv_reward } = sendRequest('getVipPrivileges', {});
  const push = vi.spyOn(hall, 'push');
  sendRequest('useVipPrivilege', { use_free_adv: 0, use_day_free_reward: 0, recv_lv_reward, pushreward: 1 });
  expect(recv_lv_reward).toHaveLength(9);
  // `extra_compensate` would list what the player gets in place of skins that they own already. It
  // stays empty only if no skin occurs twice among the rewards.
  const reward = expect.objectContaining({ extra_compensate: [] });
  expect(push).toHaveBeenCalledWith(player.user_id, Hall.rewardReceived, reward);
  push.mockRestore();
});

test('the rewards of VIP, account and achievement levels say what the player gets instead of a skin that they already own, and so do the item records', () => {
  addPayment(hall, player, 1_000_000);
  player.user.account_level = 5;
  const claimed = achieveTask.rows.map(({ id }) => id);
  // Marks every achievement task as claimed, which is enough for achievement level 4, and no level
  // reward as taken, so that the claim below is accepted.
  player.more.achievements = { reached: [], claimed, levels: [], bought: 0 };
  const [lantern, crown] = [20002, 20004].map((prop_id) => ({ prop_id, prop_num: 1 })) as [Prop, Prop];
  // The player must own both skins before claiming, because only then do the rewards turn into
  // coins.
  addItems(hall, player, [lantern, crown]);

  const vipClaim = { use_free_adv: 0, use_day_free_reward: 0, recv_lv_reward: [2] };
  const replacement = { prop_id: 2, prop_num: 1000 };
  expect(sendRequest('useVipPrivilege', vipClaim).reward).toContainEqual({ ...lantern, replacement });
  expect(sendRequest('claimLevelRewards', { levels: [5] }).reward).toContainEqual({ ...lantern, replacement });
  expect(sendRequest('claimAchievementLevel', { id: 4 }).reward).toEqual([{ ...crown, replacement }]);

  const { values } = sendRequest('getPrivacyRecords', { type: 2, begin_time: 0, end_time: 2 ** 31, count: 9 });
  expect(values).toContainEqual([expect.any(Number), ChangeReason.LEVEL, 2, 1000]);
  // Activities must see what the player really received, so the 1000 coins are collected and not
  // the lantern.
  const [, recordedForActivity] = collectChanges(player, () => addItems(hall, player, [lantern]));
  expect(recordedForActivity).toEqual([replacement]);
});

test('a VIP level adds extra coins to discounted coins and to the coin offers after a hand, which also show the bonus', () => {
  const reported = (act_id: number) => JSON.parse(sendRequest('getActivityDetail', { act_id }).act_data).vip_add;
  expect([reported(1856), reported(2856)]).toEqual([0, 0]);
  addPayment(hall, player, 3000);
  expect([reported(1856), reported(2856)]).toEqual([10, 10]);
  // The bonus of 10 is a percentage: 80,000 coins become 88,000 here, and 3000 become 3300 in the
  // claim below.
  expect(sendRequest('buyGoods', { goods_id: 56001 })).toMatchObject({ reward: [{ prop_id: 2, prop_num: 88_000 }] });
  expect(sendRequest('buyGoods', { goods_id: 78001 })).toMatchObject({ reward: [{ prop_id: 2, prop_num: 88_000 }] });

  const coinsBefore = player.user.gold_bean;
  sendRequest('claimActivityReward', { act_id: 2856, clearing_pay_type: 1 });
  expect(player.user.gold_bean - coinsBefore).toBe(3300);
});

test('only the players themselves receive their phone number', () => {
  player.user.telephone = '13800000000';
  const profileOf = (target_user_id: number) => sendRequest('getUser', { target_user_id });
  expect(profileOf(player.user_id).telephone).toBe('13800000000');

  const { user_id, user } = player;
  // The new player becomes the sender, so the same profile is now requested by somebody else.
  player = hall.players.createPlayer('guest', 'two');
  expect(profileOf(user_id)).toMatchObject({ name: user.name, telephone: undefined });
});

test('an activity accepts only the actions that it supports', () => {
  const act = (act_id: number, action_type: number) =>
    sendRequest('reportActivityAction', { act_id, action_type, apk_id: 201 });
  // Whether an action is valid depends on the activity: action 1 is accepted for activity 1002 but
  // refused for 1001.
  expect([act(1002, 1), act(0, 14)]).toEqual([{}, {}]);
  expect([act(1002, 99), act(1001, 1), act(7, 1)]).toMatchObject([{ ret: 0 }, { ret: 0 }, { ret: 0 }]);
});

test('a session that was about to expire at the last login doesn’t expire during the game', () => {
  const time = setClock(new VirtualClock());
  const hour = 3_600_000;
  const { qe_token, auth_token } = hall.players.openSession(player);
  time.advance(7 * 24 * hour - 1000);
  // This lookup comes one second before the week is over and has to prolong the session for both
  // tokens. Otherwise `auth_token` would be rejected an hour later, when more than seven days have
  // passed since the session was opened.
  expect(hall.players.findByToken(player.user_id, qe_token)).toBe(player);
  time.advance(hour);
  expect(hall.players.findByToken(player.user_id, auth_token)).toBe(player);
  time.advance(7 * 24 * hour);
  expect(hall.players.findByToken(player.user_id, auth_token)).toBeUndefined();
});

test('a day starts at midnight in the server’s time zone', () => {
  // 16:00 UTC is midnight in a time zone eight hours ahead. The second before it belongs to the
  // previous day, and the one 86,399 seconds later is the last of the same day.
  const midnight = Date.UTC(2026, 0, 5, 16) / 1000;
  expect(dayOf(midnight) - dayOf(midnight - 1)).toBe(1);
  expect(dayOf(midnight + 86_399)).toBe(dayOf(midnight));
});

test('players see each other in the ranking of a game, the better one first', () => {
  const game_id = 1066;
  const friend = hall.players.createPlayer('guest', 'friend');
  setDan(player, game_id, 2, 50);
  // The dan counts before the points within it: dan 3 with 0 is better than dan 2 with 50.
  setDan(friend, game_id, 3, 0);

  const names = sendRequest('getDanRanking', { game_id }).rank_list.map(
    ({ nickname }: { nickname: string }) => nickname,
  );
  // The ranking also contains others, such as players of earlier tests, so only the order of these
  // two is compared.
  const ranked = names.filter((name: string) => [player, friend].some(({ user }) => user.name === name));
  expect(ranked).toEqual([friend.user.name, player.user.name]);
});

test('players reach different places in a season, although one of them begins the next season earlier', () => {
  const time = setClock(new VirtualClock(Date.UTC(2026, 2, 2)));
  const players = ['winner', 'friend'].map((name) => hall.players.createPlayer('guest', name));
  // Both get the same dan and differ by a single point, 60,000 and 59,999. The values are high
  // enough to put them ahead of everybody else.
  for (const [index, other] of players.entries()) setDan(other, 1066, 36, 60_000 - index);

  time.advance(90 * 24 * 3600 * 1000);
  const places = players.map((other) => {
    // The winner has already moved to the next season when the friend's place is determined. Their
    // old result must still count then, or the friend would be first, too.
    beginSeason(hall, other);
    player = other;
    return sendRequest('getPastDanSeasons', {}).season_list[0].records[0].sort;
  });
  expect(places).toEqual([1, 2]);
});

test('the list of recent hands contains those of the requested player, and the same ones each time for a bot', () => {
  openDesk(hall, 1011, [player]);
  const desk = deskOf(hall, player)!;
  desk.endHand([0, 0, 0, 0]);

  const bot = desk.players.find((uid) => uid !== player.user_id)!;
  const handsOf = (target_user_id: number) => sendRequest('getRecentHands', { target_user_id }).game_record_list;
  expect(handsOf(player.user_id)).toHaveLength(1);
  expect(handsOf(bot)).toContainEqual(expect.objectContaining({ room_id: 1011 }));
  // A bot's hands must not change between two requests, or a client that asks again would see a
  // different history.
  expect(handsOf(bot)).toEqual(handsOf(bot));
});

test('the town lists the player who has last won against its owner first', () => {
  const friend = hall.players.createPlayer('guest', 'friend');
  openDesk(hall, 1011, [player, friend]);
  const desk = deskOf(hall, player)!;
  // Scores are in the order of the seats, so they are derived from `desk.players`. The friend wins
  // the 100 that each of the three others loses.
  desk.endHand(desk.players.map((uid) => (uid === friend.user_id ? 300 : -100)));

  expect(sendRequest('getTownOpponents', { ftype: 1 }).list[0]).toMatchObject({ name: friend.user.name });
  // Seen from the friend's town, the player has only lost, so they aren't listed. Bots are
  // recognised by the fact that the server has no player with their id.
  player = friend;
  const bots = sendRequest('getTownOpponents', { ftype: 1 }).list.map(({ uid }: { uid: number }) => uid);
  expect(bots.every((uid: number) => !hall.players.find(uid))).toBe(true);
});
