/*
 * Checks what `rememberWins` stores at the desk by building a finished hand for seat 0 without
 * playing it, then reading the stored tiles back with `decodePaiData`. Encoding and decoding are
 * therefore tested together.
 */
import { expect, test } from 'vitest';
import { COVERED_FLAG, WILD_FLAG } from '../../src/table/board/Board.ts';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { decodePaiData } from '../../src/table/players/bestHand.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { localDesk } from '../../testing/localDesk.ts';
import { Hand } from './Hand.ts';
import { plainGame } from './MahjongGame.ts';
import { rememberWins } from './rememberWins.ts';

test('the best hand in a player’s profile is sorted, marks all wild tiles, and shows what a concealed kong consists of', () => {
  const desk = localDesk({ gameId: 4133 });
  const hand = new Hand(0, { tiles: [] }, plainGame, () => {});
  // The recorded flag follows from this list of values, not from the flag that a tile carries.
  hand.board.wild = tileValues('5筒');

  const [seat] = hand.board.seats;
  const kong = tiles('1111条').map((tile) => ({ ...tile, flag: COVERED_FLAG }));
  seat!.melds = [{ code: Opt_Enum_MJ.OPT_AGANG, tiles: kong }];
  Object.assign(seat!, { hand: tiles('9筒 2筒 5筒 3筒'), drawn: tiles('5筒') });

  rememberWins(desk, hand, new Map([[0, { names: ['平胡'], times: 2 }]]));
  const { handspaiArr, lpaiflg, cpgArr } = decodePaiData(desk.wins.get(0)!.tiles)!;
  // `rememberWins` reverses the order of `sortHand`, which puts the wild tiles first. The drawn 5筒
  // must appear once, not twice.
  expect(handspaiArr.map(({ val }) => val)).toEqual(tileValues('5筒 5筒 2筒 3筒 9筒'));
  expect(lpaiflg).toBe(WILD_FLAG);
  // `openFourthTile` only clears the flag at index 3.
  expect(cpgArr[0]!.paiArr.map(({ flg }) => flg)).toEqual([COVERED_FLAG, COVERED_FLAG, COVERED_FLAG, 0]);
});
