/*
 * Plays the story for new players from its prepared position to the win and checks the position,
 * the moves and the result.
 */
import { expect, test } from 'vitest';
import { handOf } from '../../src/table/board/Board.ts';
import { tileName, tileValues } from '../../src/table/board/notation.ts';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { PLAIN_VALUES } from '../../src/table/rules/blocks.ts';
import { chooseMove } from './ComputerPlayer.ts';
import { PLAYER_SEAT, StoryHand, storyWall } from './StoryHand.ts';
import { shuffled } from './Wall.ts';

const { OPT_CHU_PAI, OPT_HU } = Opt_Enum_MJ;

test('in the story for new players, the player takes over in the middle of a hand, is offered one good move per turn, and wins in the second turn', () => {
  const rules = { chow: false, winOnDiscard: false, undrawnTiles: 0 };
  // The tiles are shuffled anew in each run, so the exact expectations below also show that the
  // story doesn't depend on their order.
  const hand = new StoryHand(0, storyWall(shuffled(PLAIN_VALUES)), rules, () => {});
  hand.playBefore();

  const { board } = hand;
  const tileNames = (seat: number) => handOf(board.seats[seat]!).map(({ value }) => tileName(value));

  expect([hand.turn, tileNames(PLAYER_SEAT).length]).toEqual([PLAYER_SEAT, 14]);
  expect(board.seats.map(({ discards, melds }) => [discards.length, melds.length])).toEqual([
    [4, 0],
    [3, 0],
    [4, 1],
    [3, 0],
  ]);
  // Although the player holds 14 tiles, only one discard is offered.
  expect(hand.openChoices).toEqual(new Map([[PLAYER_SEAT, [{ code: OPT_CHU_PAI, tiles: tileValues('北') }]]]));

  const moves: [number, number][] = [];
  while (!hand.outcome) {
    // Takes the first seat that has a choice, so the computer's move stands in for the player's as
    // well.
    const [seat] = [...hand.openChoices.keys()] as [number];
    const { code, tiles } = chooseMove(hand, seat);
    moves.push([seat, code]);
    hand.answer(seat, code, tiles);
  }

  expect(moves).toEqual([
    [PLAYER_SEAT, OPT_CHU_PAI],
    [0, OPT_CHU_PAI],
    [1, OPT_CHU_PAI],
    [2, OPT_CHU_PAI],
    [PLAYER_SEAT, OPT_HU],
  ]);

  // `from` is null because the winner drew the last tile and nobody discarded it.
  expect(hand.outcome).toMatchObject({
    winner: PLAYER_SEAT,
    from: null,
    times: 4,
    kinds: [{ name: '清一色' }, { name: '自摸' }],
  });
});
