/*
 * Checks that the multiplier of a win is the same wherever it appears: in the forecast from
 * worthOf, in the message that sendOffer sends, and in the payment after the player's answer. Some
 * tests build a bare ZodiacHand and set its options themselves, others start game 4146 on a local
 * desk. Either way, tiles are put straight into the seats, and where a win is played out, that
 * happens before begin. The last tests cover the names kept for a win and the coins shown for it.
 */
import { expect, test, vi } from 'vitest';
import { Hall } from '../../src/core/wire/hallMessages.ts';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { decodePaiData } from '../../src/table/players/bestHand.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { animals } from '../../src/variants/zodiac/messages.ts';
import { beginHand, localDesk } from '../../testing/localDesk.ts';
import { plainGame } from '../mahjong/MahjongGame.ts';
import { rememberWins } from '../mahjong/rememberWins.ts';
import { ZodiacHand } from './ZodiacHand.ts';

test('a win that lights a star pays what the player was told before', () => {
  const hand = new ZodiacHand(0, { tiles: tileValues('123456789筒') }, { ...plainGame, chow: false }, () => {});
  // Anger and fate are off, so that only patterns and stars can change the multiplier.
  hand.zodiac = { maxTimes: 64, hasStars: true, hasAnger: false, hasFate: false };

  const [winner, ...others] = hand.board.seats;
  Object.assign(winner!, { hand: tiles('123456789筒 鼠鼠牛牛'), drawn: tiles('鼠') });
  // Each of the others holds thirteen different tiles, with neither 鼠 nor 牛 among them.
  for (const seat of others) seat.hand = tiles('147筒 猴猪兔马鸡蛇羊狗虎龙');
  // One star is lit beforehand. The winning set of 鼠 then lights the second.
  hand.stars[0]!.push(...tileValues('牛'));

  // This has to come before the answer, which adds 鼠 to the lit stars. The payment must equal this
  // earlier figure although two stars are lit afterwards.
  const announced = hand.worthOf(0, hand.valuesOf(0), { selfDrawn: true }).times;
  hand.begin();
  hand.answer(0, Opt_Enum_MJ.OPT_HU, tileValues('鼠').concat(1));
  expect([hand.payments[0]!.times, hand.stars[0]]).toEqual([announced, tileValues('牛鼠')]);
});

test('a win with the tile drawn after a kong counts double, which the player is told before', () => {
  setClock(new VirtualClock());
  const { game } = beginHand({ gameId: 4146 });
  const { hand } = game;
  Object.assign(hand.board.seats[0], { hand: tiles('123456789筒 鼠鼠牛牛'), drawn: tiles('鼠') });
  // The flag drawnAfterKong is what adds 杠上开花 to the self-drawn win.
  Object.assign(hand, { turn: 0, discarders: [0], drawnAfterKong: true });
  hand.begin();
  // The spy starts after begin, so find below can't pick up a multiplier sent earlier.
  const send = vi.spyOn(game, 'sendTo');
  game.sendOffer(0);
  const [, , announced] = send.mock.calls.find(([, id]) => id === animals.TILE_MULTIPLIER)!;

  hand.answer(0, Opt_Enum_MJ.OPT_HU, tileValues('鼠').concat(1));
  const [payment] = hand.payments;
  // 平胡 counts 1, and the other three count 2 each: 1×2×2×2 = 8.
  expect(payment).toMatchObject({ names: ['平胡', '自摸', '杠上开花', '无花果'], times: 8 });
  expect(announced).toMatchObject({ beishu: 8 });
});

test('a win on the tile discarded after a kong counts double, which the player is told before', () => {
  setClock(new VirtualClock());
  const { game } = beginHand({ gameId: 4146 });
  const { hand } = game;
  hand.board.seats[0].hand = tiles('123456789筒 鼠鼠牛牛');
  Object.assign(hand.board.seats[1], { hand: tiles('147筒 猴猪兔马鸡蛇羊狗虎龙'), drawn: tiles('鼠') });
  // Seat 1 is the one that draws after a kong here, so its discard of 鼠 becomes a kong discard for
  // seat 0.
  Object.assign(hand, { turn: 1, drawnAfterKong: true });
  hand.begin();
  hand.answer(1, Opt_Enum_MJ.OPT_CHU_PAI, tileValues('鼠'));
  const send = vi.spyOn(game, 'sendTo');
  game.sendOffer(0);
  const [, , announced] = send.mock.calls.find(([, id]) => id === animals.TILE_MULTIPLIER)!;

  hand.answer(0, Opt_Enum_MJ.OPT_HU, tileValues('鼠').concat(1));
  // The tile comes from another player, so 自摸 is absent: 1×2×2 = 4.
  expect(hand.payments[0]).toMatchObject({ names: ['平胡', '杠上炮', '无花果'], times: 4 });
  expect(announced).toMatchObject({ beishu: 4 });
});

test('a win names the treasures and stars that multiply it, because the settlement has to explain the multiplier', () => {
  const hand = new ZodiacHand(0, { tiles: tileValues('1筒') }, plainGame, () => {});
  hand.zodiac = { maxTimes: 64, hasStars: true, hasAnger: false, hasFate: false };
  // The flower keeps 无花果 from counting, and the single treasure doubles the win.
  hand.board.seats[0]!.rows = { flowers: tiles('春'), bao: tiles('元') };
  hand.stars[0]!.push(...tileValues('牛鼠'));
  const { kinds, times } = hand.worthOf(0, tileValues('123456789筒 鼠鼠鼠牛牛'));
  // Two stars give 2×2 = 4, so the total is 1×2×4 = 8.
  expect([...kinds.map(({ name }) => name), times]).toEqual(['平胡', '宝牌×2', '星宿×4', 8]);
});

test('the best hand in a player’s profile is named without treasures and stars, because the text would become tiny', () => {
  const desk = localDesk({ gameId: 4146 });
  const hand = new ZodiacHand(0, { tiles: [] }, plainGame, () => {});
  rememberWins(desk, hand, new Map([[0, { names: ['七对', '自摸', '宝牌×2', '星宿×4'], times: 64 }]]));
  // Only the names with a factor are dropped. 自摸 is a way of winning and stays.
  expect(decodePaiData(desk.wins.get(0)!.tiles)!.txt).toBe('七对 自摸');
});

test('of several wins in a hand, the one with the highest multiplier is named in the settlement and kept as a record', () => {
  const desk = localDesk({ gameId: 4146 });
  const hand = new ZodiacHand(0, { tiles: [] }, plainGame, () => {}) as any;
  hand.board.seats[0].rows.won = tiles('12筒');
  const [first, second] = tileValues('12筒');
  const win = { to: 0, from: [1], code: Opt_Enum_MJ.OPT_HU };
  // The better win comes first, so code that simply kept the latest win would fail here.
  hand.pay({ ...win, times: 4, names: ['七对'], tile: first });
  hand.pay({ ...win, times: 1, names: ['平胡'], tile: second });

  rememberWins(desk, hand, hand.bestWins);
  expect(hand.bestWins.get(0)).toMatchObject({ names: ['七对'], times: 4 });
  expect(desk.wins.get(0)).toMatchObject({ times: 4, winningTile: first });
});

test('the coins shown for a win are those that the other players can pay, doubled if the player has doubled', () => {
  setClock(new VirtualClock());
  const { desk, game } = beginHand({ gameId: 4146, room: 1061, balance: (seat) => (seat === 2 ? 7 : 1_000_000) });
  const push = vi.spyOn(desk.hall, 'push');

  const { hand } = game;
  Object.assign(hand.board.seats[0], { hand: tiles('123456789筒 鼠鼠牛牛'), drawn: tiles('鼠') });
  hand.turn = 0;
  // Seat 3 no longer pays, which leaves seat 1 with the full amount and seat 2 with its 7 coins.
  hand.eliminate([3]);
  hand.begin();
  game.sendOffer(0);
  const { times } = hand.worthOf(0, hand.valuesOf(0), { selfDrawn: true });
  // One of the others is out, and another one has only 7 coins.
  const paidCoins = times * desk.stake + 7;
  expect(push).toHaveBeenCalledWith(1, Hall.winValueChanged, { score: paidCoins });

  // Doubling applies to the sum after it has been limited, so seat 2 accounts for 14 in the figure
  // shown, although it has only 7 coins.
  desk.doubled = [1];
  game.sendOffer(0);
  expect(push).toHaveBeenLastCalledWith(1, Hall.winValueChanged, { score: 2 * paidCoins });
});
