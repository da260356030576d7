import { type CardId, firstIdOf, highFace, SMALL_JOKER, SUITS, valueOfCard } from './cardIds.ts';
import type { pokerCardRecord } from './patterns.ts';

/**
 * Parses cards such as "3 3 w8 16" for tests: faces separated by blanks, with a "w" before a wild card. For Guandan,
 * `level` is the face that ranks above the ace, and "w" alone is a wild card with this face.
 */
export function parseCards(text: string, level = 0): pokerCardRecord[] {
  const earlierCounts = new Map<number, number>();
  return text.split(' ').map((word) => {
    const isWild = word.startsWith('w');
    const face = Number(word.replace('w', '')) || level;
    const rank = face === level ? LEVEL_RANK : face;

    // Cards with the same face get different ids.
    const earlierCount = earlierCounts.get(face) ?? 0;
    earlierCounts.set(face, earlierCount + 1);
    const id = cardWithFace(face, earlierCount);

    return { val: id, realval: rank, lai: isWild ? 1 : 0, laival: 0, face };
  });
}

/** The rank of cards whose face is the current level in Guandan: above the ace and below the jokers. */
const LEVEL_RANK = 15;

/**
 * Returns the card at `index` among all cards with this face. There are two of each suit, as in a game with two packs.
 */
function cardWithFace(face: number, index: number): CardId {
  const isJoker = face >= SMALL_JOKER;
  const suit = isJoker ? SUITS[0] : SUITS[Math.floor(index / 2)]!;
  const indexAmongEqual = isJoker ? index : index % 2;
  return (firstIdOf(valueOfCard(highFace(face), suit)) + indexAmongEqual) as CardId;
}

/**
 * Writes a play as text such as "3 4 5", with kickers after a "+". A wild card appears as "w" and the value that it
 * stands for. Used by tests.
 */
export function formatPlay({ mainpai, otherpai }: { mainpai: pokerCardRecord[]; otherpai: pokerCardRecord[] }): string {
  const words = (list: pokerCardRecord[]) =>
    list.map(({ lai, laival, face, realval }) => (lai ? `w${laival}` : (face ?? realval))).join(' ');
  return words(mainpai) + (otherpai.length ? ` + ${words(otherpai)}` : '');
}
