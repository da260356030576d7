import { expect, test } from 'vitest';
import { tiles, tileValues } from '../../src/table/board/notation.ts';
import { DuelHand } from '../duel/DuelHand.ts';
import { plainGame } from './MahjongGame.ts';
import { readyOptions } from './readyOptions.ts';

test('the tile that was turned up after the deal isn’t counted among those that can still complete a hand', () => {
  const hand = new DuelHand(0, { tiles: tileValues('1万 东') }, plainGame, () => {}, 2);
  hand.turnUpTreasure();
  hand.board.seats[0]!.hand = tiles('123456789万 东东白白');

  const [option] = readyOptions(hand, 0);
  const tilesLeft = option!.paiArr.map(({ paiVal, leavenum }) => [paiVal, leavenum]);
  const [east, white] = tileValues('东白');
  expect(tilesLeft).toEqual([
    [east, 1],
    [white, 2],
  ]);
});
