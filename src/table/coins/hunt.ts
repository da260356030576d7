import type { HandResult } from '../handResults.ts';

type Players = HandResult['players'];

/** How a hunt on a streamer ended for the player: his own, or the one on him. Null when there was none. */
export function huntMark(players: Players, uid: number): { words: string; isGood: boolean } | null {
  const own = players.find(({ user_id }) => user_id === uid);
  const hunted = players.find(({ user_id, is_anchor }) => user_id === own?.target && is_anchor === 1);
  if (hunted) {
    const isGood = hunted.real_score <= 0;
    return { words: isGood ? '追击成功' : '追击失败', isGood };
  }
  if (!own || own.target || !players.some(({ target }) => target === uid)) return null;
  const isGood = own.real_score >= 0;
  return { words: isGood ? '防守成功' : '防守失败', isGood };
}
