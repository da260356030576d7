import { autoAnswer, type CardGame } from '../../src/cards/rules/CardGame.ts';
import { SMALL_JOKER } from '../../src/cards/rules/cardIds.ts';
import { cardsOf, type pokerCardRecord, pokerHandType, type pokerPlay } from '../../src/cards/rules/patterns.ts';

type Cards = readonly pokerCardRecord[];

const { _1n0, _2n0, _3n0, _3n1, _3n2 } = pokerHandType;
const RUNS: readonly number[] = [_1n0, _2n0, _3n0, _3n1, _3n2];
/** Number of cards in the shortest run. */
const MIN_RUN = 5;
/** Number of equal cards that form a bomb. */
const BOMB_SIZE = 4;

/**
 * Chooses the lead of a bot, or of a player who doesn't answer: a run such as a straight if they can then get rid of
 * their other cards with fewer plays than after the usual lead.
 */
export function chooseBotLead(game: CardGame, hand: Cards): pokerPlay {
  const usualLead = autoAnswer(game, [...hand], null)!;
  const leads = [usualLead, ...findRuns(game, hand)];
  const playCounts = leads.map((lead) => countPlaysAfter(lead, hand));
  return leads[playCounts.indexOf(Math.min(...playCounts))]!;
}

/** Lists the runs in a hand that contain neither wild cards nor cards of a bomb. */
function findRuns({ analyser }: CardGame, hand: Cards): pokerPlay[] {
  const countOf = (rank: number) => hand.filter(({ realval }) => realval === rank).length;
  const cards = hand.filter(({ lai, realval }) => !lai && realval < SMALL_JOKER && countOf(realval) < BOMB_SIZE);

  const runs: pokerPlay[] = [];
  for (let count = MIN_RUN; count <= cards.length; count++) {
    for (const code of RUNS) runs.push(...analyser.beginCue(code, count, 0, [...cards]));
  }
  return runs;
}

/**
 * Estimates how many more plays the hand needs after a lead: one for the cards of each rank, except for those that are
 * played along with a triple.
 */
function countPlaysAfter(lead: pokerPlay, hand: Cards): number {
  const playedIds = new Set(cardsOf(lead).map(({ val }) => val));
  const ranks = hand.filter(({ val }) => !playedIds.has(val)).map(({ realval }) => realval);

  const sizes = [...new Set(ranks)].map((rank) => ranks.filter((other) => other === rank).length);
  const tripleCount = sizes.filter((size) => size === 3).length;
  const kickerCount = sizes.filter((size) => size < 3).length;
  return sizes.length - Math.min(tripleCount, kickerCount);
}
