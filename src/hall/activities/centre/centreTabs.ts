import { ActiveType } from '../../../core/constants/ActiveType.ts';
import type { ActivityEntry } from '../../../core/wire/hall/activities.ts';
import type { CentreLists } from '../../../services/activity/activityCentre.ts';

/**
 * The activity center's entry that lists all sources of free coins. It comes first in every category, unless the
 * server's list already contains one.
 */
const FREE_COINS = { act_id: -998, act_type: ActiveType.ActBtnCollect, act_name: '免费金币' };

/** Returns the lists of activities in the order of the categories in the activity center, from left to right. */
export const listsOf = ({ acitve_list, welfare_list, notice_list }: CentreLists): ActivityEntry[][] => [
  acitve_list,
  welfare_list,
  notice_list,
];

/** Whether this is the entry that lists all sources of free coins. */
export const listsFreeCoins = ({ act_type }: ActivityEntry): boolean => act_type === ActiveType.ActBtnCollect;

export const withFreeCoins = (list: readonly ActivityEntry[]): ActivityEntry[] =>
  list.some(listsFreeCoins) ? [...list] : [FREE_COINS, ...list];

/** The categories of the activity center, from left to right. */
export const Tag = { ACTIVE: 0, WELFARE: 1, NOTICE: 2 } as const;

/**
 * Returns the category with which the activity center opens, or -1 if there is nothing to show. Notices come first,
 * unless a listed activity was requested.
 */
export function firstTag(lists: CentreLists): number {
  const allLists = listsOf(lists);
  const tagOfRequested = allLists.findIndex((list) => list.some(({ act_id }) => act_id === lists.default_actid));
  if (tagOfRequested >= 0) return tagOfRequested;
  const hasEntries = (tag: number) => allLists[tag]!.length > 0;
  return [Tag.NOTICE, Tag.ACTIVE, Tag.WELFARE].find(hasEntries) ?? -1;
}
