/*
 * Checks the order and headings of the list, and the words and signs for outcomes, using records
 * with just the fields that the functions read.
 */
import { expect, test } from 'vitest';
import type { AssistantGameRecord } from '../../../../core/wire/hall/assistants.ts';
import { outcomeOf, outcomeText, sortGames, withHeadings } from './games.ts';

const hand = (assistant_id: number, start_time: number) => ({ assistant_id, start_time }) as AssistantGameRecord;

test('lists the chosen assistant first, and the newest hand of each assistant first', () => {
  const hands = [hand(1, 10), hand(3, 20), hand(2, 30), hand(1, 40), hand(2, 50)];
  // Assistant 2 is moved to the top; the others follow by falling id, so 3 comes before 1.
  const rows = withHeadings(sortGames(hands, 2)).map((row) => ('kind' in row ? `of ${row.kind}` : row.game.start_time));
  expect(rows).toEqual(['of 2', 50, 30, 'of 3', 20, 'of 1', 40, 10]);
});

// The limits are exclusive: 500,000 coins only pass the 300,000 step, and 200,000 pass none.
test.each([
  [1, 500_001, '您横扫全场'],
  [1, 500_000, '您出奇制胜'],
  [1, 200_000, '您轻松取胜'],
  [2, 900_000, '您失败了'],
])('an assistant’s hand with result %i and %i coins is described as %s', (result, gold_num, words) => {
  expect(outcomeText({ result, gold_num } as AssistantGameRecord)).toBe(words);
});

// Zero coins make a draw even with result 2.
test.each([
  [1, 900, '胜 +900'],
  [2, -900, '败 -900'],
  [2, 900, '败 -900'],
  [2, 0, '平 0'],
])('an assistant’s hand with result %i and %i coins is listed as %s', (result, gold_num, words) => {
  const { word, amount } = outcomeOf({ result, gold_num });
  expect(`${word} ${amount}`).toBe(words);
});
