import { D } from '../../../core/config/D.ts';
import type { Claimable } from '../../../core/wire/hall/achievements.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { toProps } from '../../../services/player/items.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    achieveTask: AchievementRow;
    achieveRank: AchievementRankRow;
  }
}

interface RewardFields {
  itemId?: number[];
  itemCount?: number[];
}

/** A stage in a series of achievements. */
export interface AchievementRow extends RewardFields {
  id: number;
  /** The kind of achievement, from 4 to 7. Each kind has a page of its own. */
  achieveType: number;
  /** Id of the series. */
  achieveSType: number;
  Point: number;
  achieveName: string;
  achieveDes: string;
  /** The value that has to be reached. */
  Parameter1: number;
  /** What is counted. */
  requirement: number;
  /** The title that the achievement gives, and the item that represents this title. */
  titleListId?: number;
  titleItemId?: number;
}

/** An achievement level, with the points needed and its rewards. */
interface AchievementRankRow extends RewardFields {
  id: number;
  rankPoint: number;
  rankIcon: string;
  rankName: string;
}

export const Status = { RUNNING: 0, REACHED: 1, CLAIMED: 2 } as const;

export const KIND_COUNT = 4;
const FIRST_KIND = 4;

/** Returns the page of an achievement, or -1 if the config table doesn't contain it. */
export const pageOf = ({ id }: Claimable): number => {
  const page = (D.achieveTask[id]?.achieveType ?? 0) - FIRST_KIND;
  return page >= 0 && page < KIND_COUNT ? page : -1;
};

const STATUS_ORDER = { [Status.REACHED]: 0, [Status.RUNNING]: 1, [Status.CLAIMED]: 2 } as Record<number, number>;

/** Puts entries that can be claimed first, and claimed ones last. */
export const orderAchieve = <Entry extends Claimable>(entries: readonly Entry[]): Entry[] =>
  [...entries].sort((a, b) => STATUS_ORDER[a.status]! - STATUS_ORDER[b.status]! || a.id - b.id);

/** Returns the rewards, with the title first. */
export function rewardsOf(row: AchievementRow | AchievementRankRow): Prop[] {
  const title = 'titleItemId' in row ? row.titleItemId : 0;
  return [...(title ? [{ prop_id: title, prop_num: 1 }] : []), ...toProps(row.itemId, row.itemCount)];
}

/** Returns the level reached, and the next one. The levels must be sorted by `orderAchieve`. */
export function currentRanks<Entry extends Claimable>(levels: readonly Entry[]): { reached?: Entry; next?: Entry } {
  const withStatus = (status: number) => levels.find((level) => level.status === status);
  return {
    reached: levels.findLast(({ status }) => status === Status.CLAIMED) ?? levels[0],
    next: withStatus(Status.REACHED) ?? withStatus(Status.RUNNING) ?? levels.at(-1),
  };
}
