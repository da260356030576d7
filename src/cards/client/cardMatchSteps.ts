import { announceRound, matchArrivalHandlers, matchSteps } from '../../table/client/matchSteps.ts';
import type { Steps } from '../../table/client/steps.ts';
import { ddzMsg } from '../messages/ddzMsg.ts';
import { type CardSteps, defineCardSteps } from './CardClient.ts';

/** Steps of a card table in a tournament, with points in place of coins. */
export function cardMatchSteps(steps: CardSteps): CardSteps {
  const arrivalSteps: Record<string, unknown> = {};
  for (const [id, play] of Object.entries(matchArrivalHandlers)) arrivalSteps[id] = { play };

  return defineCardSteps(ddzMsg, {
    ...(matchSteps(steps as Steps) as CardSteps),
    ...arrivalSteps,
    // Shows nothing, because the same points are shown when the desk is settled.
    coinsPaid: {},
    // Announced while the table is still empty. The deal closes the announcement, which would cover the cards.
    tournamentDeskFound: { play: announceRound },
  });
}
