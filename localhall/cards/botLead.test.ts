/*
 * Checks whether a bot leads a run or its usual play.
 */
import { expect, test } from 'vitest';
import { doudizhu } from '../../src/cards/rules/CardGame.ts';
import { formatPlay, parseCards } from '../../src/cards/rules/notation.ts';
import { chooseBotLead } from './botLead.ts';

// In the second hand, either lead leaves six ranks, and the usual lead wins a tie.
test.each([
  ['leads a straight although it holds a lower card', '3 5 6 7 8 9 12 12', '5 6 7 8 9'],
  ['leads a low card if a straight would only break up pairs', '3 5 5 6 6 7 8 8 9 9 13', '3'],
  ['keeps a bomb whose cards would also complete a straight', '3 5 6 7 7 7 7 8 9 12', '3'],
])('a bot %s', (_, hand, expected) => {
  expect(formatPlay(chooseBotLead(doudizhu, parseCards(hand)))).toBe(expected);
});
