/*
 * Writes summaries with `writeSummary` and reads them with the client's own `readDetails`, so that
 * a change to the format on one side only is noticed. The hands are dealt but not played, and the
 * scores and wins are passed in directly.
 */
import { expect, test } from 'vitest';
import { readDetails } from '../../src/hall/me/records/details_user.ts';
import { COPIED_FLAG, WILD_FLAG } from '../../src/table/board/Board.ts';
import type { Desk } from '../Desk.ts';
import { CiHand } from '../lymj/CiHand.ts';
import { Hand } from './Hand.ts';
import { plainGame } from './MahjongGame.ts';
import { writeSummary } from './summary.ts';

test('the client can read the summary of a hand', () => {
  // The values 11 to 19 repeat. Dealing takes 14 + 3 × 13 = 53 of the 60 tiles.
  const wall = { tiles: Array.from({ length: 60 }, (_, at) => 11 + (at % 9)) };
  const hand = new Hand(1, wall, { chow: false, winOnDiscard: true, undrawnTiles: 0 }, () => {});
  hand.deal();
  // `COPIED_FLAG` isn't one of the flags that all games share, so the summary must contain 0
  // instead, as the last check expects.
  hand.board.seats[2]!.rows.won = [{ value: 15, flag: COPIED_FLAG }];

  const bytes = writeSummary(
    { players: [7, 8, 9, 10] } as Desk,
    hand,
    [0, 300, -100, -200],
    new Map([[1, { names: ['清一色', '自摸'], times: 4 }]]),
  );
  const { zhuangSite, playerData } = readDetails(bytes)!;

  expect(zhuangSite).toBe(1);
  // The first pattern has a line of its own, and the others share one with the multiplier. Only
  // scores above 0 get a sign added.
  expect(playerData.map(({ uid, showPaiArr, desArr }) => [uid, showPaiArr.length, ...desArr])).toEqual([
    [7, 13, '', '', '0'],
    [8, 14, '清一色', '自摸 4倍', '+300'],
    [9, 13, '', '', '-100'],
    [10, 13, '', '', '-200'],
  ]);
  expect(playerData.map(({ huPaiArr }) => huPaiArr)).toEqual([[], [], [{ paiVal: 15, paiflg: 0 }], []]);
});

test('the summary of a hand marks its wild tiles, even in a game where they have another flag at the table', () => {
  const wall = { tiles: Array.from({ length: 60 }, (_, at) => 11 + (at % 9)) };
  const hand = new CiHand(0, wall, { ...plainGame, turnsUpWild: true }, () => {});
  hand.deal();
  hand.turnUpWildTile();

  const bytes = writeSummary({ players: [7, 8, 9, 10] } as Desk, hand, [0, 0, 0, 0], new Map());
  const tiles = readDetails(bytes)!.playerData.flatMap(({ showPaiArr }) => showPaiArr);
  const markedValues = tiles.filter(({ paiflg }) => paiflg === WILD_FLAG).map(({ paiVal }) => paiVal);
  // Fails if a wild tile is left unmarked or if another value is marked.
  expect([...new Set(markedValues)]).toEqual(hand.board.wild);
});
