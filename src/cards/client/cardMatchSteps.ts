import { loadScores, matchArrivalHandlers, matchSteps } from '../../table/client/matchSteps.ts';
import type { Steps } from '../../table/client/steps.ts';
import type { CardSteps } from './CardClient.ts';

/** Steps of a card table in a tournament, with points in place of coins. */
export function cardMatchSteps(steps: CardSteps): CardSteps {
  const match = matchSteps(steps as Steps) as CardSteps;
  return {
    ...match,
    ...Object.fromEntries(Object.entries(matchArrivalHandlers).map(([id, play]) => [id, { play }])),
    // The server sends the players after the hand has started, so their points are fetched then.
    104: {
      ...match[104],
      play: (client, message) => {
        match[104]!.play!(client, message);
        void loadScores();
      },
    },
  };
}
