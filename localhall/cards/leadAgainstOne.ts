import { autoAnswer, type CardGame } from '../../src/cards/rules/CardGame.ts';
import { type pokerCardRecord, type pokerPlay, sizeOfPlay } from '../../src/cards/rules/patterns.ts';

/** What to lead while an opponent holds one card: nothing that it could beat, or else the highest card. */
export function leadAgainstOne(game: CardGame, hand: readonly pokerCardRecord[]): pokerPlay {
  // Singles come from the lowest up.
  const play = autoAnswer(game, [...hand], null)!;
  const rest = hand.filter(({ val }) => val !== play.mainpai[0]!.val);
  return sizeOfPlay(play) > 1 || !rest.length ? play : leadAgainstOne(game, rest);
}
