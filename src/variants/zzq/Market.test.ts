/*
 * Checks the market rules by applying single moves to small hand-made markets, and the client's
 * bookkeeping by feeding `Moves` with delayed, refused and reordered answers. A move goes through
 * `tryMove` first and through `answer` later, and the result is read from `shown` or from the
 * market object that was passed to `Moves`, which `answer` changes in place. The last test plays
 * random games in which a second market, changed only by `applyMove`, acts as the server that the
 * client must match.
 */
import { expect, test } from 'vitest';
import { seededRandom } from '../../../localhall/mahjong/seededRandom.ts';
import { prices } from '../../../localhall/market/computer.ts';
import { tileValues } from '../../table/board/notation.ts';
import { PLAIN_VALUES } from '../../table/rules/blocks.ts';
import {
  applyMove,
  copyMarket,
  emptyMarket,
  insert,
  MARKED,
  type Market,
  MERGED,
  MOVE_CODE,
  type Move,
  Moves,
  mergeableValues,
} from './Market.ts';
import { nearestWin, totalMultiple, worthOf } from './worth.ts';

/**
 * All tiles of one call get the same flag, so a hand with a marked tile is joined from two calls.
 */
const tiles = (text: string, flag = 0) => tileValues(text).map((value) => ({ value, flag }));

test('merging four equal tiles into one makes room in the hand, and a marked tile doubles its value', () => {
  const [two, red] = tileValues('2条 中');
  const market: Market = {
    ...emptyMarket(),
    crystals: 6,
    shop: tiles('中'),
    hand: [...tiles('白', MARKED), ...tiles('222345条 123万 中中')],
    boxes: [...tiles('2条'), ...tiles('白'), { value: 0, flag: 0 }],
  };

  expect(mergeableValues(market)).toEqual([two]);
  // Three of the tiles come from the hand and the fourth from box 0, which is then free for the
  // purchase below. The hand shrinks from 12 tiles to 10, while its capacity falls from 14 to 12.
  expect(applyMove(market, { act: MOVE_CODE.merge, optPai: two }, prices)).toBe(true);
  expect(market.hand).toContainEqual({ value: two, flag: MERGED });
  expect(applyMove(market, { act: MOVE_CODE.buy, optPai: red, optIdx: 0, optIdx1: 0 }, prices)).toBe(true);
  expect(market.crystals).toBe(4);
  expect(applyMove(market, { act: MOVE_CODE.take, optPai: red, optIdx: 0 }, prices)).toBe(true);

  const white = market.boxes[1]!.value;
  // The hand holds 11 tiles here, so this one fills the last of its 12 places.
  expect(applyMove(market, { act: MOVE_CODE.take, optPai: white, optIdx: 1 }, prices)).toBe(true);

  const worth = worthOf(market.hand);
  expect(worth).toMatchObject({ canWin: true, more: 2, causes: ['平胡', '合成×2', '宝牌×2'] });
  expect(totalMultiple(worth)).toBe(2 * worth.times);
});

test('after four equal tiles were merged, the merged tile is placed where the server has put it: in the hand or in one of the player’s boxes', () => {
  const market = { ...emptyMarket(), hand: tiles('2345678条 123万 中中'), boxes: tiles('222条') };
  const [optPai] = tileValues('2条');
  // `answer` writes into the market given to `Moves`, so each call needs its own copy. The merge
  // isn't shown until it is answered.
  const mergeTo = (position: number) => {
    const moves = new Moves(copyMarket(market), prices);
    const merge = { act: MOVE_CODE.merge, optPai };
    moves.tryMove(merge);
    moves.answer(merge, true, position);
    return { handSize: moves.shown.hand.length, boxFlags: moves.shown.boxes.map(({ flag }) => flag) };
  };

  // One 2条 comes from the hand and three from the boxes, which leaves 11 tiles. The merged one
  // would fit into the hand, so only the given position can put it into box 0.
  expect(mergeTo(-1)).toEqual({ handSize: 12, boxFlags: [0, 0, 0] });
  expect(mergeTo(0)).toEqual({ handSize: 11, boxFlags: [MERGED, 0, 0] });
});

test('a tile from a refreshed shop goes to its box even if an earlier move wasn’t confirmed before it was bought', () => {
  const [oldShop, newShop] = [tiles('123456条'), tiles('123456筒')];
  const market: Market = { ...emptyMarket(), crystals: 9, shop: oldShop };
  const moves = new Moves(market, prices);
  const refresh = { act: MOVE_CODE.refresh };
  const lock = { act: MOVE_CODE.lock };
  const buy = { act: MOVE_CODE.buy, optPai: newShop[0]!.value, optIdx: 0, optIdx1: 0 };

  expect([moves.tryMove(refresh), moves.tryMove(lock)]).toEqual([true, true]);
  // The lock is still awaited, so `Moves` keeps a confirmed market that contains the old shop.
  moves.answer(refresh, true);
  // `moves` holds this same object, so the assignment acts like new tiles sent by the server.
  market.shop = [...newShop];
  expect(moves.tryMove(buy)).toBe(true);
  moves.answer(lock, true);
  // The confirmed market still has the old shop, where this tile is missing, so the move must be
  // applied to the server's latest market instead.
  moves.answer(buy, true);
  expect([market.boxes[0], market.shop[0]!.value]).toEqual([newShop[0], 0]);
});

test('a hand is named after all its patterns, the most valuable first', () => {
  expect(worthOf(tiles('111222333444条 99条')).name).toBe('清一色 对对胡');
});

test('a kong is sold for the price of four tiles', () => {
  const market: Market = { ...emptyMarket(), hand: tiles('12条'), groups: tiles('9筒') };
  const [nine] = tileValues('9筒');
  // Index 0 of the hand holds another tile, so the sale falls through to the kongs.
  expect(applyMove(market, { act: MOVE_CODE.sell, optPai: nine }, prices)).toBe(true);
  expect(market).toMatchObject({ crystals: 4 * prices.sale1, groups: [], hand: tiles('12条') });
});

test.each([
  ['2222345条 123万 中中', PLAIN_VALUES],
  ['19万 东', tileValues('123456789条 东南西北中发白')],
])('the nearest winning hand to %s only uses allowed tiles', (text, allowed) => {
  const hand = nearestWin(tiles(text), allowed);
  expect(worthOf(hand).canWin).toBe(true);
  expect(hand.every(({ value }) => allowed.includes(value))).toBe(true);
});

/** Returns a random move, which the rules may not allow. */
function randomMove({ shop, hand, boxes }: Market, randomBelow: (end: number) => number): Move {
  // The hand can run empty, so its tile may be undefined. Such a move counts as value 0 and is
  // refused. Shop and boxes keep their length when a tile leaves, so their indexes stay valid.
  const [inShop, inHand, box] = [randomBelow(shop.length), randomBelow(hand.length), randomBelow(boxes.length)];
  const fromBox = { optPai: boxes[box]!.value, optIdx: box };
  const fromHand = { optPai: hand[inHand]?.value, optIdx: inHand };
  const moves: Move[] = [
    { act: MOVE_CODE.buy, optPai: shop[inShop]!.value, optIdx: inShop, optIdx1: box },
    { act: MOVE_CODE.sellFromBox, ...fromBox },
    { act: MOVE_CODE.take, ...fromBox },
    { act: MOVE_CODE.store, ...fromHand, optIdx1: box },
    { act: MOVE_CODE.sell, ...fromHand },
    { act: MOVE_CODE.extend },
    { act: MOVE_CODE.exchangeBox, ...fromBox, optPai1: fromHand.optPai, optIdx1: inHand },
    { act: MOVE_CODE.exchangeHand, ...fromHand, optPai1: fromBox.optPai, optIdx1: box },
    { act: MOVE_CODE.merge, optPai: mergeableValues({ shop, hand, boxes } as Market)[0] },
  ];

  return moves[randomBelow(moves.length)]!;
}

test.each([
  'only sends responses',
  'sends hand and crystals after each response',
  'sends hand and crystals before each response',
])(
  'even if moves are refused or delayed, the client ends up with the same tiles and crystals as a server that %s',
  (reporting) => {
    // A fixed seed repeats the same games on each run, so a failure can be reproduced.
    const randomBelow = seededRandom(7);
    const randomTile = () => ({
      value: PLAIN_VALUES[randomBelow(PLAIN_VALUES.length)]!,
      flag: randomBelow(12) ? 0 : MARKED,
    });

    for (let game = 0; game < 300; game++) {
      const server: Market = { ...emptyMarket(), crystals: 30, shop: Array.from({ length: 6 }, randomTile) };
      // 13 tiles leave one place free. `insert` keeps the order that the client's moves also keep,
      // so indexes mean the same tile on both sides.
      for (let count = 0; count < 13; count++) insert(server.hand, randomTile());
      const moves = new Moves(copyMarket(server), prices);
      // Both queues are first in, first out: `sent` holds moves that the server hasn't handled,
      // `events` what the client hasn't received.
      const sent: Move[] = [];
      const events: (() => void)[] = [];
      const answer = (move: Move, isRefused = false) => {
        const isDone = !isRefused && applyMove(server, move, prices);
        // A copy, because later moves change the server's hand while this report is still waiting.
        const { crystals, hand } = copyMarket(server);
        const reports = [() => moves.answer(move, isDone), () => Object.assign(moves.serverMarket, { crystals, hand })];
        // With the report first, the client already has the new crystals when the response arrives
        // and mustn't change them twice.
        if (reporting.includes('before')) reports.reverse();
        if (reporting.includes('only')) reports.pop();
        events.push(...reports);
      };
      for (let step = 0; step < 40; step++) {
        const move = randomMove(moves.shown, randomBelow);
        if (moves.tryMove(move)) sent.push(move);
        // About every second step the server handles its oldest move, and refuses one in four of
        // them.
        if (sent.length && randomBelow(2)) answer(sent.shift()!, !randomBelow(4));
        while (events.length && randomBelow(2)) events.shift()!();
      }
      for (const move of sent) answer(move);
      for (const event of events) event();
      // Nothing is pending any more, so `shown` must equal the server's market too.
      expect([moves.serverMarket, moves.shown]).toEqual([server, server]);
    }
  },
);
