import { type CardId, firstIdOf, highFace, SMALL_JOKER, SUITS, valueOfCard } from './cardIds.ts';
import type { pokerCardRecord } from './patterns.ts';

/**
 * Parses cards such as "3 3 w8 16": faces separated by blanks, with a "w" before a wild card. With a level, cards rank
 * as in Guandan, where a wild card is always one of the level. Used by tests.
 */
export function parseCards(text: string, level = 0): pokerCardRecord[] {
  const earlierCounts = new Map<number, number>();
  return text.split(' ').map((word) => {
    const isWild = word.startsWith('w');
    const face = Number(word.replace('w', '')) || level;
    const earlierCount = earlierCounts.get(face) ?? 0;
    earlierCounts.set(face, earlierCount + 1);
    const rank = face === level ? LEVEL_RANK : face;
    return { val: cardWithFace(face, earlierCount), realval: rank, lai: Number(isWild), laival: 0, face };
  });
}

/** The rank of the level in Guandan. */
const LEVEL_RANK = 15;

/** Returns one of the cards with a face, counted from 0. As in two packs, there are two equal cards of each suit. */
function cardWithFace(face: number, index: number): CardId {
  const isJoker = face >= SMALL_JOKER;
  const suit = isJoker ? SUITS[0] : SUITS[Math.floor(index / 2)]!;
  const indexAmongEqual = isJoker ? index : index % 2;
  return (firstIdOf(valueOfCard(highFace(face), suit)) + indexAmongEqual) as CardId;
}

/**
 * Writes a play as text such as "3 4 5", with kickers after a "+". A wild card appears as what it stands for. Used by
 * tests.
 */
export function formatPlay({ mainpai, otherpai }: { mainpai: pokerCardRecord[]; otherpai: pokerCardRecord[] }): string {
  const words = (list: pokerCardRecord[]) =>
    list.map(({ lai, laival, face, realval }) => (lai ? `w${laival}` : (face ?? realval))).join(' ');
  return words(mainpai) + (otherpai.length ? ` + ${words(otherpai)}` : '');
}
