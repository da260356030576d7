/*
 * Runs the handlers in `changes` directly on a fresh board and checks the resulting market. The
 * tests set the player's own place to 2 first, because hand messages for another `pSite` are
 * ignored. Later messages build on the state that earlier ones left, so their order matters.
 */
import { expect, test } from 'vitest';
import { setSession } from '../../demo/setSession.ts';
import { MOVE_CODE, moveHandlers } from './Market.ts';
import { changes, emptyMarketBoard } from './MarketBoard.ts';
import { messages } from './messages.ts';

const tile = (paiVal: number) => ({ paiVal, paiFlag: 0 });

test('empty places that the server adds to a hand don’t count as tiles', () => {
  setSession({ mySite: 2 });
  const board = emptyMarketBoard();
  changes[messages.GRANTED_TILES]!(board, { pSite: 2, cardInfo: [11, 12, 0, 0].map(tile) } as never);
  expect(board.market.hand.map(({ value }) => value)).toEqual([11, 12]);
});

test.each([
  ['a player who was ready in the last round no longer counts as ready', [], false],
  ['a player who has run out of coins still counts as ready', [false, false, true], true],
])('at the start of a round, the ready state is correct even if the server doesn’t send it: %s', (_, out, isReady) => {
  setSession({ mySite: 2 });
  const board = { ...emptyMarketBoard(), out };
  // Makes `isReady` true first, so that the round start has something to reset. It stays true only
  // if `out[2]` is true.
  changes[messages.READY_STATE]!(board, { pSite: 2, readyState: 1 });
  changes[messages.ROUND_START]!(board, { round: 2, time: 60, maxRound: 6 });
  expect(board.market.isReady).toBe(isReady);
});

test.each([
  ['before', true],
  ['after', false],
])(
  'the new tile that a player gets for merging four tiles is added only once, whether the whole hand arrives before or after it: %s',
  (_, isFirst) => {
    setSession({ mySite: 2 });

    const board = emptyMarketBoard();
    const sendHand = (values: number[]) =>
      changes[messages.HAND_STATE]!(board, {
        pSite: 2,
        cardInfo: values.map((value) => ({ ...tile(value), paiFlag: value === 11 ? 11 : 0 })),
      } as never);

    changes[messages.GRANTED_TILES]!(board, { pSite: 2, cardInfo: [11, 11, 11, 11, 12, 13].map(tile) } as never);
    moveHandlers[MOVE_CODE.merge]!(
      board.market,
      { act: MOVE_CODE.merge, optPai: 11, optIdx: 0, optPai1: 0, optIdx1: 0 },
      {} as never,
    );

    // `MERGED_TILE` compares the current hand with this one. If they are equal, it adds the 7 and
    // takes out the 13; if the whole hand has arrived since, it only fills the box.
    board.handAfterMerge = [...board.market.hand];
    // The 13 is moved to a box to make room for the new tile.
    if (isFirst) sendHand([11, 12, 7]);

    const gift = { ...tile(7), type: 1, toIndex: 2, moveNum: 1, moveToBagTab: [{ ...tile(13), toIndex: 0 }] };
    changes[messages.MERGED_TILE]!(board, gift);

    const { hand, boxes } = board.market;
    // `sort` without a comparator compares numbers as text, which puts 7 after 12.
    expect([hand.map(({ value }) => value).sort(), boxes[0]!.value]).toEqual([[11, 12, 7], 13]);
  },
);
