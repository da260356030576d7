import type { CardGame } from '../../src/cards/rules/CardGame.ts';
import { type CardId, cardValue } from '../../src/cards/rules/cardIds.ts';
import type { Desk } from '../Desk.ts';
import { shuffledDeck } from './deck.ts';

/**
 * Returns a function that creates a deck with arranged hands, for a player's first hand in a game and for tests. `hands`
 * are card faces separated by spaces: first those of the player at the desk, then of the seats after them, last the
 * bottom cards. Missing cards are drawn at random.
 */
export function presetDeck(desk: Desk, game: CardGame, hands: readonly string[]): () => CardId[] {
  return () => arrangeDeck(desk, game, hands);
}

function arrangeDeck(desk: Desk, game: CardGame, hands: readonly string[]): CardId[] {
  const rest = shuffledDeck(game);
  const takeFromRest = (face: number): CardId => {
    const index = rest.findIndex((id) => game.printedFace(cardValue(id)) === face);
    if (index < 0) throw new Error(`there are not so many cards with the face ${face}`);
    return rest.splice(index, 1)[0]!;
  };

  const presetHands = hands.map((hand) => {
    const faces = hand ? hand.split(' ') : [];
    return faces.map((face) => takeFromRest(Number(face)));
  });
  const bottom = presetHands[game.seats] ?? [];

  // The first of the arranged hands is for the player, wherever they sit. The others follow seat by seat.
  const playerSeat = desk.players.findIndex((_, seat) => !desk.isBot(seat));
  const dealt: CardId[] = [];
  for (let seat = 0; seat < game.seats; seat++) {
    const distance = (seat - playerSeat + game.seats) % game.seats;
    const presetHand = presetHands[distance] ?? [];
    const missingCount = game.deal - presetHand.length;
    dealt.push(...presetHand, ...rest.splice(0, missingCount));
  }

  // Players are dealt cards from the beginning of the deck, so the bottom cards follow after the last hand.
  return [...dealt, ...bottom, ...rest];
}
