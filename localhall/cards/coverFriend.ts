import { autoAnswer } from '../../src/cards/rules/CardGame.ts';
import { ACE } from '../../src/cards/rules/cardIds.ts';
import { pokerHandType, type pokerPlay } from '../../src/cards/rules/patterns.ts';
import type { Tricks } from './Tricks.ts';

const { _1_0, _2_0 } = pokerHandType;
const JACK = 11;
/** A friend with this number of cards or fewer could soon win, and should keep the lead. */
const VERY_FEW_CARDS = 2;

/**
 * Beats a friend's low single or pair with a higher one, so that the opponent, who comes next, can't get rid of low
 * cards. Returns null if the opponent has already passed, or if it would cost a high card.
 */
export function coverFriend(tricks: Tricks, isFriend: (seat: number) => boolean): pokerPlay | null {
  const { game, hands, turn, last } = tricks;
  const isLow = !!last && [_1_0, _2_0].includes(last.res) && last.minpai < JACK;
  if (!isLow || hands[last.site]!.length <= VERY_FEW_CARDS) return null;

  // If the next player is the friend, the opponent has already passed.
  const nextSeat = (turn + 1) % hands.length;
  if (isFriend(nextSeat)) return null;

  const play = autoAnswer(game, tricks.currentHand(), last, { keepsBombs: true });
  return play && play.start < ACE ? play : null;
}
