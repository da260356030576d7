/*
 * Checks the limits of a raise by sending encoded requests to a desk that is asking for raises.
 */
import { expect, test } from 'vitest';
import { setClock, VirtualClock } from '../../src/engine/clock.ts';
import { ruleWith } from '../../src/services/rooms/roomOptions.ts';
import { requests, tableRequest } from '../../src/table/protocol/requests.ts';
import { beginHand } from '../../testing/localDesk.ts';

setClock(new VirtualClock());

test.each([
  [4136, 3],
  [4133, 4],
])('in game %i, players can raise their stake by 0 to %i', (gameId, maxRaise) => {
  const { game } = beginHand({ gameId, rule: ruleWith(4133, { asksToRaise: 1 }) });
  game.chooseRaises();

  const raiseBy = (piao: number) => {
    const request = tableRequest(requests.OPT_JIA_PIAO, { pSite: 0, piao });
    game.handleRequest(0, requests.OPT_JIA_PIAO, request.Encode());
    return game.sharedQuestion.answerOf(0);
  };
  // The valid raise comes last: rejected ones leave the question unanswered, whereas an accepted
  // answer would hide whether a later one was refused.
  expect([-1, maxRaise + 1, maxRaise].map(raiseBy)).toEqual([undefined, undefined, maxRaise]);
});
