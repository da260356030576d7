import type { HandResult } from '../../core/wire/hall/coinRooms.ts';

/** States of a hunt, in which players try to make a streamer lose coins. The pop-up for hunts uses the same numbers. */
export const Hunt = { BEGUN: 0, HELD_OUT: 1, BEATEN: 2, WON: 3, LOST: 4 } as const;

export interface HuntOutcome {
  /** State of the hunt, as a value of `Hunt`. */
  type: number;
  /** Ids of the hunters. */
  uidArr: number[];
}

/**
 * Returns how a hunt ended for a player who hunted a streamer, or who was hunted by other players. The hunt has
 * succeeded if the hunted player has lost coins. Returns null if the player took part in no hunt.
 */
export function huntOutcome(players: HandResult['players'], uid: number): HuntOutcome | null {
  const ownResult = players.find(({ user_id }) => user_id === uid);
  if (!ownResult) return null;

  const huntersOf = (targetUid: number) =>
    players.filter(({ target }) => target === targetUid).map(({ user_id }) => user_id);
  const hasLostCoins = ({ real_score: score }: HandResult['players'][number]) => score < 0;
  const target = ownResult.target && players.find(({ user_id }) => user_id === ownResult.target);
  const hasHuntedStreamer = target && target.is_anchor === 1;
  if (hasHuntedStreamer) {
    return { type: hasLostCoins(target) ? Hunt.WON : Hunt.LOST, uidArr: huntersOf(target.user_id) };
  }

  const ownHunters = huntersOf(uid);
  if (!ownHunters.length) return null;

  return { type: hasLostCoins(ownResult) ? Hunt.BEATEN : Hunt.HELD_OUT, uidArr: ownHunters };
}

const TARGET_MARK = { words: '目标', isGood: false };
const OUTCOME_MARKS: Record<number, { words: string; isGood: boolean } | undefined> = {
  [Hunt.HELD_OUT]: { words: '防守成功', isGood: true },
  [Hunt.BEATEN]: { words: '防守失败', isGood: false },
  [Hunt.WON]: { words: '追击成功', isGood: true },
  [Hunt.LOST]: { words: '追击失败', isGood: false },
};

/**
 * Returns the mark that the settlement shows next to the player `uid` after a hunt. For `ownUid`, the mark shows the
 * outcome. The player whom `ownUid` hunted is marked as the target.
 */
export function huntMark(players: HandResult['players'], uid: number, ownUid: number) {
  if (uid === ownUid) {
    const outcome = huntOutcome(players, ownUid);
    return outcome ? OUTCOME_MARKS[outcome.type] : undefined;
  }
  const isOwnTarget = players.some(({ user_id, target }) => user_id === ownUid && target === uid);
  return isOwnTarget ? TARGET_MARK : undefined;
}
