import { type CardId, firstIdOf } from './cardIds.ts';
import type { pokerCardRecord } from './patterns.ts';

/**
 * Parses cards such as "3 3 w8 16": faces separated by blanks, with a "w" before a wild card. With a level, cards rank
 * as in Guandan, where a wild card is always one of the level. Used by tests.
 */
export function parseCards(text: string, level = 0): pokerCardRecord[] {
  const seenCounts: Record<number, number> = {};
  return text.split(' ').map((word) => {
    const lai = Number(word.startsWith('w'));
    const face = Number(word.replace('w', '')) || level;
    seenCounts[face] = (seenCounts[face] ?? 0) + 1;
    const rankedFace = face === 2 ? 15 : face;
    const value = face > 15 ? 61 + face - 16 : 4 * (rankedFace - 1) + Math.ceil(seenCounts[face] / 2);
    const val = (firstIdOf(value) + ((seenCounts[face] - 1) % (face > 15 ? 4 : 2))) as CardId;
    return { val, realval: face === level ? 15 : face, lai, laival: 0, face };
  });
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
