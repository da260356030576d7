import { autoAnswer, type CardGame, type PlayToBeat, recordsOf } from '../../src/cards/rules/CardGame.ts';
import {
  cardsOf,
  checkOperBomb,
  type pokerCardRecord,
  pokerHandType,
  type pokerPlay,
  sizeOfPlay,
} from '../../src/cards/rules/patterns.ts';
import { leadAgainstOne } from './leadAgainstOne.ts';
import type { Tricks } from './Tricks.ts';

type Cards = readonly pokerCardRecord[];

/**
 * Chooses a play for the player whose turn it is, if they or a player with only one card could soon win. Returns null if
 * the usual play is good enough. `isFriend` returns whether the player on a seat is on the same side.
 */
export function chooseEndgamePlay(tricks: Tricks, isFriend: (seat: number) => boolean): pokerPlay | null {
  const { game, ranks, hands, turn, last } = tricks;
  const hand = tricks.currentHand();
  const otherSeats = [...hands.keys()].filter((seat) => seat !== turn);
  const otherCards = otherSeats.flatMap((seat) => hands[seat]!);
  const others = recordsOf(game, ranks, otherCards);

  const winningPlay = findWinningPlay(game, hand, last, others);
  if (winningPlay) return winningPlay;

  // Players who hold only one card win by beating a single card.
  const seatsWithOneCard = otherSeats.filter((seat) => hands[seat]!.length === 1);
  const opponents = seatsWithOneCard.filter((seat) => !isFriend(seat));
  if (!last) {
    if (opponents.length) return leadAgainstOne(game, hand);
    return seatsWithOneCard.length ? leadLowestCard(game, hand) : null;
  }

  // Opponents who have passed since the last play can't beat it.
  const distanceTo = (seat: number) => (seat - turn + hands.length) % hands.length;
  const isInDanger = opponents.some((seat) => distanceTo(seat) <= distanceTo(last.site));
  return isInDanger && last.res === pokerHandType._1_0 ? blockLastCard(game, hand, last, others) : null;
}

/**
 * Returns a play that wins the trick and leaves cards that can then be played all at once, or null if there is none.
 * `others` are the cards of all other players together, which follow from those that have been played.
 */
function findWinningPlay(game: CardGame, hand: Cards, last: PlayToBeat | null, others: Cards): pokerPlay | null {
  const { analyser } = game;
  const finishingPlaysAfter = (play: pokerPlay) => {
    const playedIds = new Set(cardsOf(play).map(({ val }) => val));
    return analyser.checkPokerHands(hand.filter(({ val }) => !playedIds.has(val)));
  };

  // A single player seldom holds all cards of a bomb, so the others' bombs only matter if the play is a bomb, too.
  const isUnbeatable = (play: pokerPlay) => {
    const higherPlays = analyser.beginCue(play.res, sizeOfPlay(play), play.start, others);
    return !higherPlays.some(({ res }) => res === play.res || checkOperBomb(play.res));
  };

  const findLeads = () => {
    const usualLead = autoAnswer(game, [...hand], null)!;
    return [usualLead, ...finishingPlaysAfter(usualLead)];
  };
  const plays = last ? analyser.beginCueFilter(last.res, last.num, last.minpai, hand, false) : findLeads();
  return plays.find((play) => finishingPlaysAfter(play).length > 0 && isUnbeatable(play)) ?? null;
}

/**
 * Returns the single card that best keeps an opponent from beating the last one with their only card, or null if no card
 * helps. Of cards that are equally good, returns the lowest.
 */
function blockLastCard(game: CardGame, hand: Cards, last: PlayToBeat, others: Cards): pokerPlay | null {
  const blockedCount = ({ start }: pokerPlay) =>
    others.filter(({ realval }) => realval > last.minpai && realval <= start).length;

  const plays = game.analyser.beginCueFilter(last.res, last.num, last.minpai, hand, false);
  const singles = plays.filter(({ res }) => res === last.res).sort((a, b) => a.start - b.start);
  const mostBlocked = Math.max(0, ...singles.map(blockedCount));
  return mostBlocked ? singles.find((play) => blockedCount(play) === mostBlocked)! : null;
}

/** Returns the lowest single card, with which a partner who holds only one card can win the trick. */
function leadLowestCard(game: CardGame, hand: Cards): pokerPlay {
  const [lowest] = [...hand].sort((a, b) => a.lai - b.lai || a.realval - b.realval);
  return game.analyser.checkPokerHands([lowest!])[0]!;
}
