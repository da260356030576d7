/*
 * Gives a finished hand three pattern names and checks which single one `winEffects` puts at the
 * winner's seat, the other seats getting empty strings.
 */
import { expect, test } from 'vitest';
import { beginHand } from '../../testing/localDesk.ts';

test('a plain hand that wins after a kong is announced as 杠上开花', () => {
  const { game } = beginHand({ gameId: 4127 });
  game.hand.outcome = { winner: 1, kinds: [{ name: '平胡' }, { name: '自摸' }, { name: '杠上开花' }], times: 2 };
  const [[, patternNames]] = game.game.winEffects(game.hand);
  expect(patternNames.huname).toEqual(['', '杠上开花', '', '']);
});
