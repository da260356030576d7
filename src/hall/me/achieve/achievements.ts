import { D } from '../../../core/config/D.ts';
import type { Claimable } from '../../../core/wire/hall/achievements.ts';
import type { Prop } from '../../../core/wire/Prop.ts';
import { counted } from '../../../services/player/items.ts';

declare module '../../../core/config/D.ts' {
  interface Tables {
    achieveTask: AchievementRow;
    achieveRank: AchievementRankRow;
  }
}

interface Rewarding {
  itemId?: number[];
  itemCount?: number[];
}

/** A stage of a series. */
export interface AchievementRow extends Rewarding {
  id: number;
  /** 4 to 7, a page each. */
  achieveType: number;
  /** The series. */
  achieveSType: number;
  Point: number;
  achieveName: string;
  achieveDes: string;
  /** What has to be reached. */
  Parameter1: number;
  /** What counts. */
  requirement: number;
  /** The title that it brings, and the item that stands for it. */
  titleListId?: number;
  titleItemId?: number;
}

/** What so many points of achievements bring. */
export interface AchievementRankRow extends Rewarding {
  id: number;
  rankPoint: number;
  rankIcon: string;
  rankName: string;
}

export const Status = { RUNNING: 0, REACHED: 1, CLAIMED: 2 } as const;

export const KINDS = 4;
const FIRST_KIND = 4;

/** The page on which it stands; -1 for one that nobody knows. */
export const pageOf = ({ id }: Claimable): number => {
  const page = (D.achieveTask[id]?.achieveType ?? 0) - FIRST_KIND;
  return page >= 0 && page < KINDS ? page : -1;
};

const PLACE = { [Status.REACHED]: 0, [Status.RUNNING]: 1, [Status.CLAIMED]: 2 } as Record<number, number>;

/** What can be claimed first, what was claimed last. */
export const orderAchieve = <Entry extends Claimable>(entries: readonly Entry[]): Entry[] =>
  [...entries].sort((a, b) => PLACE[a.status]! - PLACE[b.status]! || a.id - b.id);

/** The title first. */
export function rewardsOf(row: AchievementRow | AchievementRankRow): Prop[] {
  const title = 'titleItemId' in row ? row.titleItemId : 0;
  return [...(title ? [{ prop_id: title, prop_num: 1 }] : []), ...counted(row.itemId, row.itemCount)];
}

/** The level reached, and the one that the player is after; from the lists as they are ordered. */
export function ranksOf<Entry extends Claimable>(levels: readonly Entry[]): { reached?: Entry; next?: Entry } {
  const having = (status: number) => levels.find((level) => level.status === status);
  return {
    reached: levels.findLast(({ status }) => status === Status.CLAIMED) ?? levels[0],
    next: having(Status.REACHED) ?? having(Status.RUNNING) ?? levels.at(-1),
  };
}
