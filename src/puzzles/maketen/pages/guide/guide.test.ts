/*
 * Plays the tutorial's steps directly on the rules, without a window, so a change to the fixed
 * tiles, the steps or the rules that breaks the lesson fails here.
 */
import { expect, test } from 'vitest';
import { openTopOf, type Tile } from '../../rules/Game.ts';
import { hasPair, isWon } from '../../rules/judge.ts';
import { drawSupply, dropSupply, openFirstRow, removePair } from '../../rules/moves.ts';
import { isPair } from '../../rules/tiles.ts';
import { LESSON, lessonGame } from './lesson.ts';

test('following the steps of the make-ten tutorial wins its game', () => {
  const game = lessonGame();
  let chosen: Tile | null = null;
  for (const { act, column = 0 } of LESSON) {
    // Read before the move, because the move changes which tile is on top.
    const top = openTopOf(game.columns[column]!);
    if (act === 'open') openFirstRow(game);
    if (act === 'choose') chosen = top;
    if (act === 'draw') {
      expect(hasPair(game)).toBe(false);
      chosen = drawSupply(game);
    }
    if (act === 'drop') {
      expect(hasPair(game)).toBe(false);
      expect(dropSupply(game, column)).toBe(1);
      // The guide's `drop` also draws the next tile at once, which the following `pair` step
      // needs.
      chosen = drawSupply(game);
    }
    if (act === 'pair') {
      expect(isPair(chosen!.value, top!.value)).toBe(true);
      removePair(game, [chosen!, top!]);
    }
  }

  expect(isWon(game)).toBe(true);
  expect(game.columns.map((tiles) => tiles.flatMap((tile) => tile?.value ?? []))).toEqual([[10, 35], [18], [37]]);
});
