import { D } from '../../../core/config/D.ts';
import { ClaimState } from '../../../core/wire/ClaimState.ts';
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
  /** ID of the series of achievements that this stage belongs to. */
  achieveSType: number;
  Point: number;
  achieveName: string;
  achieveDes: string;
  /** The value that has to be reached to complete the achievement. */
  Parameter1: number;
  /** Code for what the achievement counts. */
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

/** Number of kinds of achievements (`achieveType`), and the first of them. */
export const KIND_COUNT = 4;
const FIRST_KIND = 4;

/** Returns the index of the page that lists the achievement, or -1 if the config table doesn't assign it to a page. */
export const pageOf = ({ id }: Claimable): number => {
  const row = D.achieveTask[id];
  if (!row) return -1;
  const page = row.achieveType - FIRST_KIND;
  return page >= 0 && page < KIND_COUNT ? page : -1;
};

const STATUS_ORDER = { [ClaimState.CLAIMABLE]: 0, [ClaimState.NOT_YET]: 1, [ClaimState.CLAIMED]: 2 } as Record<
  number,
  number
>;

/** Sorts achievements or levels: those whose reward can be claimed come first, and claimed ones last. */
export const orderAchieve = <Entry extends Claimable>(entries: readonly Entry[]): Entry[] =>
  [...entries].sort((a, b) => STATUS_ORDER[a.status]! - STATUS_ORDER[b.status]! || a.id - b.id);

/** Returns the rewards of an achievement or a level, with the title first. */
export function rewardsOf(row: AchievementRow | AchievementRankRow): Prop[] {
  const items = toProps(row.itemId, row.itemCount);
  const titleItem = 'titleItemId' in row ? row.titleItemId : undefined;
  return titleItem ? [{ prop_id: titleItem, prop_num: 1 }, ...items] : items;
}

/**
 * Returns the last level whose reward was claimed, and the next level to claim or reach. If nothing was claimed yet,
 * `reached` is the first level. The levels must be sorted by `orderAchieve`.
 */
export function currentRanks<Entry extends Claimable>(levels: readonly Entry[]): { reached?: Entry; next?: Entry } {
  const lastClaimed = levels.findLast(({ status }) => status === ClaimState.CLAIMED);
  const firstClaimable = levels.find(({ status }) => status === ClaimState.CLAIMABLE);
  const firstRunning = levels.find(({ status }) => status === ClaimState.NOT_YET);
  return { reached: lastClaimed ?? levels[0], next: firstClaimable ?? firstRunning ?? levels.at(-1) };
}
