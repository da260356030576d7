import { autoAnswer, type CardGame } from '../../src/cards/rules/CardGame.ts';
import { type pokerCardRecord, type pokerPlay, sizeOfPlay } from '../../src/cards/rules/patterns.ts';

/** What to lead while an opponent holds only one card: a play that this card can't beat, or else the highest single. */
export function leadAgainstOne(game: CardGame, hand: readonly pokerCardRecord[]): pokerPlay {
  // A lead with a single is always the lowest one, so the search continues without that card.
  const play = autoAnswer(game, [...hand], null)!;
  const rest = hand.filter(({ val }) => val !== play.mainpai[0]!.val);
  return sizeOfPlay(play) > 1 || !rest.length ? play : leadAgainstOne(game, rest);
}
