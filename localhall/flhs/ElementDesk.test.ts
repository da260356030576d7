/*
 * Checks the order of messages at a desk where a win still awaits payment when another player
 * summons a card.
 */
import { expect, test } from 'vitest';
import { Opt_Enum_MJ } from '../../src/table/protocol/codes.ts';
import { messages } from '../../src/variants/flhs/messages.ts';
import { beginHand } from '../../testing/localDesk.ts';

test('an element card that a player summons while a win is being paid is reported before the next draw', () => {
  const { desk, game } = beginHand({ gameId: 4113 });
  const win = { to: 1, scores: [-1, 3, -1, -1], code: Opt_Enum_MJ.OPT_HU, names: ['平胡'], times: 1 };
  game.hand.payments.push(win);
  game.hand.draw(2);
  game.continueHand();

  const reportedIds: number[] = [];
  // Replaced only after the hand has continued, so that messages sent earlier aren't listed.
  desk.send = (_seat, id) => reportedIds.push(id);
  game.hand.summon(0);
  expect(reportedIds).toEqual([messages.CARDS_RECEIVED]);
});
