import { learnScores, matchArrivals, matchSteps } from '../../table/client/matchSteps.ts';
import type { Steps } from '../../table/client/steps.ts';
import type { CardSteps } from './CardClient.ts';

/** The steps of a card table at which a tournament is played: points in place of coins. */
export function cardMatchSteps(steps: CardSteps): CardSteps {
  const match = matchSteps(steps as Steps) as CardSteps;
  return {
    ...match,
    ...Object.fromEntries(Object.entries(matchArrivals).map(([id, play]) => [id, { play }])),
    // The players of a hand are told after its beginning.
    104: {
      ...match[104],
      play: (client, message) => {
        match[104]!.play!(client, message);
        void learnScores();
      },
    },
  };
}
