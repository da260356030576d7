import { autoAnswer, type CardGame } from '../../src/cards/rules/CardGame.ts';
import { type pokerCardRecord, type pokerPlay, sizeOfPlay } from '../../src/cards/rules/patterns.ts';

/** What to lead while an opponent holds only one card: a play that this card can't beat, or else the highest single. */
export function leadAgainstOne(game: CardGame, hand: readonly pokerCardRecord[]): pokerPlay {
  const play = autoAnswer(game, [...hand], null)!;
  if (sizeOfPlay(play) > 1) return play;

  // The usual lead is a single card. Search again without it, until a longer play is found or only the highest single
  // is left.
  const rest = hand.filter(({ val }) => val !== play.mainpai[0]!.val);
  return rest.length ? leadAgainstOne(game, rest) : play;
}
