/*
 * Feeds server messages to the blood battle steps and checks what they leave behind in the hand's
 * data. The steps run on a hand-made table: real `bloodData` with an empty board for four seats,
 * and a desk whose methods do nothing. `data`, `table` and the window manager in `hub` are shared
 * by the tests and replaced before each one. A test whose step needs more of the table, the desk
 * or the window manager adds those methods before it plays the message.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { log } from '../../engine/log.ts';
import { hub } from '../../hub.ts';
import { emptyBoard, isHandOpen } from '../board/Board.ts';
import { tiles, tileValues } from '../board/notation.ts';
import { bloodData } from './bloodData.ts';
import { bloodSteps, restoreExchange } from './bloodSteps.ts';
import { bloodMessages } from './messages.ts';
import { swapDirectionOf } from './swapRoutes.ts';

/**
 * Keeps the real window manager, because `hub` is shared and each test replaces this field.
 */
const { uiManager } = hub;
let data: bloodData;
let table: any;
beforeEach(() => {
  hub.uiManager = { HideFrm: vi.fn(), getUiFrm: vi.fn() } as never;
  setSession({ mySite: 0 });
  data = new bloodData();
  data.board = emptyBoard(4);
  const gameDesk = { deskLight_show: () => {}, deskLeftNum: { stopTimer: () => {} }, sortGivenUpSuit: () => {} };
  // The table and its data need the same board: `handleSuits` writes suits through `client.board`,
  // while the exchange reads hands through `data.board`.
  table = { data, board: data.board, gameDesk };
});
afterEach(() => {
  hub.uiManager = uiManager;
});

test('shows the suits given up by other players only when all have chosen, even if the server sends them earlier', () => {
  const receive = (dqProcess: number) => {
    // Every message already contains all four suits, so only `dqProcess` decides which of them are
    // shown.
    const dqArr = [1, 2, 3, 1].map((dqValue) => ({ dqFlag: 1, dqValue, lastPai: 0 }));
    bloodSteps[bloodMessages.GIVEN_UP_SUITS]!.play!(table, { dqProcess, dqArr });
    return data.board.seats.map(({ givenUpSuit }) => givenUpSuit);
  };

  // With progress 1, no suit is stored. With 2, only seat 0 gets its suit, because it is `mySite`.
  // With 3, all seats do.
  expect([1, 2, 3].map(receive)).toEqual([
    [0, 0, 0, 0],
    [1, 0, 0, 0],
    [1, 2, 3, 1],
  ]);
});

test('after a reconnect, the player still sees the tiles they are giving away', () => {
  data.board.seats[0]!.hand = tiles('1123条 456万');

  const [chuPai1, chuPai2, chuPai3] = tileValues('113条') as [number, number, number];
  const out = { chuPai1, chuPai2, chuPai3, tuijianPai1: 0, tuijianPai2: 0, tuijianPai3: 0 };
  // In `kouPai`, 1 means giving tiles away, 2 keeping the hand, and 0 that the player hasn't
  // chosen yet.
  const playerData = [1, 0, 2, 0].map((kouPai) => ({ luanHuan: 3, kouPai }));

  // Progress 2 is below `EXCHANGE_OVER`, so the choice is restored. As `chuPai1` is set, the
  // recommended tiles, which are all 0 here, are ignored.
  restoreExchange(table, { changeProcess: 2, playerData, ...out });
  expect([data.hand.picks!.map(({ value }) => value), data.hasGiven]).toEqual([tileValues('113条'), true]);
  // The player's own tiles are put forward. Seat 1 hasn't chosen yet, and seat 2 keeps its hand.
  expect([0, 1, 2].map((site) => data.putForward(site))).toEqual([data.hand.picks, [], []]);
});

test('tiles are exchanged even if the server doesn’t repeat which ones the player gives away', async () => {
  // Every seat needs tiles, even unknown ones, because `showExchange` stops early if any hand is
  // empty.
  for (const seat of data.board.seats) seat.hand = tiles('??? ????');
  data.board.seats[0]!.hand = tiles('1123条 456万');
  Object.assign(table, { align: () => {}, sendRequest: vi.fn() });
  Object.assign(table.gameDesk, { putForward: () => {}, exchange: () => {} });
  Object.assign(hub.uiManager, { getUiFrmPromise: async () => null });

  const [tuijianPai1, tuijianPai2, tuijianPai3] = tileValues('113条') as [number, number, number];
  const playerData = [1, 1, 1, 1].map((kouPai) => ({ luanHuan: 3, kouPai }));
  // With `chuPai1` at 0, `givenTilesOf` takes the recommended tiles as the ones given away, and
  // they become the player's picks.
  restoreExchange(table, { changeProcess: 2, playerData, chuPai1: 0, tuijianPai1, tuijianPai2, tuijianPai3 });
  expect(data.putForward(0).map(({ value }) => value)).toEqual(tileValues('113条'));

  const [ruPai1, ruPai2, ruPai3] = tileValues('789筒') as [number, number, number];
  // The zeros make `nameGivenTiles` fill in the picks restored above. It has to read them before
  // `endTileChoice` clears them.
  const given = { chuPai1: 0, chuPai2: 0, chuPai3: 0 };
  const exchange = { siteArr: [0, 1, 2, 3], saiZi: 1, ruPai1, ruPai2, ruPai3, ...given };
  await bloodSteps[bloodMessages.HUAN_SAN_Z_ANI]!.play!(table, exchange);
  expect(data.board.seats[0]!.hand.map(({ value }) => value)).toEqual(tileValues('2条 456万 789筒'));
  expect(table.sendRequest).toHaveBeenCalled();
});

test('requests the whole table if the server has chosen the tiles for a player and doesn’t send which ones', async () => {
  const warn = vi.spyOn(log, 'warn').mockReturnValue();
  for (const seat of data.board.seats) seat.hand = tiles('1123条 456万');
  // The player had only picked one tile.
  data.hand.picks = data.board.seats[0]!.hand.slice(0, 1);
  Object.assign(table, { align: () => {}, requestFullTable: vi.fn(), sendRequest: vi.fn() });
  Object.assign(table.gameDesk, { putForward: () => {} });

  // The single pick fills only `chuPai1`, and the other two values become 0. No exchange is
  // possible with these, so the board stays as it is and nothing is animated.
  const exchange = { siteArr: [0, 1, 2, 3], saiZi: 1, chuPai1: 0, ruPai1: 32, ruPai2: 33, ruPai3: 34 };
  await bloodSteps[bloodMessages.HUAN_SAN_Z_ANI]!.play!(table, exchange);
  expect(table.requestFullTable).toHaveBeenCalled();
  // The server waits for this confirmation before it goes on.
  expect(table.sendRequest).toHaveBeenCalled();
  warn.mockRestore();
});

test('a player keeps their tiles if nobody else exchanges any', async () => {
  for (const seat of data.board.seats) seat.hand = tiles('1123条 456万');
  Object.assign(table, { align: () => {}, sendRequest: () => {} });
  Object.assign(table.gameDesk, { putForward: () => {} });

  const [chuPai1, chuPai2, chuPai3] = tileValues('113条') as [number, number, number];
  // Only seat 0 takes part and the received values are 0, so there is nobody to trade with.
  const exchange = { siteArr: [0], saiZi: 1, chuPai1, chuPai2, chuPai3, ruPai1: 0, ruPai2: 0, ruPai3: 0 };
  await bloodSteps[bloodMessages.HUAN_SAN_Z_ANI]!.play!(table, exchange);
  expect(data.board.seats[0]!.hand).toEqual(tiles('1123条 456万'));
});

test('in a replay, exchanged tiles lie face up in front of the players who give them away, and then in the other hands', async () => {
  const { seats } = data.board;
  const openSeats = seats.slice(1);
  for (const seat of seats) seat.hand = tiles('123条 456万');
  for (const tile of openSeats.flatMap(({ hand }) => hand)) tile.facing = 'up';

  const given: string[][] = [];
  const signs: unknown[] = [];
  const describe = (site: number) => data.putForward(site).map(({ value, facing }) => `${value} ${facing}`);
  // `showGivenTiles` aligns the table while the choices are still recorded. `endTileChoice` clears
  // them right afterwards, so this is the moment to read what lies in front of the players.
  table.align = () => {
    given.push(...seats.map((_, site) => describe(site)));
    signs.push(...seats.map((_, site) => data.seatMarks(site).sign));
  };
  // Without this, no seat would show a sign anyway, and the check of `signs` would prove nothing.
  data.isChoosing = true;
  Object.assign(table, { sendRequest: () => {}, gameDesk: { putForward: () => {}, exchange: () => {} } });
  Object.assign(hub.uiManager, { getUiFrmPromise: async () => null });

  // A report with `out` counts as a replay. Its values are sorted before use, so 321 is expected
  // as 123 below.
  const exchange = { siteArr: [0, 1, 2, 3], saiZi: 1, out: seats.map(() => tileValues('321条')) };
  await bloodSteps[bloodMessages.HUAN_SAN_Z_ANI]!.play!(table, exchange);
  expect(given).toEqual(seats.map(() => tileValues('123条').map((value) => `${value} up`)));
  // The player's own tiles were turned face up for the exchange, but the hand is concealed again
  // afterwards.
  expect(seats.map(isHandOpen)).toEqual([false, true, true, true]);
  // The panels no longer show who has chosen.
  expect(signs).toEqual(seats.map(() => undefined));
});

test('the die decides the direction of the exchange; without a die, tiles go to the next higher seat', () => {
  expect([0, 1, 2, 3, 4, 5, 6].map((die) => swapDirectionOf(die, 4))).toEqual([
    'counter',
    ...['clockwise', 'clockwise', 'across', 'across', 'counter', 'counter'],
  ]);
});

test('a tile of the given-up suit keeps its mark next to advice to discard it', () => {
  const seat = data.board.seats[0]!;
  // Suit 3 is 筒, so the drawn 9筒 belongs to the given-up suit, while the first tile of the hand,
  // 1万, doesn't.
  Object.assign(seat, { hand: tiles('123456789万 1123条'), drawn: tiles('9筒'), givenUpSuit: 3 });
  data.hand.ready = tileValues('9筒');

  // The two marks are separate: `markOf` returns the advice, and `worthMarkOf` the sign of the
  // given-up suit, so neither replaces the other.
  const marks = [seat.drawn[0]!, seat.hand[0]!].map((tile) => [data.markOf(tile, true), data.worthMarkOf(tile, true)]);
  expect(marks).toEqual([
    ['ting', 'que'],
    [null, null],
  ]);
});
