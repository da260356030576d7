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
  const player = players.find(({ user_id }) => user_id === uid);
  if (!player) return null;

  // The player hunted somebody. This only counts if the target is a streamer.
  const target = player.target && players.find(({ user_id }) => user_id === player.target);
  if (target && target.is_anchor === 1) {
    const hasSucceeded = hasLostCoins(target);
    return { type: hasSucceeded ? Hunt.WON : Hunt.LOST, uidArr: huntersOf(players, target.user_id) };
  }

  // The player was hunted by others.
  const hunters = huntersOf(players, uid);
  if (hunters.length > 0) return { type: hasLostCoins(player) ? Hunt.BEATEN : Hunt.HELD_OUT, uidArr: hunters };

  return null;
}

const hasLostCoins = ({ real_score: score }: HandResult['players'][number]): boolean => score < 0;

/** Returns the ids of the players who hunted this player. */
const huntersOf = (players: HandResult['players'], uid: number): number[] =>
  players.filter(({ target }) => target === uid).map(({ user_id }) => user_id);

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
